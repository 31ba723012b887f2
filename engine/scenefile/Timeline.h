#pragma once

#include "engine/actions/Action.h"
#include "engine/core/Color.h"
#include "engine/core/Vec2.h"
#include "engine/nodes/NodeHandle.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

enum class ETrackKind : uint8_t { POSITION, SCALE, ROTATION, SKEW, OPACITY, COLOR, VISIBLE, IMAGE, EVENT };

// Value of a track at one frame. Which member is used depends on the track's kind. Rotation and opacity use value.x.
struct TimelineKey {
    int frame = 0;
    Vec2 value;
    Color color;
    bool visible = true;
    std::string text; // path of the image, or name of the event
};

// Changes of one property of one node. The keys can be edited at any time, since each is read only when it's needed.
class TimelineTrack {
public:
    ETrackKind kind = ETrackKind::POSITION;
    std::vector<TimelineKey> keys;

    const std::string& nodeName() const { return path; }
    // Returns null before the timeline runs, if there is no node with this name, and once the node is destroyed.
    Node* node() const { return target.get(); }

private:
    friend class Timeline;
    std::string path;
    bool onRoot = false; // the node is the one on which the timeline runs, whatever its name
    NodeHandle target;
};

// Action that plays the animations of a scene file. When it is run on a node, it takes that node's tag and finds the
// nodes of its tracks by name, among the node and its descendants. Several timelines can run on a node. They are
// applied in the order in which they were run. After its end, a timeline stays on its node without changing it and can
// be played again.
//
// If an animation is missing or interrupted, the function set by onEnd isn't called. Code that waits for it must be
// able to continue without it.
class Timeline : public Action {
public:
    // Returns a new timeline each time, or null if the file can't be read.
    static RefPtr<Timeline> create(const std::string& path);

    struct Range {
        int first = 0;
        int last = 0;
    };
    bool has(const std::string& animation) const;
    Range range(const std::string& animation) const;
    std::vector<std::string> animations() const;

    // Factor for the speed. 1 means 60 frames per second.
    float speed() const { return rate; }
    void setSpeed(float speed) { rate = speed; }

    // Plays all frames from the first to the last, including both. The first is shown at the next drawing, and time
    // runs from then on.
    void play(const std::string& animation, bool loop = false);
    void play(Range range, bool loop = false);
    void halt();
    bool isPlaying() const { return playing; }
    // Returns whether the last animation has reached its end. Always false for a loop.
    bool ended() const { return atEnd; }
    int currentFrame() const;

    // Sets the function that is called whenever the last frame of this animation is reached.
    void onEnd(const std::string& animation, std::function<void()> fn);
    // Sets the function that is called for each event that the animation contains, before that of onEnd. Events are
    // also reported if a long frame skips them. The track's node is the one for which the event is meant.
    void onEvent(std::function<void(const TimelineKey& key, const TimelineTrack& track)> fn);

    std::vector<std::shared_ptr<TimelineTrack>>& tracks() { return changes; }

    RefPtr<Action> clone() const override;
    void start(Node* node) override;
    float step(float dt) override;
    void stopped() override;
    void beforeDrawing() override;
    bool isTimeline() const override { return true; }
    bool isDone() const override { return !playing; }

    Timeline();

protected:
    ~Timeline() override;

private:
    struct State;

    void show() const;
    // Reports the events at this frame, and the animations that end there. Returns false if a callback has started
    // another animation or stopped this one.
    bool tell(int frame);

    std::vector<std::shared_ptr<TimelineTrack>> changes;
    std::unique_ptr<State> state;
    float rate = 1;
    bool playing = false;
    bool atEnd = false;
};

} // namespace engine
