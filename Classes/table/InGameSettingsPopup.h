#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <functional>
#include <span>

namespace engine {
class CheckBox;
}

// The side menu of every table: the way out, help, friends, and what to see and hear.
class InGameSettingsPopup : public SlideInPopup {
public:
    static engine::RefPtr<InGameSettingsPopup> create() { return engine::makeAndInit<InGameSettingsPopup>(); }
    // Null when it cannot be built.
    static engine::RefPtr<InGameSettingsPopup> show();

    bool init() override;
    void onEnter() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;

    // The question before the player leaves, and what follows its yes.
    static void showQuitPopup();
    static void leaveTable();
    // The same question for who is on his way to another table, only where leaving costs him something.
    static void askBeforeLoss(const std::function<void()>& leave);
    // What leaving costs at this moment. Empty when it costs nothing.
    static std::string describeLoss();
    // Books what the player is still due from the running round of Blackjack, for when he leaves before it is paid.
    static void saveBlackjackAmountBeforeExit();

private:
    struct Switch;
    static std::span<const Switch> switches();

    void initSignals();
    void setButtonTextForExitToLobby(engine::Button* button);
    void refreshSwitchButtons();
    void checkAndSetFriendNotif();
    void onCheckBoxClick(const Switch& which);

    // A scene file may do without these, and without the last two switches.
    engine::Button* exitToLobbyButton = nullptr;
    engine::Button* tableInfoButton = nullptr;
    engine::Button* handRankingButton = nullptr;
    engine::Button* friendsButton = nullptr;
    engine::CheckBox* chatCheckBox = nullptr;
    engine::CheckBox* emojiCheckBox = nullptr;
    engine::CheckBox* soundCheckBox = nullptr;
    engine::CheckBox* musicCheckBox = nullptr;
    engine::CheckBox* voiceCheckBox = nullptr;
    ScopedConnection friendNotifConnection;
};
