#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <functional>
#include <span>

namespace engine {
class CheckBox;
}

// The side menu of every table: leaving, help, friends, and switches for chat and sound.
class InGameSettingsPopup : public SlideInPopup {
public:
    static engine::RefPtr<InGameSettingsPopup> create() { return engine::makeAndInit<InGameSettingsPopup>(); }
    // Returns null on failure.
    static engine::RefPtr<InGameSettingsPopup> show();

    bool init() override;
    void onEnter() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;

    // Asks whether the player wants to leave, and calls leaveTable() if they do.
    static void showQuitPopup();
    static void leaveTable();
    // Calls `leave`, which takes the player to another table. Asks them first if they would lose something.
    static void askBeforeLoss(const std::function<void()>& leave);
    // Returns a text about what the player would lose by leaving now, or an empty one if that's nothing.
    static std::string describeLoss();
    // Credits what the player is still owed for the current round of Blackjack. Called when they leave.
    static void saveBlackjackAmountBeforeExit();

private:
    struct Switch;
    static std::span<const Switch> switches();

    void initSignals();
    void setButtonTextForExitToLobby(engine::Button* button);
    void refreshSwitchButtons();
    void checkAndSetFriendNotif();
    void onCheckBoxClick(const Switch& which);

    // The popup's controls. A pointer is null if the scene file doesn't have that control.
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
