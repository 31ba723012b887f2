#pragma once

#include "engine/scenefile/NodeTypes.h"
#include "engine/scenefile/Timeline.h"

namespace engine {

// Valid description of a node and its children, from which they can be created any number of times.
struct NodePlan {
    const NodeType* type = nullptr;
    std::vector<Setting> settings;
    bool hasTag = false;
    std::string data;
    std::vector<NodePlan> children;
    // Only for the type Clipper, which shows its children only within the shape of another node. Contains that node, or
    // is empty if there is none.
    std::vector<NodePlan> stencil;

    RefPtr<Node> build() const;
};

struct TimelinePlan {
    struct Track {
        ETrackKind kind;
        std::string node;
        bool onRoot = false; // whether the track changes the node on which the timeline runs
        std::vector<TimelineKey> keys;
    };

    float speed = 1;
    std::map<std::string, Timeline::Range> animations;
    std::vector<Track> tracks;
};

// Content of a scene file, including the files that it embeds.
struct ScenePlan {
    NodePlan root;
    TimelinePlan timeline;

    // Returns the plan from the cache, unless a file has changed since. Returns null if the file is missing or has
    // mistakes, which are logged.
    static std::shared_ptr<const ScenePlan> load(const std::string& path);
    static void clearCache();
};

} // namespace engine
