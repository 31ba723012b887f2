#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <limits>
#include <vector>

// The upper edge of the screen has room for one thing. What a table says about a hand comes at once. What else happens
// at the table, the notice of a league and the banners of quests wait for it and for each other, in this order. All
// this ends with the scene.
class UpperEdge : public engine::Node {
public:
    enum EKind : uint8_t { TABLE, LEAGUE, QUEST };

    // Something stands there now or soon, and leaves after so many seconds from now.
    static void take(float seconds);
    // Calls `show` once there is room, never at once; what it shows stays for so many seconds. A node that has left the
    // screen by then shows nothing any more. What would have to wait longer than it is news is dropped.
    static void whenFree(engine::Node* asking, EKind kind, float seconds, std::function<void()> show,
                         float newsSeconds = std::numeric_limits<float>::infinity());

    void update(float dt) override;
    void onExit() override;

private:
    struct Waiting {
        engine::RefPtr<engine::Node> asking;
        EKind kind;
        float seconds;
        std::function<void()> show;
        float newsSeconds;
        // It was there before this frame, in which something more urgent may have come.
        bool due = false;
    };
    // Null between two scenes.
    static UpperEdge* ofScene();

    std::vector<Waiting> waiting;
    float takenSeconds = 0;
};
