#pragma once

#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <cstdint>
#include <string>

class CounterControllerNode;
class SlideInPopup;
struct TrophyPoints;
namespace engine {
class FillSprite;
class LoadingBar;
class Node;
class Text;
} // namespace engine

// The user interface of the mini-game event, except for the games themselves: the event's popup, the shop for keys,
// which pay for games, the key that fills up when the player wins at a table, and shared widgets. Main thread only.
class MetaGameSystemUIHelper {
public:
    static MetaGameSystemUIHelper& getInstance();

    // Opens the event's popup. If `trophyPointsEarned` is true, its buttons stay disabled for some seconds, while it
    // shows the points passed to SignalManager::onTrophyPointsProgress.
    void showMiniGameBuyInPopup(bool trophyPointsEarned);
    // Takes a key and starts the event's game. Returns false if it can't be played.
    bool clickOnPlayGameButton();
    // Shows the tutorial of the event's popup, for players who haven't played a game in this event.
    void checkAndShowFUEOnBuyInPopup(engine::Node* popup);
    // Closes a game and returns to the event's popup, which shows the points earned. If their event has ended, shows
    // only the trophy, if the game has won one. `game` is null if it hasn't begun.
    void leaveGame(SlideInPopup* game, const TrophyPoints& points);

    void clickOnGetKeysButton();
    void showKPTablePopup();
    void showTrophyRewardPopup(int32_t collectableId);
    // Shows a key over the table that fills up with the added points.
    void showSingleKeyProgressAnimation(int64_t before, int64_t added, int64_t perKey, float duration);

    // Widgets, whose parts are found by name

    void updateTrophyImage(engine::Node* node, const std::string& nodeName, int32_t collectableId);
    void updateTrophyProgressPanel(engine::Node* panel, int32_t collectableId, bool animate);
    // Shows the trophy points in a panel. `before` are the old points, `added` the new ones, and `total` is the number
    // needed for a trophy.
    void updateTrophyProgress(engine::Node* panel, int64_t before, int64_t added, int64_t total, float duration,
                              bool animate);
    void adjustTrophyProgressCounterPos(engine::Node* panel, int64_t before, int64_t added, int64_t total,
                                        bool animate);
    // Fills the bar. If that wins a trophy, opens its popup and fills the bar again with the remaining points.
    void animateProgressbarAndTextCounter(engine::Node* panel, engine::LoadingBar* bar, CounterControllerNode* counter,
                                          int64_t before, int64_t added, int64_t total, float duration);
    // Fills the key with the added points, and starts again for each further key. Then removes the node.
    void animateProgressTimerAndTextCounter(engine::Node* node, CounterControllerNode* counter,
                                            engine::FillSprite* fill, int64_t before, int64_t added, int64_t total,
                                            float duration);
    void updateKeyProgressPanel(engine::Node* panel);
    void showToolTipTypePopupV2(const std::string& sceneFile, engine::Vec2 worldPosition, const std::string& text);
    // Adds a hand that points at the node. It stays hidden until showHandPointerOnNodeWithDelay() is called.
    void addHandPointerOnNode(engine::Node* node, engine::Vec2 position, float scale);
    void showHandPointerOnNodeWithDelay(engine::Node* node, float delay);
    void removeHandPointerOnNode(engine::Node* node);

private:
    MetaGameSystemUIHelper();
    void initSignalConnections();
    // Opens the event's popup, or returns to the lobby if no event is running.
    void returnToEvent(bool trophyPointsEarned);
    void onKeyPoints(int64_t before, int64_t added, int64_t perKey);
    // Creates the key that is shown over a table, filled up to the old points. Returns null if `perKey` is less than 1
    // or the scene file is missing.
    engine::RefPtr<engine::Node> createKeyAtTable(int64_t before, int64_t perKey);
    void fillKeyAtTable(const engine::RefPtr<engine::Node>& key, int64_t before, int64_t added, int64_t perKey,
                        float duration);
    // Replaces the placeholder "key_progress" with the ring that fills up. Returns null if that was done before.
    engine::FillSprite* replaceKeyProgress(engine::Node* panel, float percent);

    ScopedConnection keyProgressConnection;
};
