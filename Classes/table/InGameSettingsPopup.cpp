#include "Classes/table/InGameSettingsPopup.h"

#include "Classes/platform/AdsHelper.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableLedger.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr uint8_t dimmerOpacity = 40;
// The menu's width, by which it slides in and out, if it has no "bg2" node.
constexpr float defaultWidth = 1000;
// The warning about a loss abbreviates amounts with more digits than this. The smallest entry fee is written in full.
constexpr int entryDigits = 6;

void askToLeave(const std::string& loss, const std::function<void()>& leave) {
    zvui::GenericTwoButtonPopupV2::show({.title = "Leave Table?",
                                         .text = "Do you want to leave the table?",
                                         .left = "YES",
                                         .right = "NO",
                                         .picture = "leave.png",
                                         .note = loss},
                                        [leave, isWarned = !loss.empty()](engine::Widget* button) {
                                            if (button->tag() != zvui::PopupButton::LEFT)
                                                return;
                                            // The game goes on behind the question, and may have taken a bet or a fee.
                                            if (isWarned)
                                                leave();
                                            else
                                                InGameSettingsPopup::askBeforeLoss(leave);
                                        });
}

} // namespace

struct InGameSettingsPopup::Switch {
    engine::CheckBox* InGameSettingsPopup::* box;
    const char* node;
    bool optional;
    bool (AppSettings::*isOn)() const;
    void (AppSettings::*set)(bool on);
    const char* toast;
};

std::span<const InGameSettingsPopup::Switch> InGameSettingsPopup::switches() {
    using Menu = InGameSettingsPopup;
    static constexpr Switch all[] = {
        {&Menu::chatCheckBox, "chat_check_box", false, &AppSettings::isChatOn, &AppSettings::setIsChatOn, "Chat : "},
        {&Menu::emojiCheckBox, "emoji_check_box", false, &AppSettings::isEmojisOn, &AppSettings::setIsEmojisOn,
         "Emojis : "},
        {&Menu::soundCheckBox, "sound_check_box", false, &AppSettings::isGameSoundOn, &AppSettings::setGameSoundOn,
         "Sound : "},
        {&Menu::musicCheckBox, "music_check_box", true, &AppSettings::isBGMusicOn, &AppSettings::setBGMusicOn,
         "Music : "},
        {&Menu::voiceCheckBox, "voice_check_box", true, &AppSettings::isInGameVoiceSoundOn,
         &AppSettings::setInGameVoiceSoundOn, "Voice : "},
    };
    return all;
}

engine::RefPtr<InGameSettingsPopup> InGameSettingsPopup::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool InGameSettingsPopup::init() {
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    setBGLayerOpacity(dimmerOpacity);
    refreshSwitchButtons();
    checkAndSetFriendNotif();
    return true;
}

void InGameSettingsPopup::onEnter() {
    initSignals();
    SlideInPopup::onEnter();
}

void InGameSettingsPopup::initSignals() {
    friendNotifConnection =
        AppSpecificSignalManager::setFriendNotificationVisible.connect([this](bool) { checkAndSetFriendNotif(); });
}

std::string InGameSettingsPopup::getCSBFilePath() {
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    if (scenes.getCurrentGameId() != EGameId::TEENPATTI)
        return "csd_resources/InGameSettingsSidePopup.csb";
    return scenes.getCurrentGameVariation() == EGameVariation::NONE ? "csd_resources/InGameSettingsSidePopupV2.csb"
                                                                    : "csd_resources/InGameSettingsSidePopupV3.csb";
}

void InGameSettingsPopup::extractElementsFromCSB() {
    const auto findButton = [this](const char* buttonName) {
        return ZvUI::findOptional<engine::Button>(bgNode, buttonName, false) ? attachButton(buttonName) : nullptr;
    };
    exitToLobbyButton = findButton("exit_to_lobby");
    tableInfoButton = findButton("table_info");
    handRankingButton = findButton("hand_ranking");
    friendsButton = findButton("friends");
    const EGameId game = BaseSceneManager::getInst()->getCurrentGameId();
    if (handRankingButton)
        handRankingButton->setVisible(game != EGameId::BLACKJACK && game != EGameId::CHAADAR);
    setButtonTextForExitToLobby(exitToLobbyButton);
    ZvUI::findAndSetNodeVisible(friendsButton, "notif_icon", false);

    for (const Switch& one : switches()) {
        auto* box = one.optional ? ZvUI::findOptional<engine::CheckBox>(bgNode, one.node, false)
                                 : ZvUI::find<engine::CheckBox>(bgNode, one.node, false);
        this->*one.box = box;
        if (box)
            box->onEvent([this, &one](engine::Widget*, int) { onCheckBoxClick(one); });
    }
}

void InGameSettingsPopup::setButtonTextForExitToLobby(engine::Button* button) {
    const bool onTour = SagaMapManager::getInstance().currentLocationId >= 0;
    if (auto* text = ZvUI::findOptional<engine::Text>(button, "text", false))
        text->setString(translated(onTour ? "Exit To Map" : "Exit To Lobby"));
}

void InGameSettingsPopup::setInAndOutPositions() {
    const engine::Vec2 now = bgNode->position();
    inPosition = {0, AppConfig::Ins().screenSize.height / 2};
    outPosition = {now.x - (bg2Node ? bg2Node->size().width : defaultWidth), now.y};
}

void InGameSettingsPopup::refreshSwitchButtons() {
    for (const Switch& one : switches()) {
        engine::CheckBox* box = this->*one.box;
        if (!box)
            continue;
        const bool on = (AppSettings::getInstance().*one.isOn)();
        box->setSelected(on);
        ZvUI::findAndSetNodeVisible(box, "text_on", on);
        ZvUI::findAndSetNodeVisible(box, "text_off", !on);
    }
}

void InGameSettingsPopup::checkAndSetFriendNotif() {
    ZvUI::findAndSetNodeVisible(friendsButton, "notif_icon",
                                ClientSocialDataManager::getInstance().shouldShowNotificationOnDashboard());
}

// Reverses the setting that belongs to the check box. The box itself has changed already, so don't read the new value
// from it.
void InGameSettingsPopup::onCheckBoxClick(const Switch& which) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    AppSettings& settings = AppSettings::getInstance();
    const bool on = !(settings.*which.isOn)();
    (settings.*which.set)(on);
    // The turn timer may be ticking. Stop it when the sound is switched off.
    if (which.box == &InGameSettingsPopup::soundCheckBox)
        GameSoundManager::getInstance().stopAllEffects();
    if (which.box == &InGameSettingsPopup::musicCheckBox)
        BaseSceneManager::getInst()->checkAndPlayBGMusic(false);
    refreshSwitchButtons();
    zvui::ToastUtils::show(translated(which.toast) + translated(on ? "On" : "Off"));
}

void InGameSettingsPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender) {
        const bool handled = sender == exitToLobbyButton || sender == tableInfoButton || sender == handRankingButton ||
                             sender == friendsButton;
        if (sender == exitToLobbyButton)
            showQuitPopup();
        if (sender == tableInfoButton)
            AppSpecificSignalManager::onHUDInfoClick();
        if (sender == handRankingButton)
            AppSpecificSignalManager::onHUDHandRankingClick();
        if (sender == friendsButton) {
            AppSpecificSignalManager::onHUDFriendsButtonClick();
            AppSpecificSignalManager::setFriendNotificationVisible(false);
        }
        if (handled)
            slideOut();
    }
    SlideInPopup::click(sender, phase);
}

void InGameSettingsPopup::showQuitPopup() {
    askToLeave(describeLoss(), leaveTable);
}

void InGameSettingsPopup::askBeforeLoss(const std::function<void()>& leave) {
    const std::string loss = describeLoss();
    if (loss.empty())
        leave();
    else
        askToLeave(loss, leave);
}

std::string InGameSettingsPopup::describeLoss() {
    const std::shared_ptr<GameManager> manager = BaseSceneManager::getInst()->getGameManager();
    const int64_t loss = manager ? manager->ledger().getLossOnLeaving() : 0;
    if (loss == 0)
        return "";
    if (manager->gameId != EGameId::SITNGO && manager->gameId != EGameId::CHAADAR)
        return translated(manager->gameId == EGameId::BLACKJACK ? "Your bet is lost"
                                                                : "What you have bet stays in the pot");
    return Utils::fillPlaceholders(translated("Your entry of %s is lost"), {shortAmount(loss, entryDigits)});
}

void InGameSettingsPopup::leaveTable() {
    BaseSceneManager::getInst()->disconnectBeforeSceneChage();
    if (const auto indicator = ActivityIndicator::show("Processing.. Please wait.."))
        indicator->setColorForBGLayer(engine::Color::black);
    AdsHelper::Ins().showFullScreenAd(SceneEnum::MAIN_MENU);
}

void InGameSettingsPopup::saveBlackjackAmountBeforeExit() {
    const std::shared_ptr<GameManager> manager = BaseSceneManager::getInst()->getGameManager();
    if (!manager || manager->gameId != EGameId::BLACKJACK)
        return;
    manager->ledger().leave();
    UserCurrencyManager::getInstance().flushPendingSyncs();
}
