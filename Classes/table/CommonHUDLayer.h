#pragma once

#include "Classes/table/BaseHUDLayer.h"
#include "engine/nodes/NodeHandle.h"

class SagaMapLocationInfo;
struct DbCurrencyLevel;
class ZvMilestoneProgressBarController;
namespace engine {
class FillSprite;
}

// The HUD that all games share: chat, history, settings, signs while the player waits or reconnects, the question
// whether they really want to leave, their fame points, and their progress in the world tour.
class CommonHUDLayer : public BaseHUDLayer {
public:
    static engine::RefPtr<CommonHUDLayer> create() { return engine::makeAndInit<CommonHUDLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void initSignalConnections() override;

    // Shows a mark on the settings button if friend requests are pending, and hides it otherwise.
    void refreshFriendMark();
    // Called when somebody at the table has sent the player a friend request, or accepted theirs.
    virtual void onFriendRequestNotification(const std::shared_ptr<ClientInfo>& sender);
    virtual void onFriendRequestAcceptNotification();

    void showQuitPopup();
    void onHUDFriendsButtonClick();

    CommonHUDLayer();

protected:
    ~CommonHUDLayer() override;

private:
    bool addScenesetLayer();
    void connectSocialSignals();
    void connectTableSignals();
    void updateWaitLabel();
    void updateReconnectingSign();
    void addChatCooldownRing();
    void updateChatCooldown(float dt);
    void startChatCooldown();
    void openChat();
    static void grantTestProgress();

    // Fame (CommonHUDLayerFame.cpp)

    // State of the fame bar.
    enum class EFameHudState : int32_t {
        // Nothing is shown yet. The first values appear without animation.
        INITIAL = 0,
        IDLE = 1,
        // The player has reached the next level, and the bar runs to the end of the old one.
        FILLING = 2,
        LEVEL_UP = 3,
        // The next refresh starts the new level's bar from zero.
        LEVEL_UP_DONE = 4,
    };
    // A change of the player's fame points and level. All values are -1 if nothing has changed.
    struct FameChange {
        int64_t oldBalance = -1;
        int64_t newBalance = -1;
        int oldLevel = -1;
        int newLevel = -1;
    };
    void onFamePoints(const FameChange& change);
    void checkAndInitializeFameUI(const FameChange& change);
    void createFameProgress();
    // Shows how far the player is in this level. `points` is counted from the start of the level.
    void updateFameCounter(const DbCurrencyLevel& level, int64_t points);
    void animateFameProgress(const DbCurrencyLevel& level, int64_t points);
    void playFameLevelUp(int level);
    void playFameAnimation(const std::string& animation, const std::function<void()>& onEnd);

    // World tour (CommonHUDLayerWorldTour.cpp)

    // Returns the world tour location of the table, or null if there is none or the world tour is unavailable.
    static std::shared_ptr<SagaMapLocationInfo> getWorldTourLocation();
    void addSagamapHUDIcon();
    // The travel points that the player had before winning a pot, those gained by it, and the chips in the pot.
    struct TravelPoints {
        int64_t before = 0;
        int64_t gained = 0;
        int64_t pot = 0;
    };
    void updateValuesInSagamapHUD(engine::Node* root, const SagaMapLocationInfo& location, const TravelPoints& won);
    void onTravelPoints(int64_t locationId, const TravelPoints& won);
    void showLocationComplete();
    void addOrRemoveHandPointerOnSagamapHUD(bool add);
    void checkAndShowSagamapInfoPopup();
    void checkAndShowSagamapTutorialPopup();
    void endSagamapTutorial();

    bool waitSignWanted = true;
    // Seconds until the player may open the chat again.
    float chatCooldownLeft = 0;
    engine::Node* rootNode = nullptr;
    engine::Button* chatButton = nullptr;
    engine::Button* historyButton = nullptr;
    engine::Button* settingsButton = nullptr;
    engine::Node* waitNode = nullptr;
    engine::Node* historyPointer = nullptr;
    engine::FillSprite* chatCooldownRing = nullptr;
    engine::Node* reconnectionNode = nullptr;
    // When reconnectionNode appears, as a time of Clock::awakeMicros, or 0 if the server can be reached.
    int64_t reconnectingSignTime = 0;

    engine::Node* fameNode = nullptr;
    ZvMilestoneProgressBarController* fameProgress = nullptr;
    EFameHudState fameHudState = EFameHudState::INITIAL;
    int shownFameLevel = 0;

    engine::Node* worldTourHudNode = nullptr;
    engine::Button* worldTourHudButton = nullptr;
    // The tutorial, and the message that the location is complete, are each shown only once per table. These are true
    // once that has happened.
    bool locationCompleteShown = false;
    bool tutorialShownThisTable = false;
    // The popup with the world tour's tutorial, or null if it isn't open.
    engine::NodeHandle tutorialPopup;

    // The connections to social signals, such as friend requests, are closed in onExit(). The others are closed when
    // the layer is destroyed.
    std::vector<ScopedConnection> socialConnections;
    std::vector<ScopedConnection> tableConnections;
};
