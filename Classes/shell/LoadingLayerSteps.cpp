/*
 * Does the work of the loading steps, which LoadingLayer::takeActionOnStep calls by index. A step
 * that returns false is called again in the next frame, so a waiting step must be cheap and
 * repeatable. The first step creates and fills the managers that later steps rely on, and the last
 * one changes the scene. The popups work through flags: while updateBlocking or agreementBlocking
 * is set, no step is called at all, and the buttons' callbacks record the player's answer for the
 * steps to read.
 */
#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/platform/CrossPromoManagerV2.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/NotificationPermissionManager.h"
#include "Classes/platform/UserRestoreUIHelper.h"
#include "Classes/platform/WebPages.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/EQuestDurationType.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestEligibilityHelper.h"
#include "Classes/quests/QuestHUDProgressAnimationHandler.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/quests/StaticTreasureBoxData.h"
#include "Classes/quests/UserQuestInitializationHandler.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/EntryBonusConfigManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"
#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/server/BotDetails.h"
#include "Classes/shell/AppVersionUpdateNotifier.h"
#include "Classes/shell/LoadingLayer.h"
#include "Classes/shell/LoadingTables.h"
#include "Classes/shell/LocalNotificationManager.h"
#include "Classes/shell/LocalServerManager.h"
#include "Classes/shell/PreloadedSounds.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/shell/SessionData.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/SafeChatList.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/ShopItemDataManager.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/content/AssetDownloadQueue.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/content/TableAssetManager.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/FeatureLockManager.h"
#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/settings/PreferenceSecurityManager.h"
#include "app_core/settings/ServerUserPreferencesManager.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

// Seconds after the screen has opened until loading continues, even if the server hasn't identified the player yet, or
// if it isn't known yet whether they must be asked for consent.
constexpr float longestWaitForIdentity = 5;
constexpr float longestWaitForConsent = 15;

// Gems are refilled one by one, up to three.
constexpr int64_t gemsPerRefill = 1;
constexpr int64_t mostRefilledGems = 3;

constexpr int toastFontSize = 20;
constexpr int64_t guestBots = 40;

constexpr uint8_t agreementDimmer = 100;

// Each call builds a new validator, so a caller can add further prizes to its own one without
// allowing them elsewhere, as startEvents does for the battle pass.
std::shared_ptr<GenericPrizeValidator> allow(std::initializer_list<ECurrency> currencies) {
    auto validator = std::make_shared<GenericPrizeValidator>();
    for (const ECurrency currency : currencies)
        validator->addValidCurrency(currency);
    return validator;
}

// The list shared by several features. Fame points are not in it, so a feature that gives them
// needs a list of its own, like the in-app items in startFeatures.
std::shared_ptr<GenericPrizeValidator> allowUsualCurrencies() {
    return allow({ECurrency::COIN, ECurrency::XP, ECurrency::GEMS, ECurrency::BATTLE_PASS_POINTS});
}

// The callers take an id of 0 or less to mean that the player isn't identified yet.
int64_t userId() {
    return UserDetailManager::inst()->getUserId();
}

} // namespace

// Creates the managers of the features. The order matters: managers must register their parsers before configurations
// are fetched, and get their validators before files are read.
bool LoadingLayer::startFeatures() {
    const AppConfig& config = AppConfig::Ins();
    if (config.inbox_feature_enabled)
        GameSpecificInboxTileActionHandler::createInstance();
    SessionVariables::getInstance().onSessionStart();
    NotificationPermissionManager::getInstance();
    FutureEventsManager::getInstance().cleanupExpiredFutureEvents();
    // Comes before createManagers and before the first balance is set, so the secured preferences
    // have been verified by then.
    secureKeys();
    FacebookHelper::Ins().clearFacebookIDIfLoggedOut();
    AssetDownloadQueueV2::inst().clearVersionHistoryFromPreferences();
    GameUserPreferences::Inst().incrementAppLaunch();
    DbCurrencyLevel::cacheAllLevels();
    createManagers();
    startEvents();
    loadBuiltInNumbers();

    CDNCentralConfigAssetDownloadHelper::getInstance();
    FestiveBonusManager::getInstance();
    ServerRestAPI::getInstance().getDataFromServerOnAppStart();
    UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded();
    UserDetailManager::inst()->createNewUserOnGameStartIfNeeded();
    // The old instance is dropped first, so that the values below go to a new generator and not to
    // one left from earlier in this process.
    CurrencyGenerator::deleteInstance(ECurrency::GEMS);
    // With these values, a player without gems has all three again after three refill intervals.
    CurrencyGenerator::getInstance(ECurrency::GEMS)
        .initialize(ECurrency::GEMS, GameSpecificAppConfig::Ins().gemRefillIntervalSecs, gemsPerRefill,
                    mostRefilledGems);
    GenericFeatureConfigManager::getInstance().checkAndFetchAllFeatureConfigs();

    // Set before the item definitions are initialized. Coins and gems are not in this list.
    InAppItemsManagerV2::getInstance().setRewardValidator(allow({ECurrency::XP, ECurrency::FAMEPOINTS}));
    LocalInAppItemDefinitions::getInstance().initializeInAppItems();
    PurchaseHelper::getInstance().updateUserPlayStoreBillingLocale();
    DownloadManager::getinstance().checkAndDoCleaup();
    LocalizationManager::getInstance().loadInverseTranslations();
    LocalNotificationManager::getinstance().cancelAll();
    queueRoomThemes();
    FeatureLockManager::getInstance().setLockingEnabled(false);
    zvui::ToastUtils::setDefaultFontSize(toastFontSize);
    // The step counts as done even if the server hasn't answered yet. The next step,
    // waitForIdentity, is the one that gives it time.
    return true;
}

// Registers three balances as 64-bit integers and two texts, then verifies them. The verification
// must stay last: a key added after it would not be covered by this run. Asking for the names of
// the balance keys already uses UserCurrencyManager, before createManagers gets to it.
void LoadingLayer::secureKeys() {
    using EKeyType = UserPreferenceKey::EKeyType;
    PreferenceSecurityManager& security = GameUserPreferences::Inst().getSecurityManager();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP})
        security.addSecuredKey(UserCurrencyManager::getInstance().getPrefKeyForCurrencyBalance(currency),
                               EKeyType::INT64);
    security.addSecuredKey(KEY_FACEBOOK_ID, EKeyType::STRING);
    security.addSecuredKey(KEY_USER_NAME, EKeyType::STRING);
    security.verifyAllSecureKeys();
}

// Most of these calls ignore the returned object: they are made so that the manager exists from
// now on. A manager that has to take part in the first fetch of configurations belongs here or in
// startEvents, since startFeatures sends its requests after both.
void LoadingLayer::createManagers() {
    AbusiveWordList::getInstance();
    SafeChatList::getInstance();
    FutureEventHelper::getInstance();
    SagaMapManager::getInstance();
    WhatsNewManager::getInstance();
    FameSystemDataManager::getInstance();
    UserCollectableManagerV2::getInstance().parseCDNConfigJsonFile();
    // Create the managers that send the server what it hasn't received in an earlier run.
    UserCurrencyManager::getInstance();
    UserSelectionDataManager::getInstance();
    ServerUserPreferencesManager::getInstance();
    dep_collectables::UserCollectableManager::getInstance();
    PlayAgeSignalManager::getInstance();
    UserSagaMapLocationManager::getInstance();
    UserRestoreUIHelper::getInstance();
    ClientSocialDataManager::getInstance();
    // Comes before ServerReports starts, so that the purchase reports are already registered by
    // then.
    PurchaseHelper::registerReports();
    ServerReports::getInstance().start();
    ShopItemDataManager::getInstance();
}

// Sets up the features that give prizes. Each one whose file is parsed here gets its validator
// first, and a new feature should follow the same order.
void LoadingLayer::startEvents() {
    MetaGameSystemManager& metaGame = MetaGameSystemManager::getInstance();
    metaGame.prizeValidator = allowUsualCurrencies();
    metaGame.parseCDNConfigJsonFile();
    MetaGameSystemUIHelper::getInstance();

    if (AppConfig::Ins().battlepass_feature_enabled) {
        const auto validator = allowUsualCurrencies();
        // The ranges follow each other without a gap, from 2001 to 8000: one ends at 4000 and the
        // next begins at 4001. They are added to the battle pass's own validator, so meta game,
        // quests and cross promotion still allow the usual currencies alone.
        for (const auto& [first, last] : {std::pair{2001, 4000}, {4001, 6000}, {6001, 8000}})
            validator->addValidCollectableV2Range(first, last);
        for (const int box : {0, 1, 2})
            validator->addValidTreasureBoxes(box);
        BattlePassDataManager::getInstance().rewardValidator = validator;
    }

    QuestDataManager& quests = QuestDataManager::getInstance();
    // The validator, the eligibility helper and the supported durations are all in place before
    // the quest file is parsed. Another setting that affects parsing belongs above that call too.
    quests.prizeValidator = allowUsualCurrencies();
    quests.questEligibilityHelper = &QuestEligibilityHelper::getInstance();
    QuestTaskSignalHandler::getInstance();
    quests.supportedQuestDurationTypes = {EQuestDurationType::DAILY, EQuestDurationType::WEEKLY};
    QuestHUDProgressAnimationHandler::getInstance();
    quests.parseCDNConfigJsonFile();
    // The player's own quests are read after the quest definitions have been parsed above.
    UserQuestsDataManager::getInstance().readFromFileIfRequired();

    CrossPromoManagerV2::getInstance().prizeValidator = allowUsualCurrencies();
}

// Fills managers with numbers that come with the program, so that they are there even if nothing
// can be downloaded. The tables are in LoadingTables, and the methods below copy them into the
// managers.
void LoadingLayer::loadBuiltInNumbers() {
    AppConfig& config = AppConfig::Ins();
    initializeFameSystemPointsTable();
    intitalizeRankingRewardData();
    ReferralDataManager::getInstance();
    // Only created here. It gets its numbers at the end of this method, in
    // initializePiggyBankDataManager.
    PiggyBankDataManager::getInstance();
    // Start to listen for purchases of the piggy bank and of spins now, since the store may report them from now on.
    PiggyBankUIHelper::getInstance();
    SpinWheelPopupV3::listenForSuperSpin();
    if (config.inbox_feature_enabled)
        InboxFeatureDataManager::getInstance();
    // The systems group digits differently: a hundred thousand is 1,00,000 in the Indian one and
    // 100,000 in the international one.
    config.numericSystem = isTeenPattiEdition() ? ENumericSystem::INDIAN : ENumericSystem::INTERNATIONAL;
    initializeEntryBonus();
    StaticTreasureBoxData::getInstance().initializeAllData();
    initializeTableLocations();
    initializeCurrencyLevelBenefitsData();
    initializePiggyBankDataManager();
}

void LoadingLayer::initializeFameSystemPointsTable() {
    FameSystemDataManager& fame = FameSystemDataManager::getInstance();
    fame.conversionMode = 1;
    for (const auto& range : LoadingTables::maxFameFill())
        fame.addMaxFillPercentageRanges(range);
}

void LoadingLayer::intitalizeRankingRewardData() {
    for (const auto& spec : LoadingTables::rankingRewards())
        ClientRankingsManagerV2::getInstance().addRankingRewardsSpec(spec);
}

// The bonuses depend on the app id, so a change to the table of one app needn't affect another.
void LoadingLayer::initializeEntryBonus() {
    EntryBonusManagerV2::getInstance().enabled = true;
    for (const EntryBonusSpec& day : LoadingTables::entryBonus(AppConfig::Ins().app_id))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
}

void LoadingLayer::initializeTableLocations() {
    for (const TableLocationSpec& location : LoadingTables::tableLocations())
        TableLocationManager::getInstance().addTableLocation(location);
}

// The position in the table decides the level: the first percentage belongs to level 1, the third
// to level 3. An entry inserted in the middle therefore moves all later ones up a level. Each
// percentage applies to all four kinds of benefit alike.
void LoadingLayer::initializeCurrencyLevelBenefitsData() {
    using EBenefit = CurrencyLevelBenefits::ECurrencyLevelBenefits;
    CurrencyLevelBenefitsDataManager& manager = CurrencyLevelBenefitsDataManager::getInstance();
    // Without this, benefits from an earlier run of the loading screen in the same process could
    // still be there when the levels are added again.
    manager.clearAllBenefits();
    int level = 0;
    for (const int64_t percent : LoadingTables::levelBenefits()) {
        // The level is raised before it's used, so the first one is 1 and not 0.
        const auto benefits = CurrencyLevelBenefits::create(++level);
        for (const EBenefit kind : {EBenefit::EXTRA_PERCENT_PURCHASE, EBenefit::EXTRA_PERCENT_SPIN_WHEEL,
                                    EBenefit::EXTRA_PERCENT_SECRET_GIFT, EBenefit::EXTRA_PERCENT_DAILY_BONUS})
            benefits->addBenefit(kind, percent);
        manager.addLevelCurrencyBenefit(level, benefits);
    }
}

// The limits and additions depend on the app id, while the factors are the same for every app. The
// built-in numbers go in before the configuration file is parsed, so the bank has values to work
// with even without a file.
void LoadingLayer::initializePiggyBankDataManager() {
    const LoadingTables::PiggyBank table = LoadingTables::piggyBank(AppConfig::Ins().app_id);
    PiggyBankDataManager& bank = PiggyBankDataManager::getInstance();
    bank.intializeData(table.storageLimits, LoadingTables::piggyBankFactors(), table.oneTimeAdditions,
                       table.deltaUpperLimits);
    bank.parseCDNConfigJsonFile();
}

// Requests the table backgrounds for the Teen Patti edition, leaving out those that are already
// found. A later launch thus asks only for what is still missing.
void LoadingLayer::queueRoomThemes() {
    if (!isTeenPattiEdition())
        return;
    // Starts at 2, so the first background is never requested. With four images, numbers 2, 3 and
    // 4 are checked; with one, the loop doesn't run.
    for (int i = 2; i <= GameSpecificAppConfig::Ins().getNumOfPokerTableImages(); ++i) {
        const std::string path = "cdn/room_themes/table_bg" + std::to_string(i) + ".jpg";
        if (!engine::files::exists(path))
            AssetDownloadQueue::inst().addFile(path);
    }
}

bool LoadingLayer::waitForIdentity() {
    return (GameClock::isServerTimeKnown() && userId() > 0) || elapsedTime > longestWaitForIdentity;
}

// Starts the check of the central configuration and is done at once, so the following steps can't
// rely on a new configuration having arrived.
bool LoadingLayer::fetchContentAndSounds() {
    CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig();
    for (const std::string& sound : getPreloadedSounds())
        GameSoundManager::getInstance().preloadEffect(sound);
    return true;
}

bool LoadingLayer::fetchAccountAndCheckVersion() {
    SessionData::getInstance().refreshAccount();
    const AppVersionUpdateNotifier& version = AppVersionUpdateNotifier::getInstance();
    // The step returns false but isn't repeated, because takeActionOnStep stops at updateBlocking
    // before it calls a step. So the popup is opened once, and the bar stays at 50 percent.
    // Nothing here resets the flag.
    if (version.forceUpdateRequired()) {
        updateBlocking = true;
        showUpdatePopup(true);
        return false;
    }
    // Here the step is done, which keeps the popup from being opened again in the next frame. The
    // waiting is left to waitForUpdateAnswer.
    if (version.updatePromptRequired()) {
        recommendedUpdateShown = true;
        showUpdatePopup(false);
    }
    return true;
}

void LoadingLayer::showUpdatePopup(bool forced) {
    // OS type 0 gets the text that names Apple's store, any other type the one for Google Play.
    const bool otherStore = AppConfig::Ins().getOSType() == 0;
    const auto popup = GenericTwoButtonPopupV2::show(
        {.title = forced ? "Update Application" : "Update Recommended",
         .text = otherStore ? "You are using an older version of the App. \n Please update it from apple appstore."
                            : "You are using an older version of the App. \n Please update it from google playstore.",
         .left = "Update",
         .right = forced ? "" : "Later"},
        nullptr);
    if (!popup)
        return;
    // A click, the close button and the Back key must not close the popup, since
    // waitForUpdateAnswer would then wait for an answer that the player can no longer give.
    popup->setCloseOnButtonClick(false);
    popup->hideCloseButton();
    popup->closeOnBack = false;
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    // The popup that asks the player to update the app stays open while they visit the store. Only "Later" closes it.
    popup->setClaimCallbackType2([this, question = popup.get()](engine::Widget* button) {
        const int tag = button ? button->tag() : 0;
        if (tag == zvui::PopupButton::LEFT || tag == zvui::PopupButton::CENTER)
            openStorePage(AppConfig::Ins().google_playstore_url);
        // Lets waitForUpdateAnswer finish. In a forced update this flag would change nothing, as
        // updateBlocking still holds the loading. The popup is captured as a plain pointer,
        // because a counted one in its own callback would keep it alive.
        if (tag == zvui::PopupButton::RIGHT) {
            updateDeferred = true;
            question->slideOut();
        }
    });
}

// Done at once if no update was recommended. Otherwise it waits for "Later", and unlike the waits
// for identity and consent it has no time limit.
bool LoadingLayer::waitForUpdateAnswer() {
    return !recommendedUpdateShown || updateDeferred;
}

bool LoadingLayer::startServers() {
    const bool teenPatti = isTeenPattiEdition();
    // The bots are added before the servers start, so that their details are there from the
    // beginning. The edition decides on the first number, a flag and the prefix of the names.
    BotDetails::getIns().addGuestBots(teenPatti ? 1 : 66100, guestBots, false, teenPatti, teenPatti ? "BOT-" : "Guest");
    LocalServerManager::getInstance().startServers();
    return true;
}

// Fills the seventh eighth of the bar. Removing it would shift the two steps behind it, so
// stepCount and consentStep in LoadingLayer.cpp would have to change as well.
bool LoadingLayer::doNothing() {
    return true;
}

// Called in every frame until the agreement is accepted and the rest is known or the time is up.
// The repeated call to the popup method does no harm: an open popup stops the steps, and an
// accepted agreement makes that method return early.
bool LoadingLayer::waitForAgreementAndConsent() {
    checkAndShowUserAgreementPopup();
    // Comes before the time limit below, so waiting doesn't replace the player's confirmation. The
    // clock runs on while the popup is open, though: someone who confirms after 20 seconds is past
    // the 15 and doesn't wait for consent any more.
    if (agreementBlocking)
        return false;
    // Without a connection no id can arrive from the server, so a missing one doesn't hold up the
    // player then.
    const bool isKnown = userId() >= 1 || !PlatformUtilities::isConnectedToInternet();
    // A status of -1 means that it isn't known yet. LoadingLayer::checkConsent refreshes it about
    // once a second, also during this step.
    return (isKnown && GDPRHelper::getInstance().getGDPRUserStatus() != -1 &&
            SagaMapManager::getInstance().loadingScreenCanProceed()) ||
           elapsedTime > longestWaitForConsent;
}

void LoadingLayer::checkAndShowUserAgreementPopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // With no or one visit to the main menu the player is still asked, from the second visit on no
    // longer. A missing preference counts as not accepted.
    if (!AppConfig::Ins().isUserAgreementAcceptanceRequired() || preferences.getNumberOfMainMenuVisits() > 1 ||
        preferences.getBoolForKey(IS_USER_AGREEMENT_ACCEPTED, false))
        return;
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/user_agreement_popup.csb", -1);
    if (!popup)
        return;
    // Set only once the popup exists, because its button is what clears the flag again.
    agreementBlocking = true;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText("Confirm");
    // Leaving the popup by the Back key or by a touch beside it would keep agreementBlocking set,
    // and loading would never continue.
    popup->closeOnBack = false;
    popup->closeOnBackgroundTouch = false;
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(agreementDimmer);

    const AppConfig& config = AppConfig::Ins();
    // These buttons only open a page and leave the agreement unanswered. Each callback keeps its
    // own copy of the address, since the list of pairs is gone after the loop, long before a
    // click.
    for (const auto& [button, page] : {std::pair{"terms_button", config.user_agreement_url},
                                       {"privacy_button", config.privacy_policy_url},
                                       {"disclaimer_button", config.disclaimer_url}})
        ZvUI::findAndAttachTesselButton(popup->getBgNode(), button,
                                        [address = page](engine::Widget*) { openWebPage(address); });
    // Both changes are needed. Clearing the flag lets the step run again, and the stored
    // preference keeps that next call from opening the popup once more.
    popup->setClaimCallbackType2([this](engine::Widget* button) {
        if (!button || button->tag() != zvui::PopupButton::CENTER)
            return;
        agreementBlocking = false;
        GameUserPreferences::Inst().setBoolForKey(IS_USER_AGREEMENT_ACCEPTED, true);
    });
}

bool LoadingLayer::openNextScene() {
    const AppConfig& config = AppConfig::Ins();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // The time is converted from milliseconds to seconds. If the server's time isn't known,
    // nothing is stored now, and the next launch gets here again.
    if (GameClock::isServerTimeKnown())
        preferences.checkAndSetFirstLaunchServerTimeStamp(config.getCurrentServerTimeMs() / 1000);
    // The downloads are only set going here. The next scene opens without waiting for them.
    SaleManager::getInstance().initializeSaleAssetDownload();
    CDNAssetManager::getInstance().initializeAssetDownloadQueue();
    TableAssetManager::getInstance().initializeAssetDownload();
    UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded_ForNoInternet();

    // Guests see the sign-in screen at every start.
    const bool canSignIn = FacebookHelper::Ins().isFacebookSDKEnabled() && config.getOSType() != 0;
    // A stored Facebook id isn't enough: without a valid user id, the player counts as signed out.
    const bool isSignedIn = !preferences.getStringForKey(KEY_FACEBOOK_ID, "").empty() && userId() > 0;
    // The sign-in screen needs the Facebook SDK and an OS type other than 0. Everyone else goes
    // straight to the lobby, signed in or not. The rest of this method still runs after the call.
    SceneManager::getInst()->changeScene(canSignIn && !isSignedIn ? SceneEnum::LOGIN : SceneEnum::MAIN_MENU);

    if (config.qaInterfaceEnabled())
        engine::files::addSearchPath(engine::files::writablePath() + "downloaded_resources", true);
    UserQuestInitializationHandler::getInstance().initializeNumberOfQuestsPlayed();
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    SitNGoEventDataManager::getInstance().parseCDNConfigJsonFile();
    // This is the last entry of the step table. takeActionOnStep doesn't count beyond it, so the
    // index stays valid if another update follows.
    return true;
}
