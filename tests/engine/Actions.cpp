/*
 * Checks when actions, timers and scheduled tasks run, and what they have done by then. The
 * fixture shows a scene with one node, and the tests start actions on them and let time pass. step
 * runs a single frame, however long, while advance spreads the time over many short ones, 30 for
 * half a second. This difference matters: one long frame shows whether time is lost or calls are
 * bundled.
 */
#include "engine/actions/Actions.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/Scene.h"
#include "engine/drawing/FillSprite.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/LoadingBar.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

class Actions : public ::testing::Test {
protected:
    Actions() {
        startTest();
        showScene(scene);
        scene->addChild(node);
        step();
    }

    RefPtr<Scene> scene = Scene::create();
    RefPtr<Node> node = Node::create();
};

} // namespace

TEST_F(Actions, EndExactlyBeforeTheNextOneBegins) {
    float between = -1;
    node->run(sequence(moveBy(0.25f, {10, 0}), call([&] { between = node->position().x; }), moveBy(0.25f, {10, 0}),
                       together(moveTo(0, {50, 50}), rotateTo(0.5f, 1422))));
    EXPECT_EQ(node->position().x, 0);
    advance(0.25);
    EXPECT_EQ(between, 10);
    // At 0.5 seconds the second move ends, and the move without a duration follows in the same
    // frame. The node is therefore already at 50, not at 20.
    advance(0.25);
    EXPECT_EQ(node->position(), (Vec2{50, 50}));
    advance(0.5);
    // The angle isn't reduced to a single turn: 1422 is three turns and 342 degrees.
    EXPECT_EQ(node->rotation(), 1422);
    EXPECT_EQ(node->runningActions(), 0);
}

TEST_F(Actions, StartInTheNextFrameEvenWithoutADelay) {
    int calls = 0;
    node->run(sequence(delay(0), call([&] {
                           ++calls;
                           // Adds an action while the frame loop is going through all actions.
                           scene->run(call([&] { ++calls; }));
                       })));
    // run only registers the action. Even one without a duration waits for the next frame.
    EXPECT_EQ(calls, 0);
    step();
    EXPECT_EQ(calls, 1);
    step();
    EXPECT_EQ(calls, 2);
}

TEST_F(Actions, FollowTheirEasingCurves) {
    const struct {
        const char* name;
        ActionPtr (*ease)(const ActionPtr&);
        // The part of the way that is done after half the time. easeIn with 3 gives 0.5³ = 0.125,
        // expOut gives 1 - 2⁻⁵ = 0.96875, and two nested easeIn with 2 give (0.5²)² = 0.0625.
        // backOut goes beyond its goal for a while, hence more than 1.
        float middle;
    } cases[] = {
        {"in", [](const ActionPtr& a) { return easeIn(a, 3); }, 0.125f},
        {"out", [](const ActionPtr& a) { return easeOut(a, 3); }, 0.875f},
        {"in out", [](const ActionPtr& a) { return easeInOut(a, 2); }, 0.5f},
        {"sine", [](const ActionPtr& a) { return sineOut(a); }, 0.7071f},
        {"quad", [](const ActionPtr& a) { return quadOut(a); }, 0.75f},
        {"exp", [](const ActionPtr& a) { return expOut(a); }, 0.96875f},
        {"elastic", [](const ActionPtr& a) { return elasticOut(a, 0.5f); }, 0.96875f},
        {"back", [](const ActionPtr& a) { return backOut(a); }, 1.0877f},
        {"twice", [](const ActionPtr& a) { return easeIn(easeIn(a, 2), 2); }, 0.0625f},
        {"a sequence", [](const ActionPtr& a) { return easeIn(sequence(a, delay(0)), 2); }, 0.25f},
    };
    for (const auto& [name, ease, middle] : cases) {
        node->setPosition(0, 0);
        node->run(ease(moveTo(1, {100, 0})));
        advance(0.5);
        EXPECT_NEAR(node->position().x, middle * 100, 0.05) << name;
        advance(0.5);
        // The end must be exact, with no tolerance, also for curves that overshoot.
        EXPECT_EQ(node->position().x, 100) << name;
        EXPECT_EQ(node->runningActions(), 0) << name;
    }
}

TEST_F(Actions, RepeatWithoutLosingTime) {
    int rounds = 0;
    node->run(repeat(sequence(delay(0.1f), call([&] { ++rounds; })), 3));
    // One frame of ten seconds must contain all three rounds, not just one.
    step(10);
    EXPECT_EQ(rounds, 3);

    const auto endless = forever(sequence(delay(0.1f), call([&] { ++rounds; })));
    node->run(endless);
    step(1.05);
    // 1.05 seconds contain ten rounds of 0.1, which are added to the first three.
    EXPECT_EQ(rounds, 13);
    node->stop(endless);
    // An endless action without a duration runs once per frame.
    node->run(forever(call([&] { ++rounds; })));
    advance(0.5);
    // Half a second has 30 frames, so 13 becomes 43.
    EXPECT_EQ(rounds, 43);
}

TEST_F(Actions, CanRemoveTheirNodeAndRestart) {
    int after = 0;
    ActionPtr again;
    // The first two rounds stop and restart the sequence from inside its own call. The last step
    // must not run in these rounds, so 100 is added only once, after the third: 3 + 100 = 103.
    again = sequence(delay(0.1f), call([&] {
                         if (++after < 3) {
                             node->stopAll();
                             node->run(again);
                         }
                     }),
                     call([&] { after += 100; }));
    node->run(again);
    advance(1);
    EXPECT_EQ(after, 103);

    // A plain pointer, so that it doesn't keep the child alive. After the block only the parent
    // holds the child, and removeSelf destroys it in the middle of its own sequence. The call
    // after it must not run, so after stays 103.
    Node* shortLived = nullptr;
    {
        const auto child = Node::create();
        shortLived = child;
        node->addChild(child);
        child->run(sequence(removeSelf(), call([&] { after = 0; })));
    }
    EXPECT_EQ(node->children().front(), shortLived);
    step();
    EXPECT_TRUE(node->children().empty());
    EXPECT_EQ(after, 103);
}

TEST_F(Actions, RunOnOnlyOneNodeAndAreFoundByTheirTag) {
    const auto first = delay(1);
    const auto second = delay(1);
    first->setTag(5);
    second->setTag(5);
    node->run(first);
    node->run(second);
    // first already runs on node, so scene must not take it over.
    scene->run(first);
    EXPECT_EQ(scene->runningActions(), 0);
    // If two actions share a tag, the one added last is found, and stopByTag stops only that one.
    EXPECT_EQ(node->action(5), second);
    node->stopByTag(5);
    EXPECT_EQ(node->action(5), first);
    EXPECT_EQ(node->action(6), nullptr);

    int calls = 0;
    // execute runs an action directly, without waiting for a frame. A delay has nothing to do
    // then.
    call([&] { ++calls; })->clone()->execute(node);
    delay(1)->execute(node);
    EXPECT_EQ(calls, 1);
}

TEST_F(Actions, FillProgressBars) {
    const auto bar = LoadingBar::create();
    const auto ring = FillSprite::create(nullptr);
    node->addChild(bar);
    node->addChild(ring);
    bar->setPercent(50);
    // progressTo starts at the current 50 and is at 75 after half the time. progress has its own
    // start, so the ring goes from 100 down to 50.
    bar->run(progressTo(1, 100));
    ring->run(progress(1, 100, 0));
    // A plain node has no progress. This only checks that the action can run on it anyway.
    node->run(progressTo(1, 100));
    advance(0.5);
    EXPECT_NEAR(bar->percent(), 75, 0.1);
    EXPECT_NEAR(ring->percent(), 50, 0.1);
}

TEST_F(Actions, TimersCallAtMostOnceAFrame) {
    std::vector<float> passed;
    node->every(0.1f, "timer", [&](float seconds) { passed.push_back(seconds); });
    step(0.35);
    // The frame covers three intervals, but the timer is called once and gets the whole 0.35
    // seconds. The rest isn't kept, so another 0.05 seconds don't cause a call.
    EXPECT_EQ(passed, std::vector<float>{0.35f});
    step(0.05);
    EXPECT_EQ(passed.size(), 1u);

    // A timer may replace itself. The new one starts in the next frame.
    node->every(0.1f, "timer", [&](float) { node->once(0, "timer", [&](float) { passed.clear(); }); });
    step(0.1);
    EXPECT_EQ(passed.size(), 1u);
    step();
    EXPECT_TRUE(passed.empty());
}

TEST_F(Actions, SchedulerRunsTasksByPriority) {
    std::string order;
    int one = 0;
    int two = 0;
    int three = 0;
    scheduler().add(&one, [&](float) { order += "c"; }, 5);
    scheduler().add(&two, [&](float) { order += "a"; }, -1);
    // The last argument adds the task paused, so "x" must never appear.
    scheduler().add(&three, [&](float) { order += "x"; }, 0, true);
    node->every(0, "node", [&](float) {
        order += "b";
        scheduler().remove(&one);
    });
    step();
    step();
    // The node's timer runs between the priorities -1 and 5. In the first frame it removes the
    // task of one before its turn, so "c" is missing even there.
    EXPECT_EQ(order, "abab");
    scheduler().remove(&two);
}
