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

// The screens of the event around its small games, from the popup where a game begins and ends to the key that fills up
// at the table, and the widgets that they share. Main thread only.
class MetaGameSystemUIHelper {
public:
    static MetaGameSystemUIHelper& getInstance();

    // The event's popup. With the flag it waits for SignalManager::onTrophyPointsProgress, and shows these points come
    // in before its buttons can be used.
    void showMiniGameBuyInPopup(bool trophyPointsEarned);
    // Takes a key and starts the event's game. False when it can't be played.
    bool clickOnPlayGameButton();
    // The first steps, shown until a game was played in this event.
    void checkAndShowFUEOnBuyInPopup(engine::Node* popup);
    // The way out of every game: back to the event's popup, which shows what the game has brought.
    void leaveGame(SlideInPopup* game, const TrophyPoints& points);

    void clickOnGetKeysButton();
    void showKPTablePopup();
    void showTrophyRewardPopup(int32_t collectableId);
    // The key that fills up over the table.
    void showSingleKeyProgressAnimation(int64_t before, int64_t added, int64_t perKey, float duration);

    // Widgets. They are found by the names of their parts.

    void updateTrophyImage(engine::Node* node, const std::string& nodeName, int32_t collectableId);
    void updateTrophyProgressPanel(engine::Node* panel, int32_t collectableId, bool animate);
    // Points before, points to add now, points for one trophy.
    void updateTrophyProgress(engine::Node* panel, int64_t before, int64_t added, int64_t total, float duration,
                              bool animate);
    void adjustTrophyProgressCounterPos(engine::Node* panel, int64_t before, int64_t added, int64_t total,
                                        bool animate);
    // Fills the bar, and once more with the rest when a trophy was won.
    void animateProgressbarAndTextCounter(engine::Node* panel, engine::LoadingBar* bar, CounterControllerNode* counter,
                                          int64_t before, int64_t added, int64_t total, float duration);
    // The same for keys. In the end the node goes.
    void animateProgressTimerAndTextCounter(engine::Node* node, CounterControllerNode* counter,
                                            engine::FillSprite* fill, int64_t before, int64_t added, int64_t total,
                                            float duration);
    void updateKeyProgressPanel(engine::Node* panel);
    void showToolTipTypePopupV2(const std::string& sceneFile, engine::Vec2 worldPosition, const std::string& text);
    // A hand that shows where to tap. It is hidden at first.
    void addHandPointerOnNode(engine::Node* node, engine::Vec2 position, float scale);
    void showHandPointerOnNodeWithDelay(engine::Node* node, float delay);
    void removeHandPointerOnNode(engine::Node* node);

private:
    MetaGameSystemUIHelper();
    void initSignalConnections();
    void onKeyPoints(int64_t before, int64_t added, int64_t perKey);
    // The key as it was before the points. Null when there is nothing to fill.
    engine::RefPtr<engine::Node> createKeyAtTable(int64_t before, int64_t perKey);
    void fillKeyAtTable(const engine::RefPtr<engine::Node>& key, int64_t before, int64_t added, int64_t perKey,
                        float duration);
    // Puts the ring that fills in the place of "key_progress". Null when that was done before.
    engine::FillSprite* replaceKeyProgress(engine::Node* panel, float percent);

    ScopedConnection keyProgressConnection;
};
