#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class Timeline;
}

// The spinner and line of text of the activity indicator popups.
class ActivityIndicatorNode : public engine::Node {
public:
    static engine::RefPtr<ActivityIndicatorNode> create(const std::string& text);

    void startSpin();
    void stopSpin();

private:
    engine::Timeline* timeline = nullptr;
    engine::RefPtr<engine::Node> ring;
};
