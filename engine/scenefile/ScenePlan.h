#pragma once

#include "engine/scenefile/NodeTypes.h"
#include "engine/scenefile/Timeline.h"

namespace engine {

// A node as its scene file describes it, checked and ready to be built any number of times.
struct NodePlan {
    const NodeType* type = nullptr;
    std::vector<Setting> settings;
    bool hasTag = false;
    std::string data;
    std::vector<NodePlan> children;
    // Of a Clipper: none or one.
    std::vector<NodePlan> stencil;

    RefPtr<Node> build() const;
};

struct TimelinePlan {
    struct Track {
        ETrackKind kind;
        std::string node;
        bool onRoot = false; // moves the node on which the timeline runs
        std::vector<TimelineKey> keys;
    };

    float speed = 1;
    std::map<std::string, Timeline::Range> animations;
    std::vector<Track> tracks;
};

// What a scene file holds, with all that it embeds.
struct ScenePlan {
    NodePlan root;
    TimelinePlan timeline;

    // From the cache as long as no file changed. Null without a file or after a mistake; mistakes are logged.
    static std::shared_ptr<const ScenePlan> load(const std::string& path);
    static void clearCache();
};

} // namespace engine
