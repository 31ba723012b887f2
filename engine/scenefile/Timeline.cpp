/*
 * Runs the timeline of a scene file as an action on a node. Timeline::create copies the tracks and
 * animations from a ScenePlan, start() finds the node of each track, and play() chooses a range of
 * frames. Each step() then moves the frame on, applies the tracks, and reports the frames reached
 * since the last step to the callbacks. A callback may call play() or halt(); the counter `plays`
 * shows this, and the rest of the old animation is no longer reported.
 */
#include "engine/scenefile/Timeline.h"

#include "engine/drawing/Sprite.h"
#include "engine/scenefile/ScenePlan.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

namespace engine {

namespace {

constexpr float framesPerSecond = 60;
// In frames. A frame counts as reached if the time is this close to it, since the sum of frame times has rounding
// errors.
constexpr float tolerance = 0.01f;

uint8_t between(uint8_t from, uint8_t to, float share) {
    // The difference is an int and can be negative: from 200 to 100 with a share of 0.25 gives
    // 175.
    return static_cast<uint8_t>(std::lround(static_cast<float>(from) + static_cast<float>(to - from) * share));
}

void setImage(Node* node, const std::string& path) {
    // Called on each step, so the image is set only if it's a different one. Nodes of other
    // classes are left alone.
    const auto change = [&path](auto* picture) {
        if (picture->image() != path)
            picture->setImage(path);
    };
    if (auto* view = dynamic_cast<ImageView*>(node))
        change(view);
    else if (auto* sprite = dynamic_cast<Sprite*>(node))
        change(sprite);
    else if (auto* button = dynamic_cast<Button*>(node))
        change(button);
}

// Applies a track at this frame, between the keys before and after it. Before the first key, the node already gets that
// key's value, but not its visibility or image.
void showTrack(const TimelineTrack& track, Node* node, float frame) {
    const auto& keys = track.keys;
    // The first key that isn't reached yet. Example: with keys at 0, 10 and 20, frame 9.995 counts
    // as 10, so this is the key at 20. There must be at least one key, which show() makes sure of.
    const auto next = std::find_if(keys.begin(), keys.end(), [frame](const TimelineKey& key) {
        return static_cast<float>(key.frame) > frame + tolerance;
    });
    const bool before = next == keys.begin();
    if (track.kind == ETrackKind::VISIBLE || track.kind == ETrackKind::IMAGE) {
        if (before)
            return;
        if (track.kind == ETrackKind::VISIBLE)
            node->setVisible((next - 1)->visible);
        else
            setImage(node, (next - 1)->text);
        return;
    }

    // Before the first and after the last key, both are the same key, so `frames` is 0 and the
    // value stays constant.
    const TimelineKey& from = before ? *next : *(next - 1);
    const TimelineKey& to = next == keys.end() ? from : *next;
    const int frames = to.frame - from.frame;
    const float passed = frame - static_cast<float>(from.frame);
    // Example: between keys at 10 and 20, frame 15 gives 0.5. Frame 9.995 already counts as 10 and
    // would give a negative share, hence the clamp.
    const float share = frames > 0 ? std::clamp(passed / static_cast<float>(frames), 0.f, 1.f) : 0;
    const Vec2 value = from.value + (to.value - from.value) * share;
    switch (track.kind) {
    case ETrackKind::POSITION:
        node->setPosition(value);
        break;
    case ETrackKind::SCALE:
        node->setScale(value.x, value.y);
        break;
    case ETrackKind::ROTATION:
        node->setRotation(value.x);
        break;
    case ETrackKind::SKEW:
        node->setSkewX(value.x);
        node->setSkewY(value.y);
        break;
    case ETrackKind::OPACITY:
        node->setOpacity(static_cast<uint8_t>(std::lround(value.x)));
        break;
    case ETrackKind::COLOR:
        node->setColor({between(from.color.r, to.color.r, share), between(from.color.g, to.color.g, share),
                        between(from.color.b, to.color.b, share)});
        break;
    // VISIBLE and IMAGE were handled above, and show() leaves out EVENT.
    default:
        break;
    }
}

// Returns the node for a track's path: this node itself or the first match among its descendants.
Node* findTarget(Node* node, const std::string& path) {
    const std::string& name = node->name();
    if (path == name)
        return node;
    // Example: for the node "menu" and the path "menu/list/item", this looks for the child "list"
    // and then for its child "item".
    if (!name.empty() && path.starts_with(name + "/")) {
        Node* found = node;
        for (size_t start = name.size() + 1; found && start <= path.size();) {
            const size_t end = std::min(path.find('/', start), path.size());
            found = found->child(std::string_view(path).substr(start, end - start));
            start = end + 1;
        }
        if (found)
            return found;
    }
    // Also reached if the steps above led nowhere; the whole path is then searched for below this
    // node.
    return node->descendant(path);
}

} // namespace

struct Timeline::State {
    std::map<std::string, Range> animations;
    std::map<std::string, std::function<void()>> ends;
    std::function<void(const TimelineKey&, const TimelineTrack&)> event;

    Range range;
    float frame = 0;
    int told = -1;      // the last frame whose events were reported
    uint32_t plays = 0; // changes whenever play() or halt() is called
    bool loop = false;
    bool shown = false;    // the first frame was applied, and time is running
    bool passOver = false; // the next step starts from the first frame again
};

Timeline::Timeline() : state(std::make_unique<State>()) {}
// Defined here because State is complete only in this file, and unique_ptr needs that to delete
// it.
Timeline::~Timeline() = default;

RefPtr<Timeline> Timeline::create(const std::string& path) {
    const auto plan = ScenePlan::load(path);
    if (!plan)
        return nullptr;
    auto timeline = make<Timeline>();
    timeline->rate = plan->timeline.speed;
    timeline->state->animations = plan->timeline.animations;
    for (const TimelinePlan::Track& planned : plan->timeline.tracks) {
        // Each timeline needs its own copy, since the plan is shared through the cache, while a
        // track's target belongs to one run.
        auto track = std::make_shared<TimelineTrack>();
        track->kind = planned.kind;
        track->keys = planned.keys;
        track->path = planned.node;
        track->onRoot = planned.onRoot;
        timeline->changes.push_back(std::move(track));
    }
    return timeline;
}

// The copy takes over neither the callbacks nor the current animation. Its targets are empty until
// its own start() finds them.
RefPtr<Action> Timeline::clone() const {
    auto copy = make<Timeline>();
    copy->rate = rate;
    copy->state->animations = state->animations;
    for (const auto& track : changes) {
        copy->changes.push_back(std::make_shared<TimelineTrack>(*track));
        copy->changes.back()->target = {};
    }
    return copy;
}

// Animations

bool Timeline::has(const std::string& animation) const {
    return state->animations.contains(animation);
}

// An unknown name gives a default range, so use has() to tell the difference.
Timeline::Range Timeline::range(const std::string& animation) const {
    const auto found = state->animations.find(animation);
    return found == state->animations.end() ? Range{} : found->second;
}

std::vector<std::string> Timeline::animations() const {
    std::vector<std::string> names;
    for (const auto& [name, range] : state->animations)
        names.push_back(name);
    return names;
}

// Replaces the function set before for this animation. An empty one turns the callback off.
void Timeline::onEnd(const std::string& animation, std::function<void()> fn) {
    state->ends[animation] = std::move(fn);
}

void Timeline::onEvent(std::function<void(const TimelineKey& key, const TimelineTrack& track)> fn) {
    state->event = std::move(fn);
}

// Playing

void Timeline::play(const std::string& animation, bool loop) {
    // An unknown name is ignored, and the current animation goes on.
    if (has(animation))
        play(range(animation), loop);
}

void Timeline::play(Range range, bool loop) {
    State& s = *state;
    // A range that ends before it starts is reduced to its first frame: 30 to 10 becomes 30 to 30.
    s.range = {range.first, std::max(range.first, range.last)};
    s.frame = static_cast<float>(range.first);
    // One frame before the first, so that the first step reports the events of the first frame
    // too.
    s.told = range.first - 1;
    s.loop = loop;
    s.shown = s.passOver = false;
    ++s.plays;
    playing = true;
    atEnd = false;
}

void Timeline::halt() {
    ++state->plays;
    playing = false;
}

int Timeline::currentFrame() const {
    // Rounding errors must not hold back a frame: 9.995 counts as 10.
    return static_cast<int>(state->frame + tolerance);
}

void Timeline::start(Node* node) {
    Action::start(node);
    setTag(node->tag());
    // Most nodes have several tracks in a row, so look each node up only once.
    const std::string* lastPath = nullptr;
    NodeHandle last;
    for (const auto& track : changes) {
        if (!lastPath || *lastPath != track->path)
            last = NodeHandle(track->onRoot ? node : findTarget(node, track->path));
        lastPath = &track->path;
        track->target = last;
    }
}

// halt() also changes `plays`, so that if a callback leads here, step() stops reporting.
void Timeline::stopped() {
    halt();
    for (const auto& track : changes)
        track->target = {};
    Action::stopped();
}

void Timeline::show() const {
    for (const auto& track : changes) {
        Node* node = track->node();
        // Skips tracks without a node, and those without keys, since showTrack needs at least one.
        if (node && !track->keys.empty() && track->kind != ETrackKind::EVENT)
            showTrack(*track, node, state->frame);
    }
}

void Timeline::beforeDrawing() {
    // If play() was called after the last step, this applies the first frame, so that the node
    // isn't drawn in its old state. The next step then moves the time on.
    if (!playing || state->shown)
        return;
    state->shown = true;
    show();
}

float Timeline::step(float dt) {
    State& s = *state;
    // A loop shows its last frame for one step, and the next step shows the first one without
    // adding time. The first step after play() doesn't add time either, unless beforeDrawing() has
    // already shown that frame.
    if (s.passOver) {
        s.passOver = false;
        s.frame = static_cast<float>(s.range.first);
        s.told = s.range.first - 1;
    } else if (s.shown) {
        // Example: 1/60 second at a rate of 1 is one frame.
        s.frame += dt * framesPerSecond * rate;
    }
    s.shown = true;
    const auto last = static_cast<float>(s.range.last);
    const bool over = s.frame >= last - tolerance;
    // Ends exactly on the last frame. Time beyond it is dropped and not carried into the next
    // round of a loop.
    if (over)
        s.frame = last;
    show();

    // Update everything before the callbacks, since they may start another animation.
    const int now = currentFrame();
    if (over) {
        s.passOver = s.loop;
        playing = s.loop;
        atEnd = !s.loop;
    }
    // A long step can pass several frames: from 3 to 6, it reports 4, 5 and 6. It stops once a
    // callback has called play() or halt(), since `told` may then belong to another animation.
    while (s.told < now && tell(s.told + 1))
        ;
    return goesOn;
}

// Calls the callbacks for one frame, events first. Returns false if step() must not go on with the
// frames after it.
bool Timeline::tell(int frame) {
    State& s = *state;
    const uint32_t plays = s.plays;
    // Stored before the callbacks, since play() may set another value that must not be
    // overwritten.
    s.told = frame;
    // Uses indices, since iterators could become invalid when a callback changes the tracks.
    for (size_t i = 0; i < changes.size(); ++i) {
        for (size_t k = 0; changes[i]->kind == ETrackKind::EVENT && k < changes[i]->keys.size(); ++k) {
            if (changes[i]->keys[k].frame != frame || !s.event)
                continue;
            // Use copies, since the onEvent function may change the tracks and set another function.
            const auto track = changes[i];
            const TimelineKey key = track->keys[k];
            const auto fn = s.event;
            fn(key, *track);
            // Checked right after each call, before `changes[i]` is used again.
            if (s.plays != plays || i >= changes.size())
                return false;
        }
    }

    // Collected first, since a callback may call onEnd() and change the map. play(Range) stores no
    // name, so every animation whose last frame is this one counts as ended.
    std::vector<std::function<void()>> ends;
    for (const auto& [name, fn] : s.ends) {
        if (fn && has(name) && range(name).last == frame)
            ends.push_back(fn);
    }
    for (const auto& fn : ends)
        fn();
    return s.plays == plays;
}

} // namespace engine
