#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/platform/AdsHelper.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/VIPMemberShipCongratulationPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr uint8_t quitDimmer = 220;

constexpr int64_t longAbsence = 3'600'000'000;

// Chips fly to the coin to the left of the amount, and make a sound when they arrive.
constexpr const char* flyingChip = "ui/chip_0_flyanim.png";
constexpr float coinLeftOfLabel = 85;
constexpr const char* chipsSound = "sounds/chip_credit_sound_v2.mp3";
constexpr float chipsSoundDelay = 2;

constexpr float toastSeconds = 3;
// Seconds until the wheel has shown the prize. The message about the prize waits for that.
constexpr float wheelToastDelay = 7;
constexpr int shortDigits = 5;

// Sources of chips that weren't won at a table, so the lobby announces them.
constexpr ECurrencySource giftsOfChips[] = {
    ECurrencySource::SECRET_GIFT,
    ECurrencySource::DAILY_BONUS,
    ECurrencySource::CROSS_PROMO_PRIZE,
    ECurrencySource::SPIN_WHEEL,
    ECurrencySource::SPIN_WHEEL_UPGRADE,
    ECurrencySource::REFERRAL_REWARD,
    ECurrencySource::ENTRY_BONUS,
    ECurrencySource::ENTRY_BONUS_V2,
    ECurrencySource::FESTIVE_BONUS,
    ECurrencySource::FACEBOOK_LOGIN_REWARD,
    ECurrencySource::TELEGRAM_JOIN_REWARD,
    ECurrencySource::RANKING_REWARD_SITNGO,
    ECurrencySource::RANKING_REWARD_CHAADAR,
    ECurrencySource::PIGGYBANK_PURCHASE,
    ECurrencySource::INBOX_TILE_REWARD,
};
// Sources of gems that the lobby doesn't announce, because their features do it themselves.
constexpr ECurrencySource quietGems[] = {
    ECurrencySource::SAGAMAP_LOCATION_REWARD, ECurrencySource::QUEST_COMPLETION_REWARD,
    ECurrencySource::BATTLE_PASS_MILESTONE_REWARD, ECurrencySource::META_GAME_KEY_PURCHASE};

// Status that the download queue reports for a package that is already up to date. A negative status means that a new
// package was downloaded, and any other status is an error.
constexpr int upToDate = 2;

constexpr int64_t fameSeasonOver = -2;

// Distance of a message from the lower edge of the screen while a popup is open.
constexpr float lowToastY = 36;

template <size_t count>
bool contains(const ECurrencySource (&list)[count], ECurrencySource source) {
    return std::ranges::find(list, source) != std::end(list);
}

std::string added(const char* phrase, const std::string& amount) {
    return Utils::fillPlaceholders(LocalizationManager::getInstance().getTranslationFor(phrase), {amount});
}

void showRisingToast(const std::string& text, engine::Vec2 place) {
    BaseSceneManager::getInst()->showToastMessage(text, toastSeconds, 0, EToastStyle::NOTICE, true, {}, place,
                                                  EToastAnimType::FLOAT_UP);
}

void tellGems(int64_t gems) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    showRisingToast(added(gems == 1 ? "%s GEM ADDED" : "%s GEMS ADDED",
                          Utils::int64ToCommaFormattedV2(gems, AppConfig::Ins().numericSystem)),
                    {screen.width / 2, screen.height / 2});
}

} // namespace

void MainMenuLayer::onEnter() {
    BaseSceneManager::getInst()->purgeTextures();
    AdsHelper::Ins().checkAndShowAds();
    ZvLayer::onEnter();
    PopupManager::getInstance()->registerListener(this);
    offers = makeOffers();
    popupsOpened = 0;
    offerPopups(0);
    refreshFeaturesOnEntry();
    connectSignals();
    startUpdates();
}

void MainMenuLayer::refreshFeaturesOnEntry() {
    PurchaseHelper::getInstance().updateUserPlayStoreBillingLocale();
    PlayAgeSignalManager::getInstance().checkAndFetchUserStatus();
    CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig();
    checkAndShowFUEAnimation();
    checkAndShowPiggyBankFullAnimation();
    checkAndShowSpinWheelRotationAnimation();
    checkAndShowChipsStoreDiscountAnimation();
    checkAndShowPiggyBankAddCurrenyAnimation();
    updateQuestIcon();
    SitNGoEventDataManager::getInstance().readWaitingFile();
    refreshClientRankingInfoForSitngoEvent();
    SagaMapManager::getInstance().deleteAllUnusedAssets();
    SagaMapManager::getInstance().checkAndDownloadAllAssets();
    WhatsNewManager::getInstance().checkAndDownloadBasePackageAsset();
    ReferralDataManager& referrals = ReferralDataManager::getInstance();
    referrals.checkAndSendReferralCodeToServer();
    referrals.checkAndFetchReferralInfoFromServer();
    referrals.checkAndFetchReferralRewards();
    // Do this before connectSignals(), or the lobby would announce these changes to the player.
    UserCurrencyManager::getInstance().addAllPendingCurrenciesToUserBalance();
    UserQuestsDataManager::getInstance().checkAndSaveDataToFile();
    updateInboxCount();
    friendRequestTick.left = 0;
}

void MainMenuLayer::onExit() {
    if (listenersWhileShown)
        listenersWhileShown->removeFromParent();
    listenersWhileShown = nullptr;
    PopupManager::getInstance()->unregisterListener(this);
    if (dailyBonusPopup)
        dailyBonusPopup->setClaimCallback(nullptr);
    ZvLayer::onExit();
    stopUpdates();
}

void MainMenuLayer::onPopupClose(Popup*) {
    UserQuestsDataManager::getInstance().checkAndSaveDataToFile();
    addOrRemoveSecretGiftEmitter();
    setSecretGiftTimer();
    addOrRemoveDailyBonusEmitter();
    fameCheckWaits = true;
    checkAndShowFameSeasonEndOrLevelUp();
    checkAndShowFUEAnimation();
    checkAndShowPiggyBankAddCurrenyAnimation();
    checkAndShowSpinWheelRotationAnimation();
    updateQuestIcon();
    updateUIElements();
    updateInboxCount();
}

void MainMenuLayer::updateInboxCount() {
    InboxFeatureUIHelper::getInstance().updateNotificationCountOnDashboard(inboxButton);
}

// Signals

void MainMenuLayer::connectSignals() {
    const auto renew = [this](engine::RefPtr<engine::Node>& holder) {
        if (holder)
            holder->removeFromParent();
        holder = engine::Node::create();
        addChild(holder);
    };
    renew(listenersWhileShown);
    renew(listeners);
    const auto listen = [](const engine::RefPtr<engine::Node>& holder, auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(holder, signal, std::move(fn));
    };
    const auto refresh = [this] { updateUIElements(); };
    const auto refreshTiles = [this] {
        if (scrollView)
            scrollView->checkDataAndRefreshUI(true);
    };

    // These listeners are active only while the lobby is shown.
    listen(listenersWhileShown, SignalManager::currencyBalanceChangedSignal,
           [this](ECurrency currency, int64_t before, int64_t after, int, int level, ECurrencySource source, int64_t) {
               onBalanceChanged(currency, before, after, level, source);
           });
    listen(listenersWhileShown, SignalManager::onFacebookLogin, [this] {
        updateUIElements();
        FacebookHelper::Ins().fetchFriendList();
        if (!isBusy())
            checkAndShowFacebookRewardPopup();
        checkAndShowUserRestorePopup();
    });
    listen(listenersWhileShown, SignalManager::onFacebookLogout, refresh);
    listen(listenersWhileShown, SignalManager::onProfilePicChanged, refresh);
    listen(listenersWhileShown, SignalManager::onNameChanged, refresh);
    listen(listenersWhileShown, SignalManager::onVIPMembershipGained, [this] {
        if (profilePicture)
            profilePicture->setVIP(true);
        if (const auto shop = std::exchange(shopPopup, nullptr))
            shop->slideOut();
        VIPMemberShipCongratulationPopup::show();
    });
    listen(listenersWhileShown, SignalManager::refreshFUEPointer, [this] { checkAndShowFUEAnimation(); });
    listen(listenersWhileShown, SignalManager::applicationDidEnterBackground,
           [this] { leftAt = engine::clock().bootMicros(); });
    listen(listenersWhileShown, SignalManager::applicationWillEnterForeground, [this] {
        friendRequestTick.left = 0;
        comeBack();
    });

    // These listeners are active until the layer is destroyed.
    listen(listeners, SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::USER_FULL_PROFILE && !state.didErrorOccur())
            checkAndShowUserRestorePopup();
        else if (state.dataType == RestAPIDataState::REFERRAL_REWARDS)
            updateUIElements();
    });
    listen(listeners, SignalManager::onFacebookLoginResponse,
           [this](bool ok, const std::string& message) { handleFacebookLoginResponse(ok, message); });
    listen(listeners, SignalManager::handleFacebookUserInfoResponse,
           [this](bool ok, const std::string& message) { handleFacebookUserInfoResponse(ok, message); });
    listen(listeners, SignalManager::onGalleryImagePathForProfilePic, [this](const std::string& path) {
        if (profilePicture)
            profilePicture->setLocalPicPath(path);
    });
    listen(listeners, SignalManager::OnFutureEventChanged, [this, refreshTiles](int type) {
        if (type == FutureEventTypes::miniGameKeys)
            refreshTiles();
        else if (type == FutureEventTypes::newQuests)
            updateQuestIcon();
    });
    listen(listeners, SignalManager::onAssetDownloadQueueV2DownloadResult,
           [this](int status, int type, const std::string&, int64_t configType, const std::string&) {
               onPackageDownloaded(status, type, configType);
           });
    listen(listeners, SignalManager::onParsingCDNConfigJsonFile,
           [this, refreshTiles](int type, bool ok, const std::shared_ptr<GenericFeatureConfig>& config) {
               if (!ok || !config)
                   return;
               if (ECDNConfigType{type} == ECDNConfigType::INBOX_CONFIG && AppConfig::Ins().inbox_feature_enabled) {
                   updateInboxCount();
                   checkAndShowFUEAnimation();
               } else if (ECDNConfigType{type} == ECDNConfigType::META_GAME_SYSTEM_CONFIG)
                   refreshTiles();
           });
    listen(listeners, SignalManager::onTimeOverSignal, [refreshTiles](int what) {
        if (what == 0)
            refreshTiles();
    });
    listen(listeners, SignalManager::onTrophyPointsProgress,
           [refreshTiles](int64_t, int64_t, int64_t) { refreshTiles(); });
}

void MainMenuLayer::comeBack() {
    const int64_t left = std::exchange(leftAt, -1);
    if (left < 0 || engine::clock().bootMicros() - left < longAbsence)
        return;
    // The new lobby will open any popups that are still needed.
    offers.clear();
    PopupManager::getInstance()->whenNoneIsOpen([] {
        BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        return true;
    });
}

void MainMenuLayer::onBalanceChanged(ECurrency currency, int64_t before, int64_t after, int level,
                                     ECurrencySource source) {
    engine::log("MainMenuLayer::currencyBalanceChangedSignal for %s/ %d", ECurrency_toString(currency).c_str(),
                static_cast<int>(source));
    const int64_t delta = after - before;
    switch (currency) {
    case ECurrency::COIN:
        onChipsChanged(delta, source);
        break;
    case ECurrency::XP:
        onXPChanged(delta, after, level);
        break;
    case ECurrency::GEMS:
        onGemsChanged(delta, source);
        break;
    case ECurrency::FAMEPOINTS:
        updateFameUI();
        break;
    default:
        break;
    }
}

void MainMenuLayer::onChipsChanged(int64_t delta, ECurrencySource source) {
    if (source == ECurrencySource::SALE_INAPP && sale.button) {
        engine::log("MainMenuLayer::currencyBalanceChangedSignal for SALE_INAPP");
        flyChipsFrom(sale.button, chipsPanel);
    } else if (contains(giftsOfChips, source)) {
        showRisingToast(
            added(delta < 2 ? "%s CHIP ADDED" : "%s CHIPS ADDED",
                  Utils::int64ToShortStringIfRoundedOff(delta, shortDigits, AppConfig::Ins().numericSystem)),
            {});
        toastTimeLeft = toastSeconds;
        if (source == ECurrencySource::SECRET_GIFT) {
            flyChipsFrom(secretGift.button, chipsPanel);
            setSecretGiftTimer();
            if (hasRoomForOffers())
                RateAppInternalPopup::checkAndPromptRateApp();
        }
    }
    updateUIElements();
}

void MainMenuLayer::onXPChanged(int64_t delta, int64_t after, int level) {
    const ENumericSystem system = AppConfig::Ins().numericSystem;
    write(xpLabel, Utils::int64ToCommaFormattedV2(after, system));
    write(xpLevelLabel, std::to_string(level));
    // Enough XP unlocks the world tour, which then needs its pictures.
    SagaMapManager::getInstance().checkAndDownloadAllAssets();
    if (scrollView)
        scrollView->checkDataAndRefreshUI(false);
    // The XP can also decrease, because an earlier account that is restored may have less.
    if (delta < 1)
        return;
    zvui::_toastConfig toast = zvui::ToastUtils::getToastCofigTypeA(
        added("%s XP ADDED", Utils::int64ToShortStringIfRoundedOff(delta, shortDigits, system)));
    // Don't cover the title or the content of a popup.
    if (PopupManager::getInstance()->getTopPopup())
        toast.position.y = lowToastY;
    zvui::ToastUtils::addToastToLayer(BaseSceneManager::getInst()->getToastLayer(), toast);
}

void MainMenuLayer::onGemsChanged(int64_t delta, ECurrencySource source) {
    if (contains(quietGems, source))
        return;
    updateUIElements();
    // The battle pass announces its gems itself while its panel is open.
    const bool isTold =
        source == ECurrencySource::BATTLE_PASS_LEVEL_UP_REWARD && PopupManager::getInstance()->getTopPopup() != nullptr;
    if (delta < 1 || isTold)
        return;
    if (source == ECurrencySource::SPIN_WHEEL_UPGRADE)
        run(engine::sequence(engine::delay(wheelToastDelay), engine::call([delta] { tellGems(delta); })));
    else if (source == ECurrencySource::CURRENCY_GENERATOR)
        grownGems += delta;
    else
        tellGems(delta);
}

void MainMenuLayer::tellGrownGems(float dt) {
    toastTimeLeft = std::max(toastTimeLeft - dt, 0.0F);
    if (grownGems < 1 || isBusy())
        return;
    tellGems(std::exchange(grownGems, 0));
    toastTimeLeft = toastSeconds;
}

void MainMenuLayer::tellExpiredQuests() {
    // Don't wait until new chips have been counted up, since this message explains them.
    if (!hasExpiredQuests || isAnyPopupOpen() || toastTimeLeft > 0)
        return;
    hasExpiredQuests = false;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    GenericPrize::Prizes chipsAndGems;
    for (const auto& event : events.getFutureEventsByType(FutureEventTypes::expiredQuestsPaid))
        std::ranges::copy_if(event->rewards, std::back_inserter(chipsAndGems), [](const auto& prize) {
            return prize->type == GenericPrize::EType::CURRENCY &&
                   (ECurrency{prize->prizeID} == ECurrency::COIN || ECurrency{prize->prizeID} == ECurrency::GEMS);
        });
    events.clearAllFutureEventsByType(FutureEventTypes::expiredQuestsPaid);
    events.saveToFile();
    if (chipsAndGems.empty())
        return;
    showRisingToast(added("Your finished quests: %s", TreasureBoxUIHelper::getInstance().getToastStr(chipsAndGems)),
                    {});
    toastTimeLeft = toastSeconds;
}

void MainMenuLayer::flyChipsFrom(const engine::Button* button, engine::Node* on) {
    if (!button || !coinLabel || !on)
        return;
    const auto placeOf = [on](const engine::Node* node) {
        return on->toLocal(node->parent()->toWorld(node->position()));
    };
    ZvAnimationUtils::moveRewardCoinsTowardsProgressBar(on, flyingChip, placeOf(button),
                                                        placeOf(coinLabel) - engine::Vec2{coinLeftOfLabel, 0});
    GameSoundManager::getInstance().playEffectAfterDelay(chipsSound, this, chipsSoundDelay);
}

void MainMenuLayer::onPackageDownloaded(int status, int downloadType, int64_t configType) {
    if (EAssetDownloadType{downloadType} != EAssetDownloadType::FEATURE_BASE_PACKAGE ||
        (status >= 0 && status != upToDate))
        return;
    const auto package = static_cast<ECDNConfigType>(configType);
    if (package == ECDNConfigType::BATTLE_PASS_CONFIG)
        BattlePassUIHelper::getInstance().removeTextureForBattlePassUI();
    if (!scrollView || !scrollView->isRunning())
        return;
    if (package == ECDNConfigType::SITNGO_EVENT_CONFIG)
        SitNGoAndChaadarUIHelper::getInstance().removeTextureForSitngoEvent();
    if (package == ECDNConfigType::SITNGO_EVENT_CONFIG || package == ECDNConfigType::META_GAME_SYSTEM_CONFIG)
        scrollView->checkDataAndRefreshUI(true);
}

void MainMenuLayer::handleFacebookLoginResponse(bool ok, const std::string&) {
    if (!ok)
        zvui::ToastUtils::show(
            LocalizationManager::getInstance().getTranslationFor("Error occurred while logging in with Facebook"));
    updateUIElements();
}

void MainMenuLayer::handleFacebookUserInfoResponse(bool ok, const std::string&) {
    if (login.button)
        login.button->setVisible(!ok);
    updateUIElements();
}

// The fame league

void MainMenuLayer::checkAndShowFameSeasonEndOrLevelUp() {
    if (!fameCheckWaits || areChipsArriving())
        return;
    fameCheckWaits = false;
    FameSystemDataManager& fame = FameSystemDataManager::getInstance();
    if (fame.getSeasonRemainingSeconds() <= fameSeasonOver) {
        GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
        configs.invalidateFeatureConfig(EAppFeature::FAME_SYSTEM);
        configs.checkAndFetchFeatureConfig(EAppFeature::FAME_SYSTEM);
    }
    fame.checkAndInitializeLastSeasonPlayTime();

    const PopupManager* popups = PopupManager::getInstance();
    const int open = popups->getNumOfActivePopups();
    const bool onlyWorldTour = open == 1 && popups->getTopPopupID() == PopupIDs::SAGA_MAP_WORLD_TOUR_POPUP;
    if (BaseSceneManager::getInst()->getCurrentScene() != SceneEnum::MAIN_MENU || (open > 0 && !onlyWorldTour))
        return;

    FameSystemController& show = FameSystemController::getInstance();
    if (fame.didLastSeasonEnd()) {
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        show.clearPendingLevelUps();
        const int before = wallet.getUserLevelInteger(ECurrency::FAMEPOINTS);
        fame.checkAndDemoteOnSeasonEnd();
        const int after = wallet.getUserLevelInteger(ECurrency::FAMEPOINTS);
        updateFameUI();
        show.showSeasonStartAndEndPopups(before, after);
    } else if (!show.checkAndShowLevelUpOnMainMenuEnter()) {
        show.checkAndShowFamePointGainAnimOnMainMenu(topLeftPanel);
    }
}

// Quitting

void MainMenuLayer::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key != engine::backKey)
        return;
    event->stop();
    showQuitPopup();
}

void MainMenuLayer::showQuitPopup() {
    const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = "Quit?",
                                                            .text = "Do you want to quit the game?",
                                                            .left = "YES",
                                                            .right = "NO",
                                                            .picture = "leave.png"});
    if (!popup)
        return;
    popup->setButtonCallback(this, &MainMenuLayer::quitButtonCallback);
    popup->setBGLayerOpacity(quitDimmer);
}

void MainMenuLayer::quitButtonCallback(engine::Widget* button) {
    if (button && button->tag() == zvui::PopupButton::LEFT)
        PlatformUtilities::quitGame();
}
