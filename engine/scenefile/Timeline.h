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

// One moment of a track. Which value counts depends on the track's kind; rotation and opacity use x.
struct TimelineKey {
    int frame = 0;
    Vec2 value;
    Color color;
    bool visible = true;
    std::string text; // the image or the event
};

// How one property of one node changes. Its keys may be rewritten at any time: a key is read when it is due.
class TimelineTrack {
public:
    ETrackKind kind = ETrackKind::POSITION;
    std::vector<TimelineKey> keys;

    const std::string& nodeName() const { return path; }
    // Null before the timeline runs, when nothing of that name was found, and when the node is gone.
    Node* node() const { return target.get(); }

private:
    friend class Timeline;
    std::string path;
    bool onRoot = false; // means the node on which the timeline runs, whatever its name
    NodeHandle target;
};

// The animations of a scene file, as an action. Run on a node it takes that node's tag, and finds the nodes of its
// tracks by name below it. A second timeline does not end the first: they are applied in the order in which they were
// run. One that reached its end stays on the node, writes nothing more and can be played again.
//
// An animation that is missing or cut short never calls back: whoever waits for its end must go on without it.
class Timeline : public Action {
public:
    // A private copy each time; null only without a readable file.
    static RefPtr<Timeline> create(const std::string& path);

    struct Range {
        int first = 0;
        int last = 0;
    };
    bool has(const std::string& animation) const;
    Range range(const std::string& animation) const;
    std::vector<std::string> animations() const;

    // 60 frames a second times this.
    float speed() const { return rate; }
    void setSpeed(float speed) { rate = speed; }

    // Both ends of the range count. The first frame is written before the next drawing; time runs from the frame after.
    void play(const std::string& animation, bool loop = false);
    void play(Range range, bool loop = false);
    void halt();
    bool isPlaying() const { return playing; }
    // What was played without a loop has reached its end.
    bool ended() const { return atEnd; }
    int currentFrame() const;

    // At every pass of the end frame of that animation; one for each name.
    void onEnd(const std::string& animation, std::function<void()> fn);
    // Each event once per pass, also when a long frame jumps over it, and before the end call. The track tells for
    // which node it is meant.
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
    // Calls back for what lies at that frame; false when a callback played something else or ended this.
    bool tell(int frame);

    std::vector<std::shared_ptr<TimelineTrack>> changes;
    std::unique_ptr<State> state;
    float rate = 1;
    bool playing = false;
    bool atEnd = false;
};

} // namespace engine
