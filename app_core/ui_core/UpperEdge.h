#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <limits>
#include <vector>

// Shares the upper edge of the screen, which has room for one message at a time. Messages about the current hand appear
// immediately. The others wait, in the order of EKind: other events at the table, league notices, and last quest
// banners and news of friends. All but events at the table also wait until no popup is open, because the upper edge
// then shows how much time the player's turn has left. Waiting messages are dropped when the scene ends.
class UpperEdge : public engine::Node {
public:
    enum EKind : uint8_t { TABLE, LEAGUE, QUEST };

    // Call this when showing a message without whenFree(), so that other messages wait for this many seconds.
    static void take(float seconds);
    // Calls `show` when the edge is free, at the earliest in the next frame. The message stays for the given number of
    // seconds. It is dropped if `asking` leaves the scene first, or if it has to wait longer than newsSeconds.
    static void whenFree(engine::Node* asking, EKind kind, float seconds, std::function<void()> show,
                         float newsSeconds = std::numeric_limits<float>::infinity());
    // Hides a message while a popup is open, for the same reason, and while another one is shown for which take() was
    // called later. The message can outlast that one: if the player is in another app, quest banners stand still.
    static void hideBelowPopups(engine::Node& message);

    void update(float dt) override;
    void onExit() override;

private:
    struct Waiting {
        engine::RefPtr<engine::Node> asking;
        EKind kind;
        float seconds;
        std::function<void()> show;
        float newsSeconds;
        // Set once the message has waited for a frame, so that a more urgent one from the same frame is shown first.
        bool due = false;
    };
    // Returns null while the scene changes.
    static UpperEdge* ofScene();

    std::vector<Waiting> waiting;
    float takenSeconds = 0;
};
