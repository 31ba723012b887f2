/*
 * Plays the animations of a small scene file and checks what they do to its nodes. The fixture
 * writes the file, loads the nodes from it and runs a timeline of the same file on their root. A
 * test then calls play and lets time pass with step: the first step shows the first frame, and
 * later ones advance by their seconds, at 60 frames a second. Events and ends are appended to one
 * string, which shows their order as well as their number.
 */
#include "engine/scenefile/Timeline.h"

#include "engine/app/Scene.h"
#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

// A key is a frame number with its value. The coin moves right by 100 in frames 0 to 10 and up by
// 200 in frames 10 to 30, so it is at y = 150 in frame 25. The animation "still" consists of frame
// 5 alone.
constexpr const char* text = R"({
    "root": { "name": "root", "children": [
        { "name": "panel", "children": [ { "name": "coin" } ] }, { "name": "box" }, { "name": "sfx_node" } ] },
    "timeline": { "animations": { "in": [0, 10], "out": [20, 30], "still": [5, 5] }, "tracks": [
        { "node": "panel/coin", "position": [[0, [0, 0]], [10, [100, 0]], [30, [100, 200]]], "visible": [[25, false]] },
        { "node": "root", "rotation": [[0, 0], [10, 90]] },
        { "node": "sfx_node", "event": [[0, "start"], [4, "a"], [5, "b"], [10, "end"]] } ] } })";

class Timelines : public ::testing::Test {
protected:
    Timelines() {
        startTest();
        // The search path has to be known before the load, which looks for the file by its bare
        // name.
        files::addSearchPath(files::writablePath());
        files::writeText("t.csb", text);
        root = SceneFile::load("t.csb");
        coin = root->descendant("coin");
        timeline = newTimeline();
        root->run(timeline);
        showScene(scene);
        scene->addChild(root);
        step();
    }

    // Creates a timeline that isn't running yet and reports to the shared string. An event is
    // followed by a question mark if its track has found no node, and an end by an exclamation
    // mark. The callbacks use the fixture, so they must not be called after its destruction.
    RefPtr<Timeline> newTimeline() {
        auto fresh = Timeline::create("t.csb");
        fresh->onEvent([this](const TimelineKey& key, const TimelineTrack& track) {
            heard += key.text + (track.node() ? " " : "? ");
        });
        // The captured name is a pointer to a string literal, which stays valid as long as the
        // program runs. The animation "still" gets no callback and so leaves no mark when it ends.
        for (const char* name : {"in", "out"})
            fresh->onEnd(name, [this, name] { heard += std::string(name) + "! "; });
        return fresh;
    }

    // Members are initialised before the constructor's body, so the scene already exists when
    // startTest is called there.
    RefPtr<Scene> scene = Scene::create();
    RefPtr<Node> root;
    Node* coin = nullptr;
    RefPtr<Timeline> timeline;
    std::string heard;
};

constexpr double frame = 1.0 / 60;

} // namespace

TEST_F(Timelines, PlayAnAnimationFromItsFirstToItsLastFrame) {
    // A timeline is found under the tag of the node on which it runs. It doesn't count as a
    // running action until it plays.
    EXPECT_EQ(root->action(root->tag()), timeline);
    EXPECT_EQ(root->runningActions(), 0);
    coin->setPosition(7, 7);
    timeline->play("in");
    EXPECT_EQ(coin->position(), (Vec2{7, 7}));
    // The next frame shows the first frame of the timeline. Its time starts after that.
    step();
    EXPECT_EQ(coin->position(), Vec2());
    EXPECT_EQ(root->runningActions(), 1);
    // Five of the ten frames bring the coin to half of 100 and the rotation to half of 90 degrees.
    step(5 * frame);
    EXPECT_NEAR(coin->position().x, 50, 0.01);
    EXPECT_NEAR(root->rotation(), 45, 0.01);
    EXPECT_FALSE(timeline->ended());
    step(5 * frame);
    EXPECT_TRUE(timeline->ended());
    EXPECT_EQ(coin->position(), (Vec2{100, 0}));
    EXPECT_EQ(heard, "start a b end in! ");

    // A timeline that has ended changes nothing any more, and can be played again.
    coin->setPosition(7, 7);
    step();
    EXPECT_EQ(coin->position(), (Vec2{7, 7}));
    // At double speed, five frames of time cover the ten from 20 to 30. The coin is still visible
    // at 20 and disappears at 25.
    timeline->setSpeed(2);
    timeline->play("out");
    step();
    EXPECT_TRUE(coin->visible());
    step(5 * frame);
    EXPECT_FALSE(coin->visible());
    EXPECT_EQ(coin->position(), (Vec2{100, 200}));
    timeline->play("missing");
    EXPECT_TRUE(timeline->ended());
}

TEST_F(Timelines, ShowTheirFirstFrameWithoutADelay) {
    // A timeline that starts after this frame's actions still shows its first frame in the same picture.
    coin->setPosition(7, 7);
    scene->once(0, "timer", [&](float) { timeline->play("in"); });
    step();
    EXPECT_EQ(coin->position(), Vec2());
    // The picture already shows the first frame, but its event is reported with the next step.
    EXPECT_EQ(heard, "");
    step(frame);
    EXPECT_NEAR(coin->position().x, 10, 0.01);
    EXPECT_EQ(heard, "start ");
}

TEST_F(Timelines, ReportEachEventOncePerPass) {
    timeline->play("in", true);
    step();
    step(1); // longer than the whole timeline
    step();
    step(4 * frame);
    // The long step ends the first pass and drops the rest of its time. One second would otherwise
    // hold six passes. The second pass starts with the step after it and gets as far as frame 4.
    EXPECT_EQ(heard, "start a b end in! start a ");
    heard.clear();
    timeline->play("still");
    step();
    EXPECT_EQ(heard, "b ");
    EXPECT_TRUE(timeline->ended());
}

TEST_F(Timelines, CanRemoveTheirNodeAtTheEnd) {
    // This callback replaces the one from newTimeline, so no "in! " is recorded. It removes the
    // node on which its own timeline runs and then still reads the node's name, so both must stay
    // alive until it returns.
    timeline->onEnd("in", [this, tree = root.get()] {
        tree->removeFromParent();
        heard += tree->name();
    });
    timeline->play("in");
    // Without the fixture's references, the scene is what keeps the node alive, and the node its
    // timeline.
    root = nullptr;
    timeline = nullptr;
    step();
    heard.clear();
    step(1);
    EXPECT_EQ(heard, "a b end root");
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(Timelines, CanStartTheNextAnimationAtTheEnd) {
    timeline->onEnd("in", [this] { timeline->play("out"); });
    timeline->play("in");
    step();
    step(1);
    step();
    // The time left over from the first animation isn't passed on to the second, which would
    // otherwise have ended in the same step.
    EXPECT_FALSE(timeline->ended());
    step(1);
    EXPECT_EQ(heard, "start a b end out! ");
    EXPECT_TRUE(timeline->ended());
}

TEST_F(Timelines, TheNewestOverridesTheOthers) {
    const auto second = newTimeline();
    root->run(second);
    timeline->play("in");
    second->play("out");
    step();
    step(5 * frame);
    // Both timelines move the coin. The older one, at frame 5, would put it at y = 0, and the
    // newer one, at frame 25, at y = 150.
    EXPECT_NEAR(coin->position().y, 150, 0.01);
    EXPECT_EQ(root->runningActions(), 2);
    EXPECT_EQ(root->action(root->tag()), second);
}

TEST_F(Timelines, UseKeysThatAreChangedWhileTheyPlay) {
    timeline->play("in");
    step();
    for (const auto& track : timeline->tracks()) {
        // The second key belongs to frame 10, the last one of the animation, so the coin must end
        // at the new value.
        if (track->node() == coin && track->kind == ETrackKind::POSITION)
            track->keys[1].value = {300, 0};
    }
    step(1);
    EXPECT_EQ(coin->position(), (Vec2{300, 0}));

    // Each timeline has its own copy of the tracks and doesn't keep removed nodes alive.
    const auto fresh = newTimeline();
    // A track knows just the path of its node until the timeline runs on a root. The node is
    // looked up then.
    EXPECT_EQ(fresh->tracks().front()->node(), nullptr);
    EXPECT_EQ(fresh->tracks().front()->nodeName(), "panel/coin");
    root->run(fresh);
    EXPECT_EQ(fresh->tracks().front()->node(), coin);
    root->removeAllChildren();
    EXPECT_EQ(fresh->tracks().front()->node(), nullptr);
    // Playing must also work when the nodes of the tracks are gone.
    fresh->play("in");
    step();
}

TEST_F(Timelines, CanRunOnOtherNodes) {
    // The track for the scene file's root applies to the node on which the timeline runs. Events are reported even if
    // the node that they name is missing.
    const auto other = Node::create();
    const auto child = Node::create();
    child->setName("box");
    other->addChild(child);
    scene->addChild(other);
    const auto fresh = newTimeline();
    other->run(fresh);
    fresh->play("in");
    step();
    step(1);
    EXPECT_EQ(other->rotation(), 90);
    EXPECT_EQ(heard, "start? a? b? end? in! ");
}

TEST_F(Timelines, FinishedOnesAreRemovedFromTheirNode) {
    const RefPtr<Timeline> kept = timeline;
    int alive = 0;
    for (int i = 0; i < 5; ++i) {
        const auto next = newTimeline();
        root->run(next);
        // The timelines would otherwise share the tag of their node and couldn't be told apart
        // below.
        next->setTag(i);
        next->play("still");
        step();
    }
    for (int i = 0; i < 5; ++i)
        alive += root->action(i) != nullptr;
    // The newest timeline can still be played, and so can any that is still referenced elsewhere.
    EXPECT_EQ(alive, 1);
    // The fixture still refers to this one, so it stays attached although newer ones have replaced
    // it.
    EXPECT_EQ(kept->node(), root);
}
