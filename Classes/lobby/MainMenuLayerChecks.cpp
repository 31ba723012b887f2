#include "Classes/lobby/AccountData.h"
#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/platform/CrossPromoUIHelper.h"
#include "Classes/platform/FacebookLoginPromotionHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/rewards/EntryBonusPopupHelper.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr uint8_t rewardDimmer = 155;
constexpr float countUpSeconds = 4;
constexpr int saleTriggerEvent = 1;

// Minimum seconds between two automatic popups of the same kind, even across visits.
constexpr int64_t piggyBankPause = 14401;
constexpr int64_t salePause = 3601;
// Minimum seconds between two VIP popups, and visits to the lobby before the first. Used if the configuration has no
// value.
constexpr int64_t vipPause = 432000;
constexpr int visitsBeforeVip = 11;

constexpr int64_t sessionBeforeFestiveBonus = 16;

// Seconds after collecting an entry bonus between which the player may be asked for a rating. The bonus chips take four
// seconds to arrive.
constexpr float ratePromptFrom = 2;
constexpr float ratePromptTo = 6;

constexpr const char* coinsFile = "csd_resources/ui/level_up/chips_collect.csb";
// The first and the last frame in which coins of the animation arrive at the player's balance.
constexpr int firstFrameAtWallet = 241;
constexpr int lastFrameAtWallet = 285;

// Screens that the button of the news popup can open, indexed by the number in its configuration.
constexpr EDestination newsDestinations[] = {EDestination::NONE, EDestination::WORLD_TOUR, EDestination::BLACKJACK,
                                             EDestination::SHOP_CHIPS};

// Returns whether the popup was last seen at least `pause` seconds ago.
bool rested(const char* lastSeenKey, int64_t pause) {
    return GameClock::secondsSince(lastSeenKey) >= pause;
}

void noteSeen(const char* lastSeenKey) {
    GameClock::setMomentToNow(lastSeenKey);
}

int64_t pendingLevelUpChips() {
    int64_t sum = 0;
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::xpLevelUp))
        sum += GenericPrize::getCurrencyPrizeFromVector(event->rewards, static_cast<int32_t>(ECurrency::COIN));
    return sum;
}

// Animates coins that fly from the popup to the player's balance.
void playCoins(GenericTwoButtonPopupV2* popup, engine::Node* topLeftPanel) {
    engine::Node* coins = ZvUI::findNodeWithName(popup, "FileNode_2");
    ZvUI::runRepeatOrNonRepeatAnim(coins, coinsFile, true, false, "animation_coin_appear", "");
    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(coins);
    const engine::Node* wallet = ZvUI::findNodeWithName(topLeftPanel, "coin_bg");
    if (timeline && wallet)
        ZvUI::setPositionInTimeline(
            timeline, firstFrameAtWallet, lastFrameAtWallet,
            coins->toLocal(wallet->parent()->toWorld(wallet->position() + engine::Vec2{-75, 5})));
}

} // namespace

bool MainMenuLayer::isAnyPopupOpen() {
    return PopupManager::getInstance()->getNumOfActivePopups() != 0;
}

bool MainMenuLayer::areChipsArriving() const {
    return shownCoins < UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

bool MainMenuLayer::Interval::passed(float seconds) {
    left -= seconds;
    if (left > 0)
        return false;
    left = period;
    return true;
}

bool MainMenuLayer::Interval::passedAtStart(float seconds) {
    const bool due = left <= 0;
    if (due)
        left = period;
    left -= seconds;
    return due;
}

void MainMenuLayer::update(float dt) {
    if (parent() != BaseSceneManager::getInst()->getScene())
        return;
    updateXPBar();
    updateCoinBar(dt);
    updateGemTimer();
    tellGrownGems(dt);
    tellExpiredQuests();

    if (ratePromptTimer > 0)
        ratePromptTimer += dt;
    if (saleTrigger.passed(dt) && !AppConfig::isPurchaseBannedInLocale())
        SaleManager::getInstance().checkAndTriggerSales(saleTriggerEvent);

    offerPopups(dt);
    checkAndShowStoreDiscount(dt);
    refreshData(dt);
}

void MainMenuLayer::updateXPBar() {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(ECurrency::XP);
    if (!level || !xpProgress)
        return;
    // The last level has no maximum, so its bar is always full.
    const auto width = static_cast<double>(level->max - level->min);
    const auto gained = static_cast<double>(wallet.getUserBalance(ECurrency::XP) - level->min);
    const double percent = width <= 0 ? 100 : std::clamp(gained * 100 / width, 0.0, 100.0);
    xpProgress->setPercent(static_cast<float>(percent));
}

void MainMenuLayer::updateCoinBar(float dt) {
    // The balance is -1 if it was never set, or after the account was deleted.
    const int64_t balance = std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), 0);
    if (balance == shownCoins)
        return;
    if (balance > shownCoins && coinCountUpTimeLeft <= 0)
        coinCountUpTimeLeft = countUpSeconds;
    if (balance < shownCoins || dt >= coinCountUpTimeLeft) {
        shownCoins = balance;
        coinCountUpTimeLeft = 0;
    } else {
        shownCoins += static_cast<int64_t>(static_cast<double>(balance - shownCoins) * dt / coinCountUpTimeLeft);
        coinCountUpTimeLeft -= dt;
    }
    updateCoinLabel();
}

void MainMenuLayer::checkAndShowGDPRPopupForIOS() {
    if (AppConfig::Ins().getOSType() != 0)
        return;
    GDPRHelper& consent = GDPRHelper::getInstance();
    consent.checkAndSetGDPRUserStatus();
    if (consent.shouldShowGDPRPopup())
        GDPRPopup3::show();
}

void MainMenuLayer::checkAndShowReferralRewardPopup() {
    // Open only one of the two popups. The other waits for the next check.
    if (!ReferralPopupHelper::checkAndShowRewardsPopupForInviter())
        ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
}

void MainMenuLayer::checkAndShowXPLevelUpRewardPopup() {
    const int64_t chips = pendingLevelUpChips();
    if (chips == 0)
        return;
    // Pay the reward before showing the popup, since the player may leave at any time.
    const auto takeEvents = [] {
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::xpLevelUp);
        FutureEventsManager::getInstance().saveToFile();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeEvents, {GenericPrize::of(ECurrency::COIN, chips)},
                                       ECurrencySource::XP_LEVEL_UP_REWARD);

    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/ui/level_up/level_up_reward_popup.csb",
                                                                  PopupIDs::XP_LEVEL_UP_POPUP);
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(popup, "reward_amount",
                             Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem) +
                                 LocalizationManager::getInstance().getTranslationFor(" CHIPS"),
                             false, true);
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->closeOnBackgroundTouch = false;
    popup->closeOnBack = false;
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(rewardDimmer);
    popup->slidInCallback = [popup = popup.get()] { popup->slideOut(); };
    playCoins(popup, topLeftPanel);
}

void MainMenuLayer::checkAndShowPiggyBankFullPopup() {
    if (AppConfig::isPurchaseBannedInLocale() || !rested(LAST_PIGGY_BANK_FULL_POPUP_SEEN, piggyBankPause) ||
        !PiggyBankDataManager::getInstance().isPiggyBankFull())
        return;
    PiggyBankUIHelper::getInstance().showPiggyBankPopup();
    noteSeen(LAST_PIGGY_BANK_FULL_POPUP_SEEN);
}

void MainMenuLayer::checkAndShowCrossPromoRewardPopup() {
    CrossPromoUIHelper::getInstance().checkAndShowCrossPromoRewardPopup();
}

void MainMenuLayer::checkAndShowFacebookRewardPopup() {
    FacebookLoginPromotionHelper::getInstance().checkAndShowRewardPopup();
}

void MainMenuLayer::checkAndShowSalePopup() {
    if (AppConfig::isPurchaseBannedInLocale())
        return;
    // `shownSale` may have ended already.
    checkAndSetActiveSale();
    if (shownSale && shownSale->getRemainingTimeInSeconds() > 0 &&
        SaleManager::getInstance().areSaleAssetsReady(shownSale) && rested(LAST_SALE_POPUP_SEEN, salePause))
        SalePopupNew::show(shownSale);
}

void MainMenuLayer::checkAndShowPurchaseVIPPopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (AppConfig::isPurchaseBannedInLocale() || preferences.getBoolForKey(HAS_VIP_MEMBERSHIP, false))
        return;
    const int64_t configured = AppConfig::Ins().cool_down_period_between_two_vip_purchase_popup;
    const int64_t pause = configured >= 1 ? configured : vipPause;
    if (preferences.getNumberOfMainMenuVisits() < visitsBeforeVip || !rested(LAST_VIP_PURCHSE_POPUP_SEEN, pause + 1))
        return;
    PurchasePopupTile2::showVIPInfoPopup();
    noteSeen(LAST_VIP_PURCHSE_POPUP_SEEN);
}

void MainMenuLayer::checkAndShowStoreDiscount(float dt) {
    if (!storeDiscountCheck.passed(dt))
        return;
    const bool cheaper = StoreDiscountSaleManager::getInstance().isStoreDiscountRunning();
    if (getChipsButton)
        getChipsButton->setVisible(!cheaper);
    if (getChipsSaleButton)
        getChipsSaleButton->setVisible(cheaper);
}

void MainMenuLayer::checkAndShowWhatsNewPopupV2() {
    WhatsNewManager& news = WhatsNewManager::getInstance();
    if (!news.qualifiesForPopupShow() || !news.isBasePackageAssetDownloaded())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup(news.getPathForWhatsNewPopupCSB(), PopupIDs::WHATS_NEW_POPUP);
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    news.onPopupShow();
    popup->setClaimCallbackType2([this, &news](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            goToNews(news.getPopupButtonDestination());
    });
}

void MainMenuLayer::goToNews(int destination) {
    if (destination < 0 || destination >= std::ssize(newsDestinations))
        return;
    Destinations::open(newsDestinations[destination]);
    shopPopup = dynamic_cast<ShopMainPopup*>(PopupManager::getInstance()->getTopPopup());
}

void MainMenuLayer::checkAndShowDailyBonusPopup() {
    if (dailyBonusShown)
        return;
    dailyBonusShown = true;
    checkAndAutoShowDailyBonus(false);
}

void MainMenuLayer::checkAndGiveFestiveBonus() {
    if (festiveBonusChecked || SessionVariables::getInstance().getSessionLength() < sessionBeforeFestiveBonus)
        return;
    // The daily bonus and the entry bonus come first, however long the login takes.
    if (!dailyBonusShown || (entryBonusDay < 0 && EntryBonusPopupHelper::shouldShowPopup()))
        return;
    festiveBonusChecked = true;
    if (!FestiveBonusManager::getInstance().shouldGiveBonus())
        return;
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/GenericPopupTextOnly_FestiveBonus.csb",
                                                                  PopupIDs::FESTIVE_REWARD_POPUP);
    if (!popup)
        return;
    const AppConfig& config = AppConfig::Ins();
    festiveBonusChips = config.festive_bonus_chip_amount;
    lastFestiveBonusTime = FestiveBonusManager::getInstance().getLastCollectedTime();
    popup->setCenterLabelText(config.festive_bonus_subtitle);
    popup->setTitleLabelText(config.festive_bonus_title);
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(LocalizationManager::getInstance().getTranslationFor("CLAIM"));
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(rewardDimmer);
    popup->closeOnBack = false;
    popup->setButtonCallback(this, &MainMenuLayer::onFestiveBonusPopupClick);
}

void MainMenuLayer::onFestiveBonusPopupClick(engine::Widget* button) {
    if (!button || button->tag() != zvui::PopupButton::CENTER)
        return;
    const auto takeBonus = [this] {
        FestiveBonusManager& bonus = FestiveBonusManager::getInstance();
        if (bonus.getLastCollectedTime() != lastFestiveBonusTime)
            return false;
        bonus.onBonusGiven();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeBonus, {GenericPrize::of(ECurrency::COIN, festiveBonusChips)},
                                       ECurrencySource::FESTIVE_BONUS);
}

void MainMenuLayer::refreshData(float dt) {
    if (gemTick.passedAtStart(dt) && !AppConfig::Ins().testModeEnabled)
        CurrencyGenerator::getInstance(ECurrency::GEMS).applyGeneratedAmount(AppConfig::Ins().getCurrentServerTimeMs());
    if (newsDownload.passed(dt))
        WhatsNewManager::getInstance().checkAndDownloadBasePackageAsset();
    if (dataTick.passedAtStart(dt)) {
        AccountData::getInstance().refreshMissing();
        ServerRestAPI::getInstance().checkAndFetchConfigData();
        GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
        configs.checkAndFetchFeatureConfig(EAppFeature::SAGA_MAP);
        UserSagaMapLocationManager::getInstance().refreshUserSagaMapLocationsFromServerIfNeeded();
        configs.checkAndFetchFeatureConfig(EAppFeature::WHATS_NEW);
        configs.checkAndFetchFeatureConfig(EAppFeature::REFERRAL);
        SaleManager::getInstance().checkAndRestartAssetDownloads();
        updateUIElements();
    }
    if (layerTick.passedAtStart(dt))
        updateUIElements();
    // The social button shows a notification for friend requests.
    if (UserDetailManager::localUserId() > 0 && friendRequestTick.passedAtStart(dt)) {
        ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
        friends.friendRequestListState.markInvalid();
        friends.refreshFriendRequestListIfNeeded();
    }
}

void MainMenuLayer::checkAndPromptRating() {
    if (ratePromptDone || ratePromptTimer <= ratePromptFrom || ratePromptTimer >= ratePromptTo)
        return;
    RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus();
    ratePromptDone = true;
}
