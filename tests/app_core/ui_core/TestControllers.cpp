/*
 * Tests the controllers that drive the texts, tabs, check boxes, input fields and progress bars of
 * a layout, and the node that listens to signals. Many tests build a small layout with load(),
 * attach a controller to it, then advance the clock or tap and compare what the layout shows. The
 * tabs, the text field and the milestone bar get their options and callbacks before addChild(), so
 * that they are in place when the controller joins the layout.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/TextFieldControllerNode.h"
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"
#include "app_core/ui_core/ZvSampleNodeController.h"
#include "app_core/ui_core/ZvSelectOneCheckboxController.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTabsControllerNode.h"
#include "app_core/ui_core/ZvTextControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/nodes/NodeHandle.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "tests/app_core/ui_core/PopupTest.h"

namespace {

using engine::testing::step;

class ControllerTest : public testing::Test {
protected:
    // children holds JSON objects separated by commas, without the enclosing brackets, which are
    // added here.
    engine::Node* load(const std::string& children) {
        const auto root = ZvUI::createNodeFromTessel(
            ScreenRig::file("test.csb", "{ \"root\": { \"children\": [" + children + "] } }"));
        EXPECT_TRUE(root);
        return rig.add(root);
    }
    // Joins visibility and text into one value, so that a hidden text does not pass for a visible
    // one with the right string.
    static std::string shown(const engine::Text* text) { return text->visible() ? text->string() : "hidden"; }

    ScreenRig rig;
};

TEST_F(ControllerTest, ANodeHasOneControllerOfEachKind) {
    const auto root = engine::Node::create();
    const auto first = ZvSampleNodeController::create();
    root->addChild(first);
    EXPECT_FALSE(engine::testing::logged("Controller Already exist"));
    // Must return the existing controller and add nothing, otherwise the child count below would
    // be 3.
    EXPECT_EQ(ZvBaseControllerNode::findOrAdd<ZvSampleNodeController>(root), first);
    // A second controller added by hand is reported in the log, but it still becomes a child.
    root->addChild(ZvSampleNodeController::create());
    EXPECT_TRUE(engine::testing::logged("Warning:: Controller Already exist!!"));
    EXPECT_EQ(root->children().size(), 2u);
}

TEST_F(ControllerTest, SignalsReachTheNodeOnTheMainThreadOnly) {
    Signal<void(const std::string&, int)> signal;
    std::string heard;
    engine::RefPtr<engine::Node> node = engine::Node::create();
    ZvSignalConnectionControllerNode::listen(node, signal, [&heard](const std::string& text, int number) {
        EXPECT_TRUE(engine::isMainThread());
        heard += text + std::to_string(number) + " ";
    });
    signal("here", 1);
    EXPECT_EQ(heard, "here1 ");
    // join() ensures that the signal has been sent before the check. The call from the other
    // thread waits for the next step(), which delivers it on the main thread, so heard needs no
    // lock.
    std::thread([&signal] { signal("there", 2); }).join();
    EXPECT_EQ(heard, "here1 ");
    step();
    EXPECT_EQ(heard, "here1 there2 ");

    // The node is destroyed while another thread sends the signal.
    std::atomic<bool> stop{false};
    std::thread sender([&] {
        while (!stop)
            signal("late", 3);
    });
    for (int i = 0; i < 20; ++i)
        step();
    // Calls delivered up to here may have filled heard, so it is cleared only after the node is
    // gone. The sender keeps running during the next 20 frames, and none of its calls may arrive.
    node = nullptr;
    heard.clear();
    for (int i = 0; i < 20; ++i)
        step();
    stop = true;
    sender.join();
    step();
    EXPECT_EQ(heard, "");
}

TEST_F(ControllerTest, ANodeCanBeDestroyedByItsOwnListener) {
    Signal<void()> signal;
    engine::RefPtr<engine::Node> node = engine::Node::create();
    const engine::NodeHandle handle(node);
    ZvSignalConnectionControllerNode::listen(node, signal, [&] {
        // Drops the last counted reference while the signal is still calling this listener. The
        // handle does not count as one, as its null result after signal() shows.
        node = nullptr;
        EXPECT_TRUE(handle.get()) << "the node must live until its listener returns";
    });
    signal();
    EXPECT_FALSE(handle.get());
}

TEST_F(ControllerTest, CountsDownInEveryFormat) {
    struct Case {
        int64_t seconds;
        ZvTimerControllerNode::EFormat format;
        const char* text;
    };
    // 3725 is 1 * 3600 + 2 * 60 + 5, and 90000 is one day of 86400 plus one hour. With no time
    // left, the text and its background are hidden.
    const Case cases[] = {
        {3725, ZvTimerControllerNode::FULL, "01:02:05"},
        {3725, ZvTimerControllerNode::THREE_ELEMENTS, "01h:02m:05s"},
        {3725, ZvTimerControllerNode::TWO_ELEMENTS, "01h:02m"},
        {3725, ZvTimerControllerNode::PLAIN_SECONDS, "3725"},
        {90000, ZvTimerControllerNode::FULL, "01d:01:00:00"},
        {0, ZvTimerControllerNode::FULL, "hidden"},
    };
    engine::Node* root = load(R"({ "type": "Text", "name": "time" }, { "name": "timer_bg" })");
    const auto* text = ZvUI::find<engine::Text>(root, "time");
    for (const Case& c : cases) {
        // The last argument, false, lets the countdown run without the server's time. Repeated
        // calls for the same text must leave a single timer, or several would write to it.
        ZvTimerControllerNode::run(root, "time", c.seconds, c.format, nullptr, false);
        EXPECT_EQ(shown(text), c.text);
        EXPECT_EQ(ZvUI::findNodeWithName(root, "timer_bg")->visible(), c.seconds > 0);
        EXPECT_EQ(text->children().size(), 1u) << "the text must have only one timer";
    }
}

TEST_F(ControllerTest, ATimerCanBeRestartedByItsEndCallback) {
    engine::Node* root = load(R"({ "type": "Text", "name": "time" })");
    const auto* text = ZvUI::find<engine::Text>(root, "time");
    int ends = 0;
    auto* timer = ZvTimerControllerNode::run(
        root, "time", 2, ZvTimerControllerNode::PLAIN_SECONDS,
        [&ends](ZvTimerControllerNode* self) {
            ++ends;
            // Runs inside the end callback. The first two ends restart the timer with 2 seconds.
            // The third sets 0, which must hide the text without another callback.
            self->setRemainingTime(ends < 3 ? 2 : 0, false);
        },
        false);
    rig.advance(2.2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(shown(text), "2");
    rig.advance(6);
    EXPECT_EQ(ends, 3);
    EXPECT_EQ(shown(text), "hidden");

    timer->setRemainingTime(30, false);
    // With false as the last argument, a running countdown keeps its time, so 30 stays. The call
    // before took effect because the timer stood at 0.
    timer->setRemainingTime(60, false);
    EXPECT_EQ(shown(text), "30");
    timer->setRemainingTime(60, true);
    EXPECT_EQ(shown(text), "60");
    timer->pauseTimer();
    rig.advance(10);
    EXPECT_EQ(shown(text), "60");
    timer->resumeTimer();
    // 60 - 5.1 leaves 54.9 seconds, which the text rounds up to 55.
    rig.advance(5.1);
    EXPECT_EQ(shown(text), "55");
}

TEST_F(ControllerTest, ACountdownWaitsForTheServersTime) {
    engine::Node* root = load(R"({ "type": "Text", "name": "time" })");
    const auto* text = ZvUI::find<engine::Text>(root, "time");
    bool ended = false;
    ZvTimerControllerNode::run(root, "time", 5, ZvTimerControllerNode::PLAIN_SECONDS,
                               [&ended](ZvTimerControllerNode*) { ended = true; });
    // No server time is known yet, so even 20 seconds do not move a countdown of 5.
    rig.advance(20);
    EXPECT_EQ(shown(text), "5");
    // The timestamp is in milliseconds. From here the countdown runs: after 3.2 seconds 1.8 are
    // left, shown as 2, and the 5.4 seconds in all go past its end.
    AppConfig::Ins().onConfigFromServer({{"server_unix_timestamp", "1700000000000"}});
    ASSERT_GT(AppConfig::Ins().getCurrentServerTimeMs(), 0);
    rig.advance(3.2);
    EXPECT_EQ(shown(text), "2");
    EXPECT_FALSE(ended);
    rig.advance(2.2);
    EXPECT_TRUE(ended);
}

TEST_F(ControllerTest, APopupCanCloseInTheFrameInWhichItsTimerEnds) {
    const auto popup = TestPopup::create();
    int ends = 0;
    ZvTimerControllerNode::run(
        popup, "title_label", 1, ZvTimerControllerNode::FULL, [&ends](ZvTimerControllerNode*) { ++ends; }, false);
    PopupManager::open(popup, -1);
    rig.advance(0.5);
    popup->close(false);
    // Moves the clock past the timer's one second without running a frame, so the next step()
    // meets both the closing popup and the expired timer.
    engine::testing::moveClocks(1);
    step();
    step();
    EXPECT_EQ(rig.popups(), 0);
    const int endsBefore = ends;
    rig.advance(1);
    EXPECT_EQ(ends, endsBefore);
    // The callback may or may not run in that frame, but it must not run twice or after the popup
    // is gone.
    EXPECT_LE(ends, 1);
}

TEST_F(ControllerTest, ChangesATextAfterADelay) {
    engine::Node* root = load(R"({ "type": "Text", "name": "count", "string": "0" })");
    int ends = 0;
    const auto count = [&ends](ZvTextControllerNode*) { ++ends; };
    ZvTextControllerNode::changeTextWithDelay(root, "count", "1", 0.5f, count);
    rig.advance(0.4);
    EXPECT_EQ(rig.text("count"), "0");
    rig.advance(0.2);
    EXPECT_EQ(rig.text("count"), "1");
    EXPECT_EQ(ends, 1);

    ZvTextControllerNode* controller = ZvTextControllerNode::findOrCreateController(root, "count");
    controller->setTextAfterDelay("2", 0.5f);
    // Comes before the change to 2 is due. The later request must win.
    controller->setTextAfterDelay("3", 0.5f);
    rig.advance(1);
    EXPECT_EQ(rig.text("count"), "3");
}

TEST_F(ControllerTest, TabsShowTheirPanels) {
    engine::Node* root = load(R"(
        { "type": "CheckBox", "name": "tab_quests", "position": [-200, 0], "size": [80, 60], "image": "ui/golden_coin.png" },
        { "type": "CheckBox", "name": "tab_pass", "position": [200, 0], "size": [80, 60], "image": "ui/golden_coin.png" },
        { "name": "panel_quests" }, { "name": "panel_pass" }, { "name": "profile_tab" })");
    std::string changes;
    const auto tabs = ZvTabsControllerNode::create({{"tab_quests", "panel_quests"}, {"tab_pass", "panel_pass"}});
    tabs->currentTab = "tab_quests";
    tabs->tabChangeCallback = [&changes](ZvTabsControllerNode* self) { changes += self->currentTab + " "; };
    root->addChild(tabs);
    // Joins the names of the visible panels, so two open panels would give a longer string. The
    // prefix test skips the tabs and other children.
    const auto open = [root] {
        std::string panels;
        for (const auto& child : root->children())
            if (child->name().find("panel") == 0 && child->visible())
                panels += child->name();
        return panels;
    };
    EXPECT_EQ(open(), "panel_quests");
    EXPECT_FALSE(root->child("profile_tab")->visible());
    rig.tap("tab_pass");
    EXPECT_EQ(open(), "panel_pass");
    // A tap on the open tab must not clear its check box or close its panel. The callback still
    // runs, hence tab_pass twice in changes.
    rig.tap("tab_pass");
    EXPECT_EQ(open(), "panel_pass");
    EXPECT_TRUE(ZvUI::find<engine::CheckBox>(root, "tab_pass")->selected());
    EXPECT_EQ(changes, "tab_pass tab_pass ");

    tabs->removeFromParent();
    // The check boxes are still there after the controller has left, and a tap on one must do no
    // harm.
    rig.tap("tab_quests");
}

TEST_F(ControllerTest, OnlyOneCheckBoxIsSelected) {
    std::vector<engine::RefPtr<engine::CheckBox>> boxes;
    const auto controller = ZvSelectOneCheckboxController::create();
    for (int i = 0; i < 3; ++i) {
        boxes.push_back(engine::CheckBox::create());
        boxes.back()->setSelected(true);
        controller->addCheckbox(boxes.back(), i, "pic" + std::to_string(i));
    }
    const auto selected = [&boxes] {
        std::string all;
        for (const auto& box : boxes)
            all += box->selected() ? "x" : "-";
        return all;
    };
    EXPECT_EQ(selected(), "xxx") << "nothing has been selected yet";
    controller->selectCheckboxWithAssociatedString("pic1");
    EXPECT_EQ(selected(), "-x-");
    controller->selectCheckboxWithAssociatedInt(2);
    // Choosing the same box again must leave it selected. The three selections so far make one
    // sound in total.
    controller->selectCheckboxWithAssociatedInt(2);
    EXPECT_EQ(selected(), "--x");
    EXPECT_EQ(engine::testing::sounds().size(), 1u);
    controller->selectCheckboxWithAssociatedString("pic0");
    EXPECT_EQ(selected(), "--x") << "a selection by number takes precedence over one by text";
}

TEST_F(ControllerTest, ATextFieldMovesItsPopupUpAndChecksTheInput) {
    engine::Node* root =
        load(R"({ "type": "TextField", "name": "textfield_name", "position": [0, -100], "size": [300, 60] },
        { "type": "Text", "name": "text_finalvalue" })");
    std::string valid;
    const auto controller = TextFieldControllerNode::create();
    controller->popupNode = root;
    controller->placeholderText = "Friend";
    // 0 accepts the text, and the other values reject it. Of the two rejected inputs below, only
    // one may bring up a toast.
    controller->validityCheckCallback = [](const std::string& text) {
        return text == "bad" ? 2 : text == "odd" ? -1 : 0;
    };
    controller->validStringCallback = [&valid](const std::string& text) { valid += text; };
    root->addChild(controller);
    auto* field = ZvUI::find<engine::TextField>(root, "textfield_name");
    const float rest = root->position().y;

    rig.tap("textfield_name");
    EXPECT_EQ(root->position().y, rest) << "this keyboard covers nothing, so the popup must not move";
    engine::testing::type("good");
    field->closeKeyboard();
    EXPECT_EQ(std::exchange(valid, ""), "good");

    engine::TextField::setKeyboardTakesRoom(true);
    for (const char* typed : {"bad", "odd", "good"}) {
        rig.tap("textfield_name");
        // 30 is half the field's height of 60. While the keyboard is open, this point must lie at
        // three quarters of the screen's height, wherever the popup rested before.
        EXPECT_NEAR(field->toWorld({0, 30}).y, rig.size().height * 0.75f, 0.01f);
        EXPECT_EQ(field->string(), "");
        engine::testing::type(typed);
        field->closeKeyboard();
        rig.advance(0.3);
        EXPECT_EQ(root->position().y, rest);
    }
    EXPECT_EQ(valid, "good");
    EXPECT_EQ(rig.toasts(), std::vector<std::string>{"Error : wrong input!"});
}

TEST_F(ControllerTest, MapsValuesToMilestones) {
    const auto made = ZvMilestoneProgressBarController::create();
    const ZvMilestoneProgressBarController& bar = *made;
    struct Case {
        std::vector<int64_t> values;
        std::vector<float> percentages;
        int64_t value;
        float percent;
    };
    const auto& v = bar.milestoneValues;
    const auto& p = bar.milestonePercentages;
    // Between two milestones the percentage is interpolated: with the values 0 and 10 at 20 and
    // 100 percent, 5 gives 20 + 0.5 * 80 = 60. Past the last milestone it stays at that one's
    // percentage. Lists of unequal length count only as far as both reach, so 9 gives 50 in the
    // last two rows, and empty lists give 0.
    const Case cases[] = {{v, p, 0, 0},
                          {v, p, 1, 8},
                          {v, p, 3, 18},
                          {v, p, 12, 58.8f},
                          {v, p, 20, 100},
                          {v, p, 25, 100},
                          {{}, {}, 5, 0},
                          {{0, 10}, {20, 100}, 0, 20},
                          {{0, 10}, {20, 100}, 5, 60},
                          {{5}, {50, 100}, 9, 50},
                          {{5, 10}, {50}, 9, 50}};
    for (const Case& c : cases)
        EXPECT_FLOAT_EQ(
            ZvMilestoneProgressBarController::getProgressBarMappingPercentage(c.values, c.percentages, c.value),
            c.percent)
            << c.value;
}

TEST_F(ControllerTest, ReportsTheMilestonesThatTheBarPasses) {
    engine::Node* root =
        load(R"({ "type": "LoadingBar", "name": "bar", "size": [200, 20], "percent": 70, "image": "ui/golden_coin.png",
        "children": [ { "name": "progress_vfx" } ] })");
    auto* bar = ZvUI::find<engine::LoadingBar>(root, "bar");
    std::string told;
    const auto controller = ZvMilestoneProgressBarController::create();
    controller->targetValue = 12;
    controller->milestoneHitCallback = [&told](auto*, int64_t index) { told += std::to_string(index) + " "; };
    controller->progressAnimationEndCallback = [&told](auto*) { told += "end"; };
    bar->addChild(controller);
    // The 70 percent from the layout gives way to 0 as soon as the controller is added.
    EXPECT_EQ(bar->percent(), 0);
    // Puts the bar at the percentage for 3, which is 18, and lets it run to the one for
    // targetValue 12, which is 58.8. The milestones on the way are reported by index, before the
    // end callback.
    controller->startProgressAnimation(3);
    EXPECT_FLOAT_EQ(bar->percent(), 18);
    rig.advance(2.2);
    EXPECT_EQ(told, "1 2 end");
    EXPECT_FLOAT_EQ(bar->percent(), 58.8f);
    // The effect follows the end of the bar: 58.8 percent of its width of 200.
    EXPECT_FLOAT_EQ(bar->child("progress_vfx")->position().x, 117.6f);
}

} // namespace
