/*
 * Tests the helpers that load scene files and then search, lay out and animate their nodes. Most
 * tests write a small scene as JSON, load it through the fixture and call a helper on the root.
 * They then read the resulting nodes directly, after advancing the rig if an animation is
 * involved. Animation helpers also take the file's name, so a test has to pass the name under
 * which its scene was saved.
 */
#include "app_core/ui_core/ZvUI.h"

#include "app_core/ui_core/ZvComExtensionData.h"
#include "engine/drawing/Clipper.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

class ZvUITest : public testing::Test {
protected:
    // Saves the scene as test.csb, loads it and adds it to the rig. Every call uses the same name,
    // which is also the one that tests pass to the animation helpers and expect in missed lookups.
    engine::Node* load(const std::string& scene) {
        const auto root = ZvUI::createNodeFromTessel(ScreenRig::file("test.csb", scene));
        // An ASSERT can't be used here, since it returns without a value and this function has a
        // result.
        EXPECT_TRUE(root);
        return rig.add(root);
    }

    ScreenRig rig;
};

TEST_F(ZvUITest, TextsShrinkToTheirDesignedWidth) {
    // The laid-out values are written into the scene file, and the later ones are set on the
    // loaded text before it is fitted. The result is expected as the scale of both axes.
    struct Case {
        const char* data;
        float laidOutWidth, laidOutScale;
        float laterWidth, laterScale;
        bool backToDesign;
        float expected;
    };
    // The data as in a scene file, but with ' instead of \".
    const char* both = "{'text_fitting_info': {'size_to_fit_width': 200, 'max_scale': 1}}";
    // In the first case 250 must fit into 200, so the scale is 200 / 250 = 0.8. A width of 150
    // fits, so a scale of 0.7 is kept, or raised to the maximum of 1 if the text goes back to its
    // design. Incomplete, mistyped, disabled or unreadable settings leave the scale at 1. In the
    // last two cases the limit is the laid-out 120 * 0.5 = 60: 160 is scaled to 60 / 160 = 0.375,
    // while 110 * 0.5 = 55 fits already.
    const Case cases[] = {
        {both, 100, 1, 250, 1, false, 0.8f},
        {both, 100, 1, 150, 0.7f, false, 0.7f},
        {both, 100, 1, 150, 0.7f, true, 1},
        {both, 100, 1, 250, 0.8f, true, 0.8f},
        {"{'text_fitting_info': {'size_to_fit_width': 200}}", 100, 1, 250, 1, false, 1},
        {"{'text_fitting_info': {'size_to_fit_width': '200', 'max_scale': 1}}", 100, 1, 250, 1, false, 1},
        {"{'text_fitting_info': {'should_scale_to_fit': false, 'size_to_fit_width': 20, 'max_scale': 1}}", 100, 1, 250,
         1, false, 1},
        {"{}", 100, 1, 250, 1, false, 1},
        {"no JSON", 100, 1, 250, 1, false, 1},
        {"", 120, 0.5f, 160, 0.5f, false, 0.375f},
        {"", 120, 0.5f, 110, 0.5f, false, 0.5f},
    };
    for (const Case& c : cases) {
        std::string data = c.data;
        // The data ends up within a JSON string, so its quotes need a backslash. The replacement
        // contains no ', so the loop ends.
        for (size_t quote; (quote = data.find('\'')) != std::string::npos;)
            data.replace(quote, 1, "\\\"");
        SCOPED_TRACE(data + " then " + std::to_string(c.laterWidth));
        engine::Node* root =
            load("{ \"root\": { \"children\": [ { \"type\": \"Text\", \"name\": \"t\", \"autoSize\": "
                 "false, \"size\": [" +
                 std::to_string(c.laidOutWidth) + ", 20], \"scale\": " + std::to_string(c.laidOutScale) +
                 ", \"data\": \"" + data + "\" } ] } }");
        auto* text = ZvUI::find<engine::Text>(root, "t");
        // Gives the text the size and scale it might have after its content changed, while the
        // design stays as loaded.
        text->setSize({c.laterWidth, 20});
        text->setScale(c.laterScale);
        ZvUI::scaleToFitUITextRecursiveUsingComExtension(root, c.backToDesign);
        EXPECT_FLOAT_EQ(text->scaleX(), c.expected);
        EXPECT_FLOAT_EQ(text->scaleY(), c.expected);
    }
}

TEST_F(ZvUITest, FindsNodesByNameAndRecordsMissingOnes) {
    engine::Node* root = load(R"({ "root": { "children": [
        { "name": "first", "children": [ { "name": "a", "tag": 1 } ] },
        { "name": "a", "tag": 2 },
        { "type": "Sprite", "name": "picture", "image": "ui/golden_coin.png" },
        { "type": "Button", "name": "go", "tag": 7, "image": "ui/golden_coin.png" } ] } })");
    // The direct child wins over the one inside "first", although that one comes earlier in the
    // file.
    EXPECT_EQ(ZvUI::findNodeWithName(root, "a")->tag(), 2);
    EXPECT_EQ(ZvUI::findAllNodesWithName(root, "a").size(), 2u);

    int clicks = 0;
    engine::Button* button = ZvUI::findAndAttachTesselButton(root, "go", [&clicks](engine::Widget*) { ++clicks; });
    ASSERT_TRUE(button);
    EXPECT_EQ(button->tag(), 7);
    rig.tap("go");
    EXPECT_EQ(clicks, 1);

    // A node with this name exists, but it is a sprite. Such a mismatch returns null and is
    // recorded just like a missing name.
    EXPECT_FALSE(ZvUI::findAndAttachTesselButton(root, "picture", nullptr));
    EXPECT_FALSE(ZvUI::findNodeWithName(root, "nobody"));
    // The list is in alphabetical order here, not in the order of the lookups: "picture" was
    // searched first.
    const std::vector<ZvUI::MissedLookup> missed{{"test.csb", "nobody"}, {"test.csb", "picture"}};
    EXPECT_EQ(ZvUI::missedLookups(), missed);
    rig.mayMiss("nobody");
    rig.mayMiss("picture");
}

TEST_F(ZvUITest, ButtonsOfClonedTilesDimWhenDisabled) {
    engine::Node* root = load(R"({ "root": { "children": [ { "type": "Widget", "name": "tile", "children": [
        { "type": "Button", "name": "buy", "image": "ui/golden_coin.png" } ] } ] } })");
    const auto copy = ZvUI::find<engine::Widget>(root, "tile")->clone();
    // The button is looked up in the copy, because the clone must react to being disabled without
    // any setup of its own.
    auto* button = ZvUI::find<engine::Button>(copy, "buy");
    ASSERT_TRUE(button);
    button->setEnabled(false);
    EXPECT_FALSE(button->bright());
    button->setEnabled(true);
    EXPECT_TRUE(button->bright());
}

// State 2 has an intro of ten frames that contains a sound, followed by a loop.
constexpr const char* states = R"({ "root": { "name": "seat", "children": [
    { "name": "light" }, { "name": "event_callback_node" } ] },
  "timeline": {
    "animations": { "intro_2": [0, 10], "loop_animation_2": [20, 30], "loop_animation_3": [40, 50], "shake": [60, 64] },
    "tracks": [ { "node": "light", "position": [[0, [0, 0]], [10, [10, 0]], [20, [20, 0]], [30, [30, 0]], [40, [40, 0]], [50, [50, 0]]] },
                { "node": "sfx_node", "event": [[5, "sounds/tap.wav"]] },
                { "node": "event_callback_node", "event": [[62, "now"]] } ] } })";

// In the timeline above, the light's x equals the frame number at every key, so its position tells
// which animation is playing: 0 to 10 is the intro, 20 to 30 the loop of state 2, and 40 to 50
// that of state 3.
TEST_F(ZvUITest, MovesBetweenVisualStates) {
    engine::Node* root = load(states);
    const engine::Node* light = ZvUI::findNodeWithName(root, "light");
    ZvUI::changeVisualStateWithAnimation(root, "test.csb", 2);
    rig.advance(0.1);
    EXPECT_EQ(light->position().x, 0) << "visual states aren't enabled for this node yet";

    ZvComExtensionData::of(root)->visualStateEnabled = true;
    ZvUI::changeVisualStateWithAnimation(root, "test.csb", 2);
    EXPECT_EQ(ZvComExtensionData::of(root)->currentVisualState, 2);
    // Six frames at 60 per second: the intro is past the sound at frame 5 but not yet finished.
    rig.advance(6.0 / 60);
    EXPECT_GT(light->position().x, 3);
    EXPECT_LT(light->position().x, 10);
    ASSERT_EQ(engine::testing::sounds().size(), 1u);
    // The scene names a .wav file, but the .mp3 with the same name is played.
    EXPECT_EQ(engine::testing::sounds()[0].path, "sounds/tap.mp3");
    // The loop lasts only ten frames, so 0.9 seconds cover several rounds, and the light must
    // never leave its range.
    for (int i = 0; i < 3; ++i) {
        rig.advance(0.3);
        EXPECT_GE(light->position().x, 20);
        EXPECT_LE(light->position().x, 30);
    }

    // State 3 has no intro, so its loop must start right away.
    ZvUI::changeVisualStateWithAnimation(root, "test.csb", 3);
    rig.advance(0.1);
    EXPECT_GE(light->position().x, 40);
    // No animation belongs to state 9, yet it still becomes the current state.
    ZvUI::changeVisualStateWithAnimation(root, "test.csb", 9);
    EXPECT_EQ(ZvComExtensionData::of(root)->currentVisualState, 9);
}

TEST_F(ZvUITest, PlaysAnAnimationOnceAndThenALoop) {
    engine::Node* root = load(states);
    int once = 0, loops = 0;
    std::vector<std::string> events;
    EXPECT_TRUE(ZvUI::runRepeatOrNonRepeatAnim(
        root, "test.csb", true, true, "shake", "loop_animation_3", [&once] { ++once; }, [&loops] { ++loops; }, false,
        [&events](const engine::TimelineKey& key) { events.push_back(key.text); }));
    // "shake" has four frames and is over after 0.1 seconds, which is six. The event at frame 62
    // lies within it.
    rig.advance(0.1);
    EXPECT_EQ(once, 1);
    EXPECT_EQ(events, std::vector<std::string>{"now"});
    rig.advance(1);
    EXPECT_EQ(once, 1);
    // A round of ten frames takes a sixth of a second, so about six fit into one second; four
    // leaves some margin.
    EXPECT_GE(loops, 4);
    // The existing loop doesn't make up for the missing first animation: the call still reports
    // failure.
    EXPECT_FALSE(ZvUI::runRepeatOrNonRepeatAnim(root, "test.csb", true, true, "missing", "loop_animation_2"));
    EXPECT_FALSE(ZvUI::runRepeatOrNonRepeatAnim(root, "no such file.csb", true, false, "shake", ""));
}

TEST_F(ZvUITest, FinishedAnimationsAreRemoved) {
    engine::Node* root = load(states);
    for (int i = 0; i < 100; ++i) {
        ZvUI::runRepeatOrNonRepeatAnim(root, "test.csb", true, false, "shake", "");
        rig.advance(0.1);
    }
    int timelines = 0;
    // Timelines are found under the root's own tag. Each one is stopped after it is counted, so
    // that the next lookup finds another one or ends the loop.
    while (engine::Action* timeline = root->action(root->tag())) {
        ++timelines;
        root->stop(timeline);
    }
    // Only the timeline of the last call may remain, however often an animation was played.
    EXPECT_EQ(timelines, 1);
}

TEST_F(ZvUITest, PlaysTheAnimationsOfEmbeddedFiles) {
    ScreenRig::file("folder/coin.csb", R"({ "root": { "children": [ { "name": "inner" } ] },
        "timeline": { "animations": { "rise": [0, 10] }, "tracks": [ { "node": "inner", "position": [[0, [0, 0]], [10, [0, 50]]] } ] } })");
    // The embedded scene is named relative to the folder of the outer file. The second node has
    // the prefix but no scene, and must not disturb the first.
    const auto root = ZvUI::createNodeFromTessel(ScreenRig::file("folder/whole.csb", R"({ "root": { "children": [
        { "name": "FileNode_coin", "scene": "coin.csb" }, { "name": "FileNode_" } ] } })"));
    rig.add(root);
    ZvUI::runInnerNonLoopActionOnFileNodeChildren(root, "folder/whole.csb", "rise");
    // Ten frames take about 0.17 seconds, so the inner animation has reached its last key.
    rig.advance(0.3);
    EXPECT_EQ(ZvUI::findNodeWithName(root, "inner")->position().y, 50);
}

TEST_F(ZvUITest, ChangesTimelineKeysOfMatchingNodes) {
    load(R"({ "root": { "children": [ { "name": "chip_1" }, { "name": "chip" }, { "name": "big_chip" } ] },
        "timeline": { "animations": { "fly": [0, 20] }, "tracks": [
            { "node": "chip_1", "position": [[0, [0, 0]], [10, [1, 1]]] }, { "node": "chip", "position": [[10, [1, 1]]] },
            { "node": "big_chip", "position": [[10, [1, 1]]] } ] } })");
    const auto timeline = engine::Timeline::create("test.csb");
    ZvUI::setPositionInTimeline(timeline, 10, 20, {9, 9}, "chip");
    std::string places;
    for (const auto& track : timeline->tracks())
        for (const auto& key : track->keys)
            places += std::to_string(static_cast<int>(key.value.x));
    // The digits are the x values in track order. The key of chip_1 at frame 0 lies before frame
    // 10 and stays 0, its key at frame 10 and that of chip become 9, and big_chip stays 1 because
    // its name doesn't start with "chip".
    EXPECT_EQ(places, "0991");
}

TEST_F(ZvUITest, ArrangesARowAroundAnAnchorChild) {
    struct Case {
        int anchor;
        bool middleShown;
        std::vector<float> expected;
    };
    // Centres are 15 apart, the width of 10 plus a padding of 5. The anchor child stays at 100 and
    // the others are placed around it: with the last one as anchor, the row grows to the left. A
    // hidden child isn't moved and takes no room, so the third one follows at 115.
    for (const Case& c :
         {Case{0, true, {100, 115, 130}}, Case{2, true, {70, 85, 100}}, Case{0, false, {100, 0, 115}}}) {
        const auto row = engine::Node::create();
        for (int i = 0; i < 3; ++i) {
            const auto item = engine::Node::create();
            item->setSize({10, 10});
            item->setAnchor({0.5f, 0.5f});
            item->setVisible(i != 1 || c.middleShown);
            item->setPositionX(i == c.anchor ? 100.0f : 0.0f);
            row->addChild(item);
        }
        ZvUI::arrangeItemsHorizontallyWithPadding(row, {5, 5}, c.anchor);
        for (size_t i = 0; i < 3; ++i)
            EXPECT_FLOAT_EQ(row->children()[i]->position().x, c.expected[i]) << "anchor " << c.anchor << " child " << i;
    }
}

TEST_F(ZvUITest, ChangesTheFirstMatchingTextOrAll) {
    engine::Node* root = load(R"({ "root": { "children": [
        { "type": "Text", "name": "amount", "string": "1" }, { "type": "ImageView", "name": "amount", "image": "ui/golden_coin.png" },
        { "type": "Text", "name": "amount", "string": "2" } ] } })");
    // Only the first text changes by default. The image of the same name is passed over in both
    // calls.
    ZvUI::setuiTextRecursive(root, "amount", "5");
    EXPECT_EQ(ScreenRig::textsOn(root), (std::vector<std::string>{"5", "2"}));
    ZvUI::setuiTextRecursive(root, "amount", "777777777777", true, true);
    EXPECT_EQ(ScreenRig::textsOn(root), (std::vector<std::string>{"777777777777", "777777777777"}));
    const auto* text = ZvUI::find<engine::Text>(root, "amount");
    // The scale is included because the text may be shrunk through it, which leaves size()
    // unchanged.
    EXPECT_LT(text->size().width * text->scaleX(), 30) << "the long text must fit the width of the short one";
}

TEST_F(ZvUITest, ANodeIsClippedOnlyOnce) {
    engine::Node* root =
        load(R"({ "root": { "children": [ { "name": "content", "children": [ { "name": "mask" } ] } ] } })");
    const engine::Node* content = ZvUI::findNodeWithName(root, "content");
    ZvUI::findAndReplaceClipper(root, "content", "mask");
    // The clipper takes the place of the content below the root, and the content becomes its
    // child.
    const auto* clipper = dynamic_cast<const engine::Clipper*>(content->parent());
    ASSERT_TRUE(clipper);
    EXPECT_EQ(clipper->stencil()->name(), "mask");
    // The second call must find the clipper in place and not wrap the content again.
    ZvUI::findAndReplaceClipper(root, "content", "mask");
    EXPECT_EQ(content->parent(), clipper);
    EXPECT_EQ(clipper->parent(), root);
}

} // namespace
