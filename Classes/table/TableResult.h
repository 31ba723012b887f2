#pragma once

#include "Classes/table/TableView.h"
#include "engine/core/RefPtr.h"

#include <functional>
#include <string>
#include <vector>

class ProfilePicSprite;
class TableSeats;
class ZvLayer;
namespace engine {
class Node;
class Timeline;
} // namespace engine

// The result of a hand: who has won, and with which cards. It waits until these cards lie open, and disappears when the
// next hand begins.
class TableResult {
public:
    TableResult(ZvLayer& tableLayer, TableSeats& seats);
    ~TableResult();

    // Removes the previous result, and calls `show` once all open cards have been turned. If the next hand begins
    // before that, `show` is never called.
    void tellResult(std::function<void()> show);
    // Shows the result that tellResult() has held back. Call it when all cards lie open.
    void showWaitingResult();
    void remove() { tellResult(nullptr); }

    // Shows a message with the name of the winning hand, and its most important cards. Returns null if there is nothing
    // to show.
    engine::Node* nameHand(const std::string& text, float duration, float delay, const std::vector<uint16_t>& cardIds,
                           engine::Vec2 position = {});
    // Shows the winner after `delay` seconds, unless they have left by then. The sound follows `soundDelay` seconds
    // later.
    void showWinnerLater(int64_t handId, float scale, float delay, const std::string& sound, float soundDelay = 0);
    void showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale);
    // Makes a node part of the displayed result. Ignores null.
    void keepForResult(engine::Node* node);
    // Returns the seconds between two winners, so that all are shown before the next hand.
    static float getWinnerStep(size_t winners);

private:
    ZvLayer& layer;
    TableSeats& tableSeats;
    std::function<void()> resultToTell;
    std::vector<engine::RefPtr<engine::Node>> resultNodes;
    engine::RefPtr<engine::Timeline> winnerAnimTimeline;
};
