#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/RateAppPopup.h"
#include "Classes/platform/RateAppPromptPopup.h"
#include "Classes/platform/SettingsPopupMain.h"
#include "Classes/qa/AdminEnablingTrick.h"
#include "Classes/qa/AdminPasswordEnterPopup.h"
#include "Classes/qa/AdminRoomListPopup.h"
#include "Classes/qa/QAInterfacePopup.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/rewards/SecretGiftPopupV2.h"
#include "Classes/social/ClientRankingsManager.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/social/RankingsPopup.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/social/TelegramHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr uint8_t errorDimmer = 220;
constexpr uint8_t waitDimmer = 200;
// The number of taps, in the right order, that opens the admin login.
constexpr uint32_t adminTaps = 12;
constexpr int64_t chipsForTesters = 5'000'000;

void showError(const std::string& text) {
    if (const auto popup = GenericTwoButtonPopupV2::show({.title = "Error!", .text = text}))
        popup->setBGLayerOpacity(errorDimmer);
}

void openQuests(QuestMainPopup::EQuestMainPopupTab tab, const char* offlineText) {
    // Quests depend on the server's time.
    if (!GameClock::isServerTimeKnown())
        showError(offlineText);
    else if (QuestMainPopup::show(tab))
        FUEHelper::getInstance().onQuestPopupOpen();
}

void openRankings() {
    if (!AppConfig::Ins().serverConfigReceived) {
        showError("Please connect to the internet and try again!");
        return;
    }
    ClientRankingsManager::getInstance().refreshDataIfNeeded();
    RankingsPopup::show();
}

} // namespace

void MainMenuLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::BEGAN)
        ++touchCounter;
    else if (phase != engine::ETouchPhase::MOVED)
        touchCounter = std::max(touchCounter - 1, 0);
    if (phase != engine::ETouchPhase::ENDED || touchCounter > 0 || !sender)
        return;

    openShopOrSettings(sender);
    if (sender == rateApp.button) {
        if (isTeenPattiEdition())
            RateAppPromptPopup::show();
        else
            RateAppPopup::show();
        return;
    }
    if (sender == sale.button && shownSale) {
        SalePopupNew::show(shownSale);
        return;
    }
    openFeature(sender);
    ZvLayer::click(sender, phase);
}

void MainMenuLayer::openShopOrSettings(const engine::Widget* sender) {
    const AppConfig& config = AppConfig::Ins();
    const bool isSettings = sender == settingsButton;
    if (sender == login.button)
        GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    if (isSettings && config.qaInterfaceEnabled()) {
        PiggyBankDataManager::getInstance().addChipsToPiggyBank(ECurrencySource::POKER_POT_WIN, chipsForTesters);
        QAInterfacePopup::show();
    }
    if (config.adminModeAllowed) {
        if (isSettings && config.runTimeAdmin)
            AdminRoomListPopup::show();
        countTowardsAdmin(sender);
    }

    if (sender == fameButton)
        FameSystemController::getInstance().showFameLadderPopup();
    using Tab = ShopMainPopup::EShopMainPopupTab;
    const std::pair<const engine::Widget*, Tab> shopButtons[] = {{gemsButton, Tab::GEMS},
                                                                 {shopButton, Tab::FEATURED},
                                                                 {buyButton, Tab::CHIPS},
                                                                 {getChipsButton, Tab::CHIPS},
                                                                 {getChipsSaleButton, Tab::CHIPS}};
    for (const auto& [button, tab] : shopButtons)
        if (sender == button)
            ShopMainPopup::showAfterActivityIndicator(tab);

    // These buttons open something that keeps the player busy for a while, which is a good time for downloads.
    const engine::Widget* const longVisits[] = {rateApp.button,    shopButton,     buyButton,         wheel.button,
                                                secretGift.button, getChipsButton, getChipsSaleButton};
    if (std::ranges::find(longVisits, sender) != std::end(longVisits))
        SignalManager::onAssetDownloadApportunity();
    if (isSettings)
        SettingsPopupMain::show();
}

void MainMenuLayer::countTowardsAdmin(const engine::Widget* sender) const {
    const std::array counted{buyButton, settingsButton, wheel.button};
    const auto found = std::find(counted.begin(), counted.end(), sender);
    AdminEnablingTrick& trick = AdminEnablingTrick::inst();
    trick.onClickingInterface(found == counted.end() ? -1 : static_cast<int>(found - counted.begin()));
    if (trick.counter == adminTaps)
        AdminPasswordEnterPopup::show();
}

void MainMenuLayer::openFeature(const engine::Widget* sender) {
    using Tab = QuestMainPopup::EQuestMainPopupTab;
    const std::pair<const engine::Widget*, std::function<void()>> features[] = {
        {channel.button, [] { TelegramHelper::getInstance().showPopup(); }},
        {secretGift.button, [this] { openSecretGift(); }},
        {login.button, [this] { startSocialLogin(); }},
        {wheel.button, [] { Destinations::open(EDestination::SPIN_WHEEL); }},
        {dailyBonus.button, [this] { checkAndAutoShowDailyBonus(true); }},
        {social.button, [this] { openSocial(); }},
        {referral.button, [] { ReferralPopupHelper::show(); }},
        {quest.button, [] { openQuests(Tab::QUESTS, "Please connect to the internet for challenges!"); }},
        {battlePass.button, [] { openQuests(Tab::BATTLE_PASS, "Please connect to the internet for Battle Pass!"); }},
        {leaderboard.button, [] { openRankings(); }},
        {piggyButton, [] { PiggyBankUIHelper::getInstance().showPiggyBankPopup(); }},
        {inboxButton, [] { InboxFeatureUIHelper::getInstance().showMainPopup(); }},
    };
    for (const auto& [button, open] : features)
        if (sender == button) {
            open();
            return;
        }
}

void MainMenuLayer::openSecretGift() {
    if (SecretGiftData::isSecretGiftReadyToClaim()) {
        SecretGiftPopupV2::show();
        SessionVariables::getInstance().secretGiftTapped = true;
        SignalManager::refreshFUEPointer();
        return;
    }
    const int64_t wait = SecretGiftData::getRemainingTime();
    if (wait < 1) {
        showError("Please connect to the internet for secret gift!");
        return;
    }
    LocalizationManager& words = LocalizationManager::getInstance();
    const std::string text =
        Utils::fillPlaceholders(words.getTranslationFor("Come back after %s \n to collect Free chips!"),
                                {Utils::intSecondsToTimerString(wait, false)});
    const auto popup = GenericTwoButtonPopupV2::show("csd_resources/GenericPopup_SecretGiftWait.csb", text,
                                                     words.getTranslationFor("FREE CHIPS!"), "YES", "NO");
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText("OK");
    popup->setBGLayerOpacity(waitDimmer);
}

void MainMenuLayer::startSocialLogin() {
    FacebookHelper::Ins().doLoginAndFetchUserInfo();
    GameUserPreferences::Inst().setBoolForKey(GUI_MAINMENU_FB_LOGIN_CLIC, true);
    updateAttention();
}

void MainMenuLayer::openSocial() {
    SocialPopupMain::show({});
    GameUserPreferences::Inst().incrementIntegerForKey(KEY_SOCIAL_CLICK_TIMES, 0);
    updateAttention();
}

void MainMenuLayer::claimDailyBonus() {
    if (dailyBonusPopup && giveDailyBonus(*dailyBonusPopup))
        flyChipsFrom(dailyBonus.button, this);
}
