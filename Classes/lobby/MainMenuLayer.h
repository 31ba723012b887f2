#pragma once

#include "app_core/ui_core/IPopupManagerEventListener.h"
#include "app_core/ui_core/ZvLayer.h"

#include <memory>

class LobbyBottomBar;
class LobbyButtons;
class LobbyData;
class LobbyPointer;
class LobbyPopups;
class LobbyProfile;
class LobbyQuestIcons;
class LobbyToasts;
class LobbyTopBar;
class MainMenuScrollView;
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;

// The lobby: the player's balances, the games, and buttons for everything else. It also opens popups automatically, one
// at a time.
//
// This class only builds the parts of the screen and passes events to them. Each part is a class of its own, and owns
// its nodes and state. The nodes come from scene files. If one is missing there, its pointer is null, and code that
// needs it does nothing.
class MainMenuLayer : public ZvLayer, public IPopupManagerEventListener {
public:
    static engine::RefPtr<MainMenuLayer> create() { return engine::makeAndInit<MainMenuLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    bool canAdsBeShown() override { return false; }
    // Handles the buttons in the lobby's bars.
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onPopupOpen(Popup*) override;
    void onPopupClose(Popup* popup) override;

    // Updates the gems, the player's name and picture, the buttons and their notification icons. Call it when any of
    // them may have changed, for example after a login.
    void updateUIElements();

    // Nothing in the game calls these five.
    void showLowMoneyPopup();
    void checkAndShowFeedbackForm();
    void onEntryBonusPopupClick(engine::Widget* button);
    void gemInfoPopupCallback(engine::Widget* button);
    void onPurchaseSuccess();

    MainMenuLayer();

protected:
    ~MainMenuLayer() override;

private:
    void addBG();
    // Connect the lobby to signals. The connections end when the layer is destroyed, but those of
    // connectSignalsWhileShown() already when it leaves the scene.
    void connectSignals();
    void connectSignalsWhileShown();
    void onBalanceChanged(ECurrency currency, int64_t delta, int64_t after, int level, ECurrencySource source);
    void updateQuestIcon();
    // If the app was in the background for an hour, enters the lobby again as soon as no popup is open.
    void comeBack();

    // The parts, which init() creates. Later ones may refer to earlier ones.
    std::unique_ptr<LobbyButtons> buttons;
    std::unique_ptr<LobbyBottomBar> bottomBar;
    MainMenuScrollView* scrollView = nullptr;
    std::unique_ptr<LobbyTopBar> topBar;
    std::unique_ptr<LobbyQuestIcons> questIcons;
    std::unique_ptr<LobbyProfile> profile;
    std::unique_ptr<LobbyPointer> pointer;
    std::unique_ptr<LobbyToasts> toasts;
    std::unique_ptr<LobbyPopups> popups;
    std::unique_ptr<LobbyData> data;

    // When the app went to the background, in microseconds of Clock::bootMicros(), or -1 if it's in the foreground.
    int64_t leftAt = -1;
    // Owns the connections that end when the layer leaves the scene.
    engine::RefPtr<engine::Node> listeners;
};
