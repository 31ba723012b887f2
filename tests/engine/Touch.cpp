/*
 * Checks which layers and listeners receive simulated touches and keys, and in which order.
 * Several recording layers append to one string of the fixture, so a single comparison covers the
 * order of calls across layers. Input is delivered at once, without a step. What a layer answers
 * when a touch begins decides whether it gets the rest of that touch, and its swallow setting
 * whether layers below it get the touch too.
 */
#include "engine/input/Touch.h"
#include "engine/actions/Actions.h"
#include "engine/app/Scene.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/input/TouchListener.h"
#include "engine/nodes/Layer.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

// Layer that records each touch, as its own letter and the phase: b(egan), m(oved), e(nded) or c(ancelled).
class Ear : public Layer {
public:
    // The string belongs to the caller and is kept by reference, so it must outlive the layer.
    Ear(char name, std::string& heard, bool claiming = true) : letter(name), record(heard), claims(claiming) {
        setTouchMode(ETouchMode::SINGLE);
    }
    bool onTouchBegan(Touch*, TouchEvent*) override {
        hear("b");
        return claims;
    }
    void onTouchMoved(Touch*, TouchEvent*) override { hear("m"); }
    void onTouchEnded(Touch*, TouchEvent*) override { hear("e"); }
    void onTouchCancelled(Touch*, TouchEvent*) override { hear("c"); }
    // Capital letters mark the calls for several fingers, so that a mix-up of the two touch modes
    // shows in the record.
    void onTouchesBegan(const std::vector<Touch*>&, TouchEvent*) override { hear("B"); }
    void onTouchesEnded(const std::vector<Touch*>& all, TouchEvent*) override {
        // Reads the first finger without a check, so the list must not be empty.
        hear("E" + std::to_string(all[0]->id()));
    }
    void onKeyReleased(int key, KeyEvent* event) override {
        hear(std::to_string(key));
        // A layer that claims touches also stops keys. Others let the key go on to the layer
        // below.
        if (claims)
            event->stop();
    }

    std::function<void()> onHear;

private:
    void hear(const std::string& what) {
        // The entry is written before the callback runs, because the callback may remove this
        // layer. Nothing here uses the layer after that call.
        record += letter + what + " ";
        if (onHear)
            onHear();
    }

    char letter;
    std::string& record;
    bool claims;
};

class Touches : public ::testing::Test {
protected:
    Touches() {
        startTest();
        showScene(scene);
        step();
    }

    // Among layers with the same z, the one added last is on top and hears a touch first.
    RefPtr<Ear> add(char letter, int z = 0, bool claims = true) {
        auto ear = make<Ear>(letter, heard, claims);
        scene->addChild(ear, z);
        return ear;
    }
    // Simulates a whole touch and returns what was recorded.
    std::string touch() {
        // Starts with an empty record, so the result holds this touch alone.
        heard.clear();
        press(0, {5, 5});
        move(0, {6, 5});
        lift(0, {6, 5});
        return heard;
    }

    std::string heard;
    RefPtr<Scene> scene = Scene::create();
};

} // namespace

TEST_F(Touches, GoToTheTopmostNodeThatClaimsThem) {
    const auto low = add('l');
    const auto high = add('h', 1);
    const auto middle = add('m');
    EXPECT_EQ(touch(), "hb hm he ");

    // The top layer still claims the touch but lets it through. The middle one swallows it, so the
    // low one hears nothing.
    high->setSwallow(false);
    EXPECT_EQ(touch(), "hb mb hm mm he me ");

    middle->setVisible(false);
    // Hidden layers get no touches, but fully transparent ones do.
    low->setOpacity(0);
    EXPECT_EQ(touch(), "hb lb hm lm he le ");

    // Children with a negative z are behind their parent.
    middle->setVisible(true);
    low->setZ(2);
    low->setSwallow(false);
    const auto behind = make<Ear>('i', heard);
    low->addChild(behind, -1);
    // The low layer is now in front, and its child comes next, still before the layer with z = 1.
    // The child swallows the touch.
    EXPECT_EQ(touch(), "lb ib lm im le ie ");
}

TEST_F(Touches, NodesThatDoNotClaimATouchGetNoMoreEvents) {
    add('l');
    add('h', 0, false);
    EXPECT_EQ(touch(), "hb lb lm le ");
}

TEST_F(Touches, EndWhenTheirListenerIsRemoved) {
    const auto low = add('l');
    auto high = add('h');
    // The listener is removed during its own call, and so is the last reference to it.
    high->onHear = [&high] {
        high->removeFromParent();
        high = nullptr;
    };
    // The touch had already been claimed, so its remaining phases don't go to the layer below.
    EXPECT_EQ(touch(), "hb ");
    EXPECT_EQ(touch(), "lb lm le ");

    press(0, {5, 5});
    heard.clear();
    // Cancelling tells the layer once, and lifting the finger afterwards reports nothing more.
    // Removing the listeners, as below, is silent.
    TouchDispatcher::instance().cancelAll();
    lift(0, {5, 5});
    EXPECT_EQ(heard, "lc ");

    press(0, {5, 5});
    heard.clear();
    scene->removeListeners();
    lift(0, {5, 5});
    EXPECT_EQ(heard, "");
    EXPECT_EQ(touch(), "");
}

TEST_F(Touches, MultiTouchLayersReceiveAllFingers) {
    const auto ear = add('a');
    ear->setTouchMode(ETouchMode::MULTI);
    press(1, {5, 5});
    press(2, {50, 5});
    lift(1, {5, 5});
    EXPECT_EQ(heard, "aB aB aE1 ");
}

TEST_F(Touches, TheSecondHalfOfADoubleTapIsCancelledIfTheFirstHasOpenedSomething) {
    const auto ear = add('a');
    // Leaves out the move of the fixture's function of the same name, so the record has two
    // entries: the start and how the touch ended.
    const auto touch = [this](Vec2 from, Vec2 to) {
        heard.clear();
        press(0, from);
        lift(0, to);
        return heard;
    };
    // The first tap is at (500, 300), and the wait is the time after it. The second is cancelled
    // if it comes within 0.3 seconds and stays within 5 units. A longer pause, another place or a
    // swipe makes it count.
    const struct {
        const char* title;
        double wait;
        Vec2 from, to;
        const char* heard;
    } cases[] = {
        {"a double tap", 0.3, {505, 300}, {505, 300}, "ab ac "},
        {"a tap after a pause", 0.5, {505, 300}, {505, 300}, "ab ae "},
        {"a tap at another place", 0.1, {600, 300}, {600, 300}, "ab ae "},
        {"a swipe", 0.1, {505, 300}, {600, 300}, "ab ae "},
    };
    for (const auto& one : cases) {
        ear->onHear = [] { TouchDispatcher::instance().ignoreDoubleTap(); };
        touch({500, 300}, {500, 300});
        ear->onHear = nullptr;
        moveClocks(one.wait);
        EXPECT_EQ(touch(one.from, one.to), one.heard) << one.title;
        // Lets enough time pass that the first tap of the next case isn't taken for the second
        // half of this one.
        moveClocks(1);
    }

    ear->onHear = [] { TouchDispatcher::instance().ignoreDoubleTap(); };
    touch({500, 300}, {500, 300});
    ear->onHear = nullptr;
    touch({600, 300}, {600, 300});
    step();
    EXPECT_EQ(touch({500, 300}, {500, 300}), "ab ae ") << "another tap in between, in the same frame";

    // This call comes from outside of any touch, so there is no first tap with which the next one
    // could form a pair.
    TouchDispatcher::instance().ignoreDoubleTap();
    EXPECT_EQ(touch({500, 300}, {500, 300}), "ab ae ") << "something has opened without a tap";

    // The thumb is already down before the first tap. Lifting it must not count as a tap in
    // between, unlike the tap at another place above.
    press(1, {900, 500});
    ear->onHear = [] { TouchDispatcher::instance().ignoreDoubleTap(); };
    touch({500, 300}, {500, 300});
    ear->onHear = nullptr;
    lift(1, {900, 500});
    EXPECT_EQ(touch({500, 300}, {500, 300}), "ab ac ") << "a resting thumb has left the screen in between";
}

TEST_F(Touches, StoreTheirStartAndPreviousPosition) {
    const auto node = Node::create();
    scene->addChild(node);
    const auto listener = TouchListener::create();
    listener->onBegan = [&](Touch*, TouchEvent*) {
        // A callback may replace itself while it runs.
        listener->onBegan = nullptr;
        return true;
    };
    std::vector<Vec2> places;
    listener->onMoved = [&](Touch* touch, TouchEvent*) {
        places = {touch->startLocation(), touch->previousLocation(), touch->location()};
    };
    node->addTouchListener(listener);
    press(0, {1, 0});
    move(0, {2, 0});
    move(0, {3, 0});
    // The values are those of the last move: where the touch started, where it was before this
    // move and where it is now.
    EXPECT_EQ(places, (std::vector<Vec2>{{1, 0}, {2, 0}, {3, 0}}));
}

TEST_F(Touches, KeysGoFromTopToBottomUntilALayerStopsThem) {
    add('l')->setKeysEnabled(true);
    add('m')->setKeysEnabled(true);
    add('n');
    add('h', 0, false)->setKeysEnabled(true);
    key(backKey);
    // The order from the top is h, n, m, l. The layer n has keys switched off, h lets the key
    // pass, and m stops it before l.
    EXPECT_EQ(heard, "h6 m6 ");
}
