/*
 * Writes scene files as text, loads them and compares the resulting nodes, timelines or logged
 * mistakes. The fixture adds the writable directory to the search path before any file is loaded,
 * so the loader finds these files by the same short names as packaged ones. The tests go from a
 * single file to files that embed others, then to faulty input, and finally load each packaged
 * scene file.
 */
#include "engine/scenefile/SceneFile.h"
#include "engine/app/Scene.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

// The app treats the files that a test writes like packaged ones.
class SceneFiles : public ::testing::Test {
protected:
    // startTest() comes first, as the search path must be added to the state that it sets up.
    SceneFiles() {
        startTest();
        files::addSearchPath(files::writablePath());
        files::makeDirectory("popups");
    }

    // Shows the tree in a new scene.
    static void showOnScreen(const RefPtr<Node>& root) {
        const auto scene = Scene::create();
        scene->addChild(root);
        showScene(scene);
        step();
    }
};

// Lists names in the order of find(): all children of a node before anything below them.
std::vector<std::string> namesBelow(const Node* node) {
    std::vector<std::string> names;
    node->find("//.*", [&](Node* found) {
        names.push_back(found->name());
        return false;
    });
    return names;
}

} // namespace

TEST_F(SceneFiles, CreateTheNodesThatTheyDescribe) {
    // Comments and trailing commas are accepted, though strict JSON has neither.
    files::writeText("a.csb", R"({ "root": { "name": "root", "size": [1040, 608], "children": [
        // A box, and what a person would write around it.
        { "type": "Button", "name": "close", "tag": 7, "position": [10, 20], "size": [80, 30], "scale": 0.5,
          "title": "Close", "pressZoom": -0.05, "data": "free text", "opacity": 100, },
        { "type": "Text", "name": "label", "string": "Hello", "fontSize": 30, "color": "#ff8000", "scale": [1, 2],
          "data": { "width": 170, "most": 0.5, /* seen by nobody */ "is": ["a \"text\"", true, null], } },
        { "type": "ScrollView", "name": "list", "innerSize": [50, 900], "size": [50, 100], "children": [ { "z": 3 } ] },
    ] } })");
    const auto root = SceneFile::load("a.csb");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->size(), (Size{1040, 608}));

    const auto* close = as<Button>(root->child("close"));
    // as() gives null for a node of another type, so this also checks that "type" was obeyed.
    ASSERT_TRUE(close);
    EXPECT_EQ(close->tag(), 7);
    EXPECT_EQ(close->position(), (Vec2{10, 20}));
    EXPECT_EQ(close->size(), (Size{80, 30}));
    // One number scales both directions. The label's [1, 2] sets them separately.
    EXPECT_EQ(close->scaleY(), 0.5f);
    EXPECT_EQ(close->title(), "Close");
    EXPECT_EQ(close->opacity(), 100);
    // A string is returned without quotes. Other data, such as the label's, comes back as compact
    // JSON without spaces or comments, with its members in the written order.
    EXPECT_EQ(SceneFileData::of(close), "free text");

    const auto* label = as<Text>(root->child("label"));
    ASSERT_TRUE(label);
    // 0x80 is 128. A colour without an alpha part is opaque.
    EXPECT_EQ(label->color(), (Color{255, 128, 0, 255}));
    EXPECT_EQ(label->scaleY(), 2);
    EXPECT_EQ(SceneFileData::of(label), R"({"width":170,"most":0.5,"is":["a \"text\"",true,null]})");
    // The file gives the label no size, so it must come from the text.
    EXPECT_GT(label->size().width, 30);
    EXPECT_TRUE(root->cascadeOpacity());

    // A node without a tag gets a unique one, so that its timeline can be found again.
    EXPECT_GE(root->tag(), 1'000'000);
    EXPECT_NE(root->tag(), label->tag());

    const auto* list = as<ScrollView>(root->child("list"));
    EXPECT_EQ(list->innerSize(), (Size{50, 900}));
    // The child has neither a type nor a name and still becomes a node. It's also the only one, so
    // a scroll view must not show nodes of its own here.
    EXPECT_EQ(list->children().size(), 1u);
}

TEST_F(SceneFiles, CanEmbedAndChangeOtherSceneFiles) {
    files::writeText("popups/frame.csb", R"({ "root": { "name": "frame", "size": [300, 200], "position": [9, 9],
        "children": [ { "name": "panel", "children": [ { "type": "Button", "name": "close", "title": "x" } ] } ] },
        "timeline": { "animations": { "in": [0, 10] }, "tracks": [ { "node": "frame", "opacity": [[0, 0], [10, 200]] } ] } })");
    files::writeText("popups/coin.csb", R"({ "root": { "name": "coin", "size": [40, 40] } })");
    // "frame.csb" and "coin.csb" are looked up beside this file, in popups. Children with the name
    // of an embedded node change that node, others are added.
    files::writeText("popups/shop.csb", R"({ "root": { "name": "shop", "scene": "frame.csb", "children": [
        { "name": "panel", "visible": false, "children": [ { "name": "close", "title": "y" }, { "name": "buy" } ] },
        { "name": "FileNode_coin", "scene": "coin.csb", "position": [5, 6] } ] },
        "timeline": { "speed": 2, "animations": { "out": [20, 30] }, "tracks": [] } })");

    const auto root = SceneFile::load("popups/shop.csb");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->name(), "shop");
    // The size comes from the embedded root, as the shop gives none, but that root's position (9,
    // 9) is not taken over.
    EXPECT_EQ(root->size(), (Size{300, 200}));
    EXPECT_EQ(root->position(), Vec2());
    // "panel" and "close" appear once each, so they were changed in place. "buy" is new and comes
    // after the nodes that were already there.
    EXPECT_EQ(namesBelow(root), (std::vector<std::string>{"panel", "FileNode_coin", "close", "buy"}));
    EXPECT_FALSE(root->child("panel")->visible());
    EXPECT_EQ(as<Button>(root->descendant("close"))->title(), "y");
    EXPECT_EQ(root->child("FileNode_coin")->position(), (Vec2{5, 6}));
    EXPECT_EQ(root->child("FileNode_coin")->size(), (Size{40, 40}));

    // The track of the embedded file's root applies to the root, whatever its name is here.
    const auto timeline = Timeline::create("popups/shop.csb");
    // "in" comes from the embedded file and "out" from the shop's own timeline, so the two are
    // merged.
    EXPECT_TRUE(timeline->has("in") && timeline->has("out"));
    root->run(timeline);
    timeline->play("in");
    showOnScreen(root);
    // The first key, 0, must already apply when the scene is first shown, or the popup would flash
    // up.
    EXPECT_EQ(root->opacity(), 0);
    advance(0.5);
    // Half a second is enough to pass the last key at frame 10, and its value then stays.
    EXPECT_EQ(root->opacity(), 200);

    // If an embedded file changes, the next load shows it.
    files::writeText("popups/coin.csb", R"({ "root": { "size": [50, 50] } })");
    // The shop itself hasn't changed and clearCache() isn't called, so loading must notice the
    // change in the file that it embeds.
    EXPECT_EQ(SceneFile::load("popups/shop.csb")->child("FileNode_coin")->size(), (Size{50, 50}));
}

TEST_F(SceneFiles, ReportTheLineAndColumnOfEachMistake) {
    // Lines and columns count from 1. In the first case, two spaces precede "nam" on the second
    // line, hence 2:3. An unknown type or scene is reported at the value, a wrong kind of value at
    // the member's name, and a repeated member at its second occurrence.
    const struct {
        const char* text;
        const char* mistake;
    } cases[] = {
        {"{ \"root\": {\n  \"nam\": \"x\" } }", "bad.csb:2:3: a Node has no \"nam\""},
        {"{ \"root\": {\n \"children\": [ {\n    \"type\": \"Buton\" } ] } }",
         "bad.csb:3:13: there is no type \"Buton\""},
        {"{ \"root\": { \"position\": [1, \"2\"] } }", "bad.csb:1:13: a number is needed"},
        {"{ \"root\": { \"color\": \"red\" } }", "bad.csb:1:13: a colour \"#rrggbb\" is needed"},
        {"{ \"root\": { \"tag\": 1, \"tag\": 2 } }", "bad.csb:1:23: \"tag\" is defined twice"},
        {"{ \"root\": {\n \"z\": 1 \"name\": \"x\" } }", "bad.csb:2:9: Missing a comma or '}' after an object member."},
        {"{ \"root\": { \"scene\": \"none.csb\" } }", "bad.csb:1:22: there is no scene file none.csb"},
        {"{ \"root\": { \"scene\": \"bad.csb\" } }", "bad.csb:1:22: bad.csb would contain itself"},
        {"{ \"root\": {}, \"timeline\": { \"tracks\": [ { \"size\": [] } ] } }",
         "bad.csb:1:43: a track has no \"size\""},
        {"{ \"root\": {}, \"timeline\": { \"tracks\": [ { \"opacity\": 5 } ] } }",
         "bad.csb:1:43: a list of keys is needed"},
        {"{ \"root\": {}, \"timeline\": { \"tracks\": {} } }", "bad.csb:1:29: a list of tracks is needed"},
        {"{ \"root\": {}, \"timeline\": { \"animations\": [0, 5] } }",
         "bad.csb:1:29: { name: [first, last] } is needed"},
    };
    for (const auto& [text, mistake] : cases) {
        files::writeText("bad.csb", text);
        // All cases use the same file name, so nothing from the case before may be reused.
        SceneFile::clearCache();
        EXPECT_EQ(SceneFile::load("bad.csb"), nullptr) << text;
        EXPECT_TRUE(logged(mistake)) << "not logged: " << mistake << "\nlast message: " << logLines().back();
    }
    EXPECT_EQ(SceneFile::load("missing.csb"), nullptr);
    EXPECT_EQ(Timeline::create("missing.csb"), nullptr);
}

TEST_F(SceneFiles, PackagedFilesHaveNoMistakes) {
    for (const std::string& name : files::list(files::packagePath(), true)) {
        // Files of other kinds pass without being loaded.
        const bool loads = !name.ends_with(".csb") || SceneFile::load(name);
        EXPECT_TRUE(loads) << name;
    }
}
