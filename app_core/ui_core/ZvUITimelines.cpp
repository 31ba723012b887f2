/*
 * Plays the animations, sounds and particles that scene files describe. The usual path is to
 * create a Timeline from a file, check that it has the wanted animation, play it with an end
 * callback and run the timeline on a node. During playback, the name of an event's node decides
 * whether the event plays a sound, switches particles or goes to the caller. Visual states build
 * on this: the node's ZvComExtensionData holds the current state and a timeline that tells which
 * animations exist. The functions for embedded files derive a file from the node's name and then
 * use the same player.
 */
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Particles.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"

// Names, or beginnings of names, of nodes in scene files. They decide what a node's timeline events do, or that the
// node embeds another file.
namespace {

constexpr const char* soundNode = "sfx_node";
constexpr const char* particlePrefix = "particle_";
constexpr const char* callbackNode = "event_callback_node";
constexpr const char* fileNodePrefix = "FileNode_";
constexpr float tolerance = 1.1920929e-07f;

// Returns the name of the track's node: the last part of a path such as "panel/text".
std::string trackNodeName(const engine::TimelineTrack& track) {
    if (track.node())
        return track.node()->name();
    // Without a slash, rfind() returns npos, and adding 1 wraps it to 0, so the whole name is
    // returned. For "panel/text" the slash is at 5 and the result starts at 6.
    return track.nodeName().substr(track.nodeName().rfind('/') + 1);
}

// Keys are passed by mutable reference, because the functions that replace positions and skews
// write into them.
template <typename Fn>
void forEachKey(engine::Timeline* timeline, engine::ETrackKind kind, const Fn& fn) {
    if (!timeline)
        return;
    for (const auto& track : timeline->tracks())
        if (track->kind == kind)
            for (engine::TimelineKey& key : track->keys)
                fn(*track, key);
}

// Goes through all matches until one is a particle node, so another node with the same name
// doesn't get in the way. A miss is recorded only if there was a tree to search.
engine::Particles* findParticles(engine::Node* node, const std::string& name) {
    for (engine::Node* match : ZvUI::findAllNodesWithName(node, name))
        if (auto* particles = dynamic_cast<engine::Particles*>(match))
            return particles;
    if (node)
        ZvUI::noteMissedLookup(node, name);
    return nullptr;
}

// Returns the scene file that a node embeds. For "FileNode_coin" it is coin.csb, in the same folder as the file that
// contains the node.
std::string embeddedFile(const engine::Node* node, const std::string& path) {
    const std::string prefix = fileNodePrefix;
    // There must be something after the prefix; the bare name "FileNode_" embeds nothing.
    if (!node || node->name().size() <= prefix.size() || !node->name().starts_with(prefix))
        return "";
    // For a node "FileNode_coin" in ui/shop.csb this gives ui/coin.csb. If that file doesn't
    // exist, the result is empty, and the callers then play nothing.
    const std::string file =
        Utils::getDirectoryPathFromFilePath(path) + "/" + node->name().substr(prefix.size()) + ".csb";
    return engine::files::exists(file) ? file : "";
}

} // namespace

engine::RefPtr<engine::Node> ZvUI::getAnimatedNodeFromTessel(const std::string& path, const std::string& animation,
                                                             bool loop, bool removeOnEnd, std::function<void()> onEnd,
                                                             float* duration) {
    if (!engine::files::exists(path))
        return nullptr;
    engine::RefPtr<engine::Node> root = createNodeFromTessel(path);
    // From here on the tree is returned even if nothing can be played. In that case `duration`
    // keeps the caller's value, so initialise it before the call.
    if (!root || animation.empty())
        return root;
    const auto timeline = engine::Timeline::create(path);
    if (!timeline || !timeline->has(animation))
        return root;

    const auto range = timeline->range(animation);
    // Frames are counted at 60 per second and divided by the timeline's speed. Frames 0 to 90 last
    // 1.5 seconds at speed 1 and 0.75 seconds at speed 2.
    if (duration)
        *duration = static_cast<float>(range.last - range.first) / 60 / timeline->speed();
    timeline->play(animation, loop);
    // The callback holds a plain pointer to the tree. A RefPtr would let the tree and its timeline
    // keep each other alive, and neither would be freed.
    if (removeOnEnd || onEnd)
        timeline->onEnd(animation, [tree = root.get(), removeOnEnd, onEnd = std::move(onEnd)] {
            if (removeOnEnd)
                tree->removeFromParent();
            if (onEnd)
                onEnd();
        });
    root->run(timeline);
    preloadAllSoundsInTimeline(timeline);
    setCallbacksForSoundEvents(timeline);
    return root;
}

bool ZvUI::runRepeatOrNonRepeatAnim(engine::Node* node, const std::string& path, bool playOnce, bool playLoop,
                                    const std::string& onceName, const std::string& loopName,
                                    std::function<void()> onOnceEnd, std::function<void()> onLoopEnd, bool reuse,
                                    EventFrameFn onEvent) {
    if (!node || !engine::files::exists(path))
        return false;
    // An existing timeline is taken over only on request. If there is none, a new one is made from
    // the file, with or without `reuse`.
    engine::Timeline* existing = reuse ? getExistingTimelineOnNode(node) : nullptr;
    engine::RefPtr<engine::Timeline> timeline = existing;
    if (!timeline)
        timeline = engine::Timeline::create(path);
    if (!timeline)
        return false;

    // Only one animation starts now, and onceName has precedence. If it isn't wanted or isn't in
    // the file, loopName starts at once. Otherwise loopName has to wait for the end callback
    // below.
    const bool once = playOnce && !onceName.empty() && timeline->has(onceName);
    const bool loop = !once && playLoop && !loopName.empty() && timeline->has(loopName);
    if (once) {
        timeline->play(onceName);
        // The timeline and the node own these callbacks, so plain pointers to them are safe.
        timeline->onEnd(onceName, [node, path, playLoop, loopName, onOnceEnd = std::move(onOnceEnd),
                                   onLoopEnd = std::move(onLoopEnd), same = reuse ? timeline.get() : nullptr] {
            // onOnceEnd may remove the node or stop its timeline. These references keep both alive
            // until this callback has finished with them.
            const engine::RefPtr<engine::Node> heldNode = node;
            const engine::RefPtr<engine::Timeline> heldTimeline = same;
            if (onOnceEnd)
                onOnceEnd();
            if (!playLoop || loopName.empty())
                return;
            // With `reuse`, the same timeline goes on with the loop and is already running.
            // Without it, the loop gets a new timeline, which has to be run on the node.
            const auto next = heldTimeline ? heldTimeline : engine::Timeline::create(path);
            if (!next || !next->has(loopName))
                return;
            next->play(loopName, true);
            next->onEnd(loopName, onLoopEnd);
            if (!heldTimeline)
                node->run(next);
        });
    } else if (loop) {
        timeline->play(loopName, true);
        timeline->onEnd(loopName, std::move(onLoopEnd));
    }
    // This timeline already runs on the node and has its event callback, so the steps below are
    // only for a new one.
    if (existing)
        return once;

    if (once || loop)
        node->run(timeline);
    preloadAllSoundsInTimeline(timeline);
    setCallbacksForSoundEvents(timeline, std::move(onEvent));
    // False doesn't mean that nothing plays: if only the loop was started, the result is also
    // false.
    return once;
}

bool ZvUI::runRepeatOrNonRepeatAnimFuncPtrs(engine::Node* node, const std::string& path, bool playOnce, bool playLoop,
                                            const std::string& onceName, const std::string& loopName,
                                            const std::shared_ptr<std::function<void()>>& onOnceEnd,
                                            const std::shared_ptr<std::function<void()>>& onLoopEnd) {
    const auto call = [](const std::shared_ptr<std::function<void()>>& fn) -> std::function<void()> {
        if (!fn)
            return nullptr;
        // The captured pointer keeps the function object alive as long as the callback. The object
        // is checked only when the animation ends, so its owner can still fill, replace or clear
        // it while the animation runs.
        return [fn] {
            if (*fn)
                (*fn)();
        };
    };
    return runRepeatOrNonRepeatAnim(node, path, playOnce, playLoop, onceName, loopName, call(onOnceEnd),
                                    call(onLoopEnd));
}

// Loads the sounds ahead of time, so that they needn't be loaded in the frame that plays them. The
// text of a sound event is what the sound manager gets, here and on playback.
void ZvUI::preloadAllSoundsInTimeline(engine::Timeline* timeline) {
    forEachKey(timeline, engine::ETrackKind::EVENT, [](const engine::TimelineTrack& track, engine::TimelineKey& key) {
        if (trackNodeName(track) == soundNode)
            GameSoundManager::getInstance().preloadEffect(key.text);
    });
}

void ZvUI::setCallbacksForSoundEvents(engine::Timeline* timeline, EventFrameFn onEvent) {
    if (!timeline)
        return;
    // For "sfx_node" the key's text is the sound to play. For names that start with "particle_" it
    // is a command, and texts other than the two below do nothing. Events of other nodes are
    // ignored, apart from those for onEvent.
    timeline->onEvent(
        [onEvent = std::move(onEvent)](const engine::TimelineKey& key, const engine::TimelineTrack& track) {
            const std::string name = trackNodeName(track);
            if (name == soundNode) {
                GameSoundManager::getInstance().playEffect(key.text, false);
            } else if (name.starts_with(particlePrefix)) {
                auto* particles = dynamic_cast<engine::Particles*>(track.node());
                if (particles && key.text == "start_particle")
                    particles->start();
                else if (particles && key.text == "stop_particle")
                    particles->stop();
            } else if (name == callbackNode && onEvent) {
                onEvent(key);
            }
        });
}

engine::Timeline* ZvUI::getExistingTimelineOnNode(engine::Node* node) {
    // The running timeline is looked up among the node's actions under the node's own tag. A tag
    // of -1 counts as no tag, and an action of another type gives null.
    return node && node->tag() != -1 ? dynamic_cast<engine::Timeline*>(node->action(node->tag())) : nullptr;
}

void ZvUI::changeVisualStateWithAnimation(engine::Node* node, const std::string& path, int newState, bool instant) {
    ZvComExtensionData* data = ZvComExtensionData::of(node);
    if (!data || !data->visualStateEnabled)
        return;
    // This comes before the comparison, so the timeline exists after the call even if the state
    // stays the same.
    createAnimationTimelineInZvComExtension(node, path);
    if (newState == data->currentVisualState)
        return;

    // Play the first of these animations that the file contains.
    const std::string to = Utils::intToString(newState);
    // The order is the priority. For an instant change from 1 to 2 the list is "instant_to_2",
    // "transition_from_1_to_2", "intro_2".
    std::vector<std::string> candidates{"transition_from_" + Utils::intToString(data->currentVisualState) + "_to_" + to,
                                        "intro_" + to};
    if (instant)
        candidates.insert(candidates.begin(), "instant_to_" + to);
    std::string once;
    std::string loop;
    // This timeline is only asked which animations exist. runRepeatOrNonRepeatAnim() does the
    // playing, on the timeline that runs on the node or on a new one.
    if (const engine::Timeline* timeline = data->animationTimeline) {
        const auto found = std::find_if(candidates.begin(), candidates.end(),
                                        [timeline](const std::string& name) { return timeline->has(name); });
        once = found == candidates.end() ? "" : *found;
        loop = timeline->has("loop_animation_" + to) ? "loop_animation_" + to : "";
    }

    // Everything is captured by value, since this may run long after the function has returned, as
    // the end callback of the first animation.
    const auto playLoop = [node, path, loop] {
        if (!loop.empty())
            runRepeatOrNonRepeatAnim(node, path, false, true, "", loop, nullptr, nullptr, true);
    };
    if (once.empty())
        playLoop();
    else
        runRepeatOrNonRepeatAnim(node, path, true, false, once, "", playLoop, nullptr, true);
    // The new state is stored at once, not when the animation ends. A change to 3 during the
    // change from 1 to 2 therefore looks for "transition_from_2_to_3". It's also stored if the
    // file has no fitting animation.
    data->currentVisualState = newState;
}

void ZvUI::createAnimationTimelineInZvComExtension(engine::Node* node, const std::string& path) {
    ZvComExtensionData* data = ZvComExtensionData::of(node);
    // The timeline is made once and then kept, so a later call with another path doesn't replace
    // it. If creating it failed, the next call tries again.
    if (data && !data->animationTimeline)
        data->animationTimeline = engine::Timeline::create(path);
}

void ZvUI::runParticleNodeFromTimeLine(engine::Node* root, const std::string& path, const std::string& particle,
                                       const std::string& referenceAnimation, float framesPerSecond, bool stopAtEnd) {
    engine::Particles* particles = findParticles(root, particle);
    if (!particles)
        return;
    // Undoes hideParticleRecursive(). It happens even if the file has no animation for these
    // particles.
    particles->setVisible(true);
    const auto timeline = engine::Timeline::create(path);
    const std::string animation = "animation_" + particle;
    if (!timeline || !timeline->has(animation))
        return;

    const auto range = timeline->range(animation);
    // Frames become seconds. At 60 frames per second, frames 60 to 120 give a start of 1 and an
    // end of 2. If the reference animation begins at frame 30, these become 0.5 and 1.5.
    float start = static_cast<float>(range.first) / framesPerSecond;
    float end = static_cast<float>(range.last) / framesPerSecond;
    // If the reference animation starts before the particles, count their start and end from its first frame.
    if (!referenceAnimation.empty() && timeline->has(referenceAnimation)) {
        const float reference = static_cast<float>(timeline->range(referenceAnimation).first) / framesPerSecond;
        // A reference that starts at frame 0 needs no shift. One that starts together with the
        // particles or later is ignored, since the first delay would become zero or negative.
        if (start > reference && reference > tolerance) {
            start -= reference;
            end -= reference;
        }
    }
    // The particles may already be emitting, so stop them until the first delay is over.
    particles->stop();
    // The second delay counts from the end of the first, hence end - start. The sequence runs on
    // the particle node itself, so the plain pointer is used only by an action of that node.
    particles->run(engine::sequence(engine::delay(start), engine::call([particles] { particles->start(); }),
                                    engine::delay(end - start), engine::call([particles, stopAtEnd] {
                                        if (stopAtEnd)
                                            particles->stop();
                                    })));
}

void ZvUI::hideParticleRecursive(engine::Node* node, const std::string& name) {
    // This only hides the particles and doesn't stop them from emitting.
    if (engine::Particles* particles = findParticles(node, name))
        particles->setVisible(false);
}

void ZvUI::runInnerLoopActionAnimationOnFileNode(engine::Node* node, const std::string& path,
                                                 const std::string& animation) {
    if (const std::string file = embeddedFile(node, path); !file.empty())
        runRepeatOrNonRepeatAnim(node, file, false, true, "", animation);
}

void ZvUI::runInnerNonLoopActionOnFileNode(engine::Node* node, const std::string& path, const std::string& animation) {
    if (const std::string file = embeddedFile(node, path); !file.empty())
        runRepeatOrNonRepeatAnim(node, file, true, false, animation, "");
}

void ZvUI::runInnerLoopActionAnimationOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                         const std::string& animation) {
    // Despite the function's name, this covers all descendants, not just direct children. Nodes
    // that embed no file are skipped by the called function. The same path is used for all, so
    // their files are expected in one folder.
    for (engine::Node* inner : findAllNodesWithName(node, ".*"))
        runInnerLoopActionAnimationOnFileNode(inner, path, animation);
}

void ZvUI::runInnerNonLoopActionOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                   const std::string& animation) {
    for (engine::Node* inner : findAllNodesWithName(node, ".*"))
        runInnerNonLoopActionOnFileNode(inner, path, animation);
}

void ZvUI::setPositionInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, engine::Vec2 position,
                                 const std::string& namePrefix) {
    forEachKey(
        timeline, engine::ETrackKind::POSITION, [&](const engine::TimelineTrack& track, engine::TimelineKey& key) {
            // Both limits count: with 10 and 20, the keys at frames 10 and 20 change, those at 9
            // and 21 don't. The name may come from the track's path, so this also works while the
            // track has no node yet.
            if (key.frame >= firstFrame && key.frame <= lastFrame && trackNodeName(track).starts_with(namePrefix))
                key.value = position;
        });
}

// There is no filter by name here: the skew keys of all nodes in this range of frames get the same
// value.
void ZvUI::setSkewInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, float skewX, float skewY) {
    forEachKey(timeline, engine::ETrackKind::SKEW, [&](const engine::TimelineTrack&, engine::TimelineKey& key) {
        if (key.frame >= firstFrame && key.frame <= lastFrame)
            key.value = {skewX, skewY};
    });
}
