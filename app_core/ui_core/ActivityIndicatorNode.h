#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class Timeline;
}

// The turning ring with its line of text, for the popups that let the player wait.
class ActivityIndicatorNode : public engine::Node {
public:
    static engine::RefPtr<ActivityIndicatorNode> create(const std::string& text);

    void startSpin();
    void stopSpin();

private:
    engine::Timeline* timeline = nullptr;
    engine::RefPtr<engine::Node> ring;
};
