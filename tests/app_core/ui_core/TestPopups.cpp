/*
 * Checks the life of popups: opening, sliding in, taps, closing, and what listeners, sounds and
 * the scene below notice of it. The fixture collects events as lines of text in `told`, and the
 * tests compare these lines, including their order. Closing takes time, so the rig has to be
 * advanced before a popup counts as gone. Several tests rely on exact moments, so their waiting
 * times can't be changed freely.
 */
#include "tests/app_core/ui_core/PopupTest.h"

#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/IAdsHelper.h"
#include "app_core/ui_core/IPopupManagerEventListener.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"

namespace {

// Records the events of the popup manager.
class Listener : public IPopupManagerEventListener {
public:
    // Registration lasts exactly as long as the object. The vector is held by reference and must
    // outlive it.
    explicit Listener(std::vector<std::string>& lines) : told(lines) {
        PopupManager::getInstance()->registerListener(this);
    }
    ~Listener() override { PopupManager::getInstance()->unregisterListener(this); }
    void onPopupOpen(Popup* popup) override { told.push_back("open " + std::to_string(popup->popupId)); }
    void onPopupClose(Popup* popup) override { told.push_back("close " + std::to_string(popup->popupId)); }

private:
    std::vector<std::string>& told;
};

class PopupTest : public testing::Test {
protected:
    PopupTest() {
        // The id on top is read when the signal arrives, so each line also shows whether the stack
        // was already updated.
        screens = SignalManager::analytics_logCurrentScreenAndClassChange.connect(
            [this] { told.push_back("screen " + std::to_string(PopupManager::getInstance()->getTopPopupID())); });
    }
    // Empties the record, so each comparison covers what happened since the previous call.
    std::vector<std::string> takeTold() { return std::exchange(told, {}); }
    static int played(const std::string& path) {
        const auto& sounds = engine::testing::sounds();
        return static_cast<int>(
            std::count_if(sounds.begin(), sounds.end(), [&path](const auto& sound) { return sound.path == path; }));
    }

    ScreenRig rig;
    // `told` must be declared before `listener`, which refers to it. Members are destroyed in
    // reverse order, so both sources of lines are gone before the vector.
    std::vector<std::string> told;
    Listener listener{told};
    ScopedConnection screens;
};

using Lines = std::vector<std::string>;

TEST_F(PopupTest, PopupsOpenAndCloseInAnyOrder) {
    const auto lower = PopupManager::open(TestPopup::create(), 7);
    const auto upper = PopupManager::open(TestPopup::create(), -1);
    // Opening a popup with the id -1 isn't reported as a change of screen.
    EXPECT_EQ(takeTold(), (Lines{"open 7", "screen 7", "open -1"}));
    PopupManager::getInstance()->addPopup(upper);
    EXPECT_EQ(rig.popups(), 2) << "a popup must open only once";
    rig.advance(0.5);
    EXPECT_EQ(played("sounds/tap2.mp3"), 1) << "popups that open together must play only one sound";

    // The lower popup is removed from the middle of the stack, one frame after close().
    lower->close(false);
    EXPECT_EQ(rig.popups(), 2);
    engine::testing::step();
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_FALSE(lower->isRunning());
    // The popup with -1 is now on top, so the change of screen is reported with that id.
    EXPECT_EQ(takeTold(), (Lines{"close 7", "screen -1"}));
    // close(false) is silent, unlike the back key below, which adds one "tap.mp3".
    EXPECT_EQ(played("sounds/tap.mp3"), 0);

    // A tap next to the popup does nothing, and doesn't reach anything below.
    engine::testing::press(0, {20, 20});
    engine::testing::step();
    engine::testing::lift(0, {20, 20});
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1);

    rig.back();
    // The popup is marked at once but stays open until its closing animation has ended.
    EXPECT_TRUE(upper->markedToClose());
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(takeTold(), Lines{"close -1"});
    EXPECT_EQ(played("sounds/tap.mp3"), 1);
}

TEST_F(PopupTest, ASecondTapOnCloseDoesNothing) {
    const auto popup = PopupManager::open(TestPopup::create(), 7);
    rig.advance(0.5);
    EXPECT_TRUE(popup->slidIn);
    rig.tap("go");
    EXPECT_EQ(popup->clicks, 1);
    rig.tap("close_button");
    rig.tap("close_button");
    rig.tap("go");
    EXPECT_EQ(popup->clicks, 1) << "taps must be ignored while the popup closes";
    rig.advance(0.5);
    EXPECT_EQ(takeTold(), (Lines{"open 7", "screen 7", "close 7", "screen -1"}));
    EXPECT_EQ(played("sounds/tap.mp3"), 1);
    // The test holds the one remaining reference, so neither the manager nor the scene kept the
    // popup.
    EXPECT_EQ(popup->referenceCount(), 1);
}

TEST_F(PopupTest, QuickTapsCloseSeveralPopupsButPressNothingBelow) {
    const auto below = engine::Widget::create();
    below->setSize(rig.size());
    int clicks = 0;
    below->onClick([&](engine::Widget*) { ++clicks; });
    rig.add(below);
    PopupManager::open(TestPopup::create(), 7);
    PopupManager::open(TestPopup::create(), 8);
    rig.advance(0.5);
    const engine::Node* button = rig.node("close_button");
    // The place is computed once, as the buttons disappear with their popups. Both popups have the
    // same layout, so it fits the second one too.
    const engine::Vec2 place = button->toWorld({button->size().width / 2, button->size().height / 2});
    const auto tapSoon = [&] {
        engine::testing::press(0, place);
        engine::testing::lift(0, place);
        rig.advance(0.35);
    };
    tapSoon();
    EXPECT_EQ(rig.popups(), 1);
    tapSoon();
    EXPECT_EQ(rig.popups(), 0);
    // No popup is open any more, but this tap comes so soon after the closing that it was probably
    // meant for a popup. It must not reach the widget below; the next one, 0.35 s later, does.
    tapSoon();
    EXPECT_EQ(clicks, 0);
    tapSoon();
    EXPECT_EQ(clicks, 1);
}

// An event ends, and the next one has another price.
TEST_F(PopupTest, ATapThatWasMeantForAnOutdatedPopupDoesNotPressTheNextOne) {
    int64_t event = 1;
    engine::RefPtr<TestPopup> next;
    PopupManager::open(TestPopup::create(), 7)
        ->closeWhenOutdated([&event] { return event; }, [&next] { next = PopupManager::open(TestPopup::create(), 8); });
    rig.advance(0.5);
    event = 2;
    // Small steps end the loop just after the new popup has opened, so the 0.3 s below are
    // measured from its opening.
    while (!next)
        rig.advance(0.02);
    rig.advance(0.3);
    rig.tap("go");
    EXPECT_EQ(next->clicks, 0);
    rig.advance(0.1);
    rig.tap("go");
    EXPECT_EQ(next->clicks, 1);
}

TEST_F(PopupTest, IsRemovedInTheFrameAfterClose) {
    const auto popup = PopupManager::open(TestPopup::create(), 7);
    // Taps and posted tasks are processed before the updates of the same frame.
    engine::onMainThread([popup] { popup->close(false); });
    // The task closes the popup within this step. The update of the same frame must leave it open,
    // and the next one removes it.
    engine::testing::step();
    EXPECT_EQ(rig.popups(), 1);
    engine::testing::step();
    EXPECT_EQ(rig.popups(), 0);
}

TEST_F(PopupTest, SlidesInFromTheLeftIfItHasNoAnimations) {
    const auto popup = TestPopup::create();
    popup->specs = {};
    // The popup is initialised again so that the emptied `specs` take effect.
    ASSERT_TRUE(popup->init());
    PopupManager::open(popup, -1);
    const float shown = rig.size().width / 2;
    // It starts more than 600 units to the left of its final place.
    EXPECT_LT(popup->getBgNode()->position().x, shown - 600);
    rig.advance(0.6);
    EXPECT_FLOAT_EQ(popup->getBgNode()->position().x, shown);
    EXPECT_TRUE(popup->slidIn);
    popup->slideOut();
    rig.advance(0.25);
    // Sliding out takes between 0.25 and 0.4 s, and the popup stays open until then.
    EXPECT_EQ(rig.popups(), 1);
    rig.advance(0.15);
    EXPECT_EQ(rig.popups(), 0);
}

TEST_F(PopupTest, OpensAndClosesEvenIfItsAnimationIsStopped) {
    for (const bool animated : {true, false}) {
        const auto popup = TestPopup::create();
        if (!animated)
            popup->specs = {};
        ASSERT_TRUE(popup->init());
        int slidIn = 0;
        popup->slidInCallback = [&slidIn] { ++slidIn; };
        PopupManager::open(popup, -1);
        rig.advance(0.1);
        // The animation is interrupted midway. Its end must still be reported, and exactly once,
        // although it is never reached by itself.
        popup->stopInOutAnims();
        rig.advance(0.6);
        EXPECT_EQ(slidIn, 1);
        EXPECT_FLOAT_EQ(popup->getBgNode()->scaleX(), 1) << "the popup must reach its full size";

        popup->slideOut();
        rig.advance(0.05);
        popup->stopInOutAnims();
        rig.advance(0.5);
        EXPECT_EQ(rig.popups(), 0) << "a popup that never closes would block the game";
    }
}

TEST_F(PopupTest, IsNotKeptAliveByItsOwnCallbacks) {
    auto popup = TestPopup::create();
    PopupManager::open(popup, -1);
    // Both callbacks hold a reference to the popup that owns them. Unless these cycles are broken
    // when the popup goes, the count below stays above 1.
    popup->addTouchEventListener([popup](engine::Widget*, engine::ETouchPhase) {});
    popup->slideOutCompleteCallback = [popup] {};
    rig.advance(0.5);
    rig.changeScene();
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(popup->referenceCount(), 1);
    EXPECT_EQ(takeTold(), Lines{"open -1"}) << "a scene change must not notify listeners";
}

TEST(WideScreen, PopupIsCentred) {
    // This test has a rig of its own because the fixture's rig is created with the default screen.
    ScreenRig rig({.screen = {1266, 585}});
    const auto popup = PopupManager::open(TestPopup::create(), -1);
    rig.advance(0.5);
    EXPECT_GT(rig.size().width, 1300);
    // The popup must follow the actual width of the screen and not a fixed design width.
    EXPECT_FLOAT_EQ(popup->getBgNode()->position().x, rig.size().width / 2);
}

TEST_F(PopupTest, AnIncompleteSceneFileCreatesNoPopup) {
    // The first file lacks "bg", the second has it but lacks "close_button".
    for (const char* root : {"\"children\": []", "\"children\": [ { \"name\": \"bg\" } ]"})
        EXPECT_FALSE(TestPopup::create(ScreenRig::file("broken.csb", std::string("{ \"root\": { ") + root + " } }")));
    EXPECT_FALSE(TestPopup::create("missing.csb"));
    rig.mayMiss("bg");
    rig.mayMiss("close_button");
}

TEST_F(PopupTest, ARemovedListenerIsNotNotified) {
    // Destroys another listener in the middle of a notification, which changes the manager's list
    // while it is being worked through.
    struct Remover : IPopupManagerEventListener {
        std::unique_ptr<Listener> other;
        void onPopupOpen(Popup*) override { other.reset(); }
        void onPopupClose(Popup*) override {}
    } remover;
    PopupManager::getInstance()->registerListener(&remover);
    // The second registration must not outlast the single unregisterListener() at the end, since
    // `remover` is a local variable.
    PopupManager::getInstance()->registerListener(&remover);
    Lines others;
    remover.other = std::make_unique<Listener>(others);
    PopupManager::open(TestPopup::create(), 3);
    EXPECT_EQ(others, Lines{});
    PopupManager::getInstance()->unregisterListener(&remover);
}

TEST(PopupIDConverter, ReturnsTheNameOfAPopupId) {
    struct Converter : PopupIDConverter {
        // An empty string means that the game doesn't know the id either, and the converter then
        // returns "ENUM_NONDEFINED".
        std::string gameSpecificConvertToString(PopupID id) override { return id == 10004 ? "SIT_N_GO_EVENT" : ""; }
    } converter;
    const std::pair<PopupID, const char*> names[] = {
        {-2, "ENUM_NONDEFINED"},  {-1, "UNKNOWN"},           {0, "ENUM_NONDEFINED"},
        {7, "DAILY_BONUS_POPUP"}, {25, "ENUM_NONDEFINED"},   {55, "PURCHASE_BLOCKED_PLAY_AGE_SIGNAL"},
        {56, "ENUM_NONDEFINED"},  {10004, "SIT_N_GO_EVENT"}, {10005, "ENUM_NONDEFINED"}};
    for (const auto& [id, name] : names)
        EXPECT_EQ(converter.convertToString(id), name) << id;
}

TEST_F(PopupTest, AutomaticPopupsOpenOneByOne) {
    PopupManager& popups = *PopupManager::getInstance();
    // Queues a popup that records its name just before it opens. The name is captured by value
    // because the function runs after openLater() has returned. Returning true tells the manager
    // that a popup was opened.
    const auto openLater = [&](const std::string& name) {
        popups.whenNoneIsOpen([this, name] {
            told.push_back(name);
            PopupManager::open(TestPopup::create(), -1);
            return true;
        });
    };
    int looks = 0;
    const auto byHand = PopupManager::open(TestPopup::create(), -1);
    // Drops the line about the popup that was opened by hand.
    takeTold();
    popups.whenNoneIsOpen([&looks] {
        ++looks;
        return looks == 3; // false: it's asked twice, and opens nothing
    });
    openLater("first");
    openLater("second");
    rig.advance(3);
    EXPECT_EQ(looks, 0) << "automatic popups must wait until no other is open";
    EXPECT_EQ(takeTold(), Lines{});

    byHand->close(false);
    rig.advance(2.5);
    // One popup is opened and the queue stops again, so "second" has to wait for the next closing.
    EXPECT_EQ(takeTold(), (Lines{"close -1", "first", "open -1"}));
    // The first request returned false, so the queue went on to "first" without waiting.
    EXPECT_EQ(looks, 1);
    popups.getTopPopup()->close(false);
    rig.advance(2.5);
    EXPECT_EQ(takeTold(), (Lines{"close -1", "second", "open -1"}));

    openLater("third");
    rig.changeScene();
    rig.advance(3);
    EXPECT_EQ(takeTold(), Lines{}) << "waiting popups must be dropped when the scene changes";
    EXPECT_EQ(looks, 2);
}

TEST_F(PopupTest, OnlyDecorationsPauseBelowAPopup) {
    const auto addMover = [](engine::Node* parent) {
        const auto node = engine::Node::create();
        parent->addChild(node);
        // One unit per second for 1000 seconds: the movement can't end during the test, so a node
        // that stands still has been paused.
        node->run(engine::moveBy(1000, {1000, 0}));
        return node;
    };
    engine::Node* scene = BaseSceneManager::getInst()->getScene();
    const auto counter = addMover(scene);
    const auto wheel = addMover(scene);
    Decoration::mark(wheel);
    const auto popup = PopupManager::open(TestPopup::create(), 7);
    const auto glitter = addMover(popup);
    Decoration::mark(glitter);

    // Lets half a second pass and returns the names of the nodes that moved in it.
    const auto moved = [&] {
        std::string names;
        const std::pair<const char*, engine::Node*> all[] = {
            {"counter", counter}, {"wheel", wheel}, {"glitter", glitter}};
        std::vector<float> before;
        for (const auto& [name, node] : all)
            before.push_back(node->position().x);
        rig.advance(0.5);
        for (size_t i = 0; i < before.size(); ++i)
            if (all[i].second->position().x != before[i])
                names += all[i].first + std::string(" ");
        return names;
    };
    // The wheel is a decoration below the popup and pauses. The counter isn't marked and goes on,
    // and the glitter belongs to the popup on top.
    EXPECT_EQ(moved(), "counter glitter ");
    const auto upper = PopupManager::open(TestPopup::create(), 8);
    // With a second popup above it, the glitter is now below one and pauses too.
    EXPECT_EQ(moved(), "counter ");
    upper->close(false);
    rig.advance(0.5);
    EXPECT_EQ(moved(), "counter glitter ");
    popup->close(false);
    rig.advance(0.5);
    // The glitter left the scene together with its popup, and the wheel runs again.
    EXPECT_EQ(moved(), "counter wheel ");
}

} // namespace
