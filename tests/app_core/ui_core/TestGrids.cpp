/*
 * Checks how scroll views and containers arrange their children. Most tests write a small scene
 * file, load it, give the grid its counts and margins through callbacks, fill it and compare the
 * rounded centres of the tiles with numbers worked out by hand. The y axis points up, so the first
 * row has the largest y. Callbacks must be set before the grid is filled, and a later change of a
 * count takes effect with the next fill.
 */
#include "app_core/ui_core/SimpleScrollViewWithCallbacks.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/ui_core/unused/HContainer.h"
#include "app_core/ui_core/unused/ZvScrollViewBackgroundEffectController.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

// Writes a scroll view with one sample tile and three children that aren't tiles, and returns the
// path of the file. The name is fixed, so a scene has to be loaded before the next one is written.
std::string scene(const char* direction, engine::Size view, engine::Size tile) {
    const auto pair = [](engine::Size s) {
        return "[" + std::to_string(s.width) + ", " + std::to_string(s.height) + "]";
    };
    return ScreenRig::file(
        "grid.csb",
        std::string(R"({ "root": { "children": [ { "type": "ScrollView", "name": "scroll_view", "direction": ")") +
            direction + R"(", "size": )" + pair(view) + R"(, "children": [
        { "type": "Widget", "name": "sample_tile", "size": )" +
            pair(tile) + R"(, "children": [ { "type": "Text", "name": "label", "string": "Close" } ] },
        { "name": "spinner" }, { "type": "Text", "name": "spinner_text" }, { "name": "decoration" } ] } ] } })");
}

using Places = std::vector<std::pair<int, int>>;

// Returns the centres in the order of the children, which makes the order of filling part of each
// comparison. Rounding allows exact comparisons: 91.67 becomes 92.
Places tilePlaces(const engine::ScrollView* view) {
    Places places;
    for (const auto& child : view->children())
        if (child->name() == "sample_tile")
            places.emplace_back(std::lround(child->position().x), std::lround(child->position().y));
    return places;
}

TEST(SimpleScrollViewWithCallbacks, SpreadsItsColumnsEvenly) {
    struct Case {
        const char* direction;
        float width;
        int tiles, rows, columns;
        engine::Size inner;
        Places places;
    };
    // The space left beside the tiles is shared among the columns, and the same gap is used
    // between rows. With 600 / 3 = 200 per column, the centres are 100, 300 and 500, and the rows
    // lie at 400 - 100 = 300 and 100. A horizontal grid fills column by column. In the last case,
    // zero columns count as one: the cell is 600 wide, so the tile lies at x = 300 and y = 400 -
    // 300 = 100.
    const Case cases[] = {
        {"vertical", 600, 4, 2, 3, {600, 400}, {{100, 300}, {300, 300}, {500, 300}, {100, 100}}},
        // 550 / 3 isn't exact as a float. Even so, the third tile must stay in the first row.
        {"vertical", 550, 4, 2, 3, {550, 400}, {{92, 308}, {275, 308}, {458, 308}, {92, 125}}},
        {"vertical", 600, 0, 0, 3, {600, 400}, {}},
        {"horizontal", 600, 5, 2, 3, {600, 400}, {{100, 300}, {100, 100}, {300, 300}, {300, 100}, {500, 300}}},
        {"vertical", 600, 1, 0, 0, {600, 400}, {{300, 100}}},
    };
    ScreenRig rig;
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.direction) + " " + std::to_string(c.tiles));
        const auto root = ZvUI::createNodeFromTessel(scene(c.direction, {c.width, 400}, {180, 180}));
        // The reference keeps the view alive while it has no parent, between its removal and the
        // creation of the grid.
        const engine::RefPtr<engine::ScrollView> view = ZvUI::find<engine::ScrollView>(root, "scroll_view");
        view->removeFromParentAndCleanup(false);
        const auto grid = SimpleScrollViewWithCallbacks::create(view);
        ASSERT_TRUE(grid);
        grid->isTileCallback = [](engine::Node* node) { return node->name() == "sample_tile"; };
        grid->numberOfTilesCallback = [&c] { return c.tiles; };
        grid->numberOfColumnsCallback = [&c] { return c.columns; };
        grid->numberOfRowsCallback = [&c] { return c.rows; };
        // The second fill must replace the tiles of the first. If it added to them, there would be
        // twice as many places.
        for (int fill = 0; fill < 2; ++fill) {
            grid->checkDataAndRefreshUI(false);
            EXPECT_EQ(tilePlaces(view), c.places);
            EXPECT_EQ(view->innerSize(), c.inner);
        }
    }
}

TEST(SimpleScrollViewWithCallbacks, NeedsASampleTile) {
    ScreenRig rig;
    EXPECT_FALSE(SimpleScrollViewWithCallbacks::create(engine::ScrollView::create()));
    rig.mayMiss("sample_tile");
}

class GridTest : public testing::Test {
protected:
    // Loads a new scene and returns its grid controller. `root` and `view` then refer to the new
    // scene, so a grid from an earlier call no longer belongs to them. Callbacks other than
    // isTileCallback are left to the test.
    ZvScrollViewControllerNode* load(const char* direction, engine::Size size, engine::Size tile) {
        const auto loaded = ZvUI::createNodeFromTessel(scene(direction, size, tile));
        root = rig.add(loaded);
        view = ZvUI::find<engine::ScrollView>(root, "scroll_view");
        return ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(root, [](ZvScrollViewControllerNode* grid) {
            grid->isTileCallback = [](engine::Node* node) { return node->name() == "sample_tile"; };
        });
    }

    ScreenRig rig;
    engine::Node* root = nullptr;
    engine::ScrollView* view = nullptr;
};

TEST_F(GridTest, PlacesTilesInRowsAndColumns) {
    auto* grid = load("vertical", {400, 200}, {100, 50});
    grid->numberOfTilesCallback = [] { return 5; };
    grid->numberOfColumnsCallback = [] { return 2; };
    grid->numberOfRowsCallback = [] { return 3; };
    grid->horizontalMarginCallback = [] { return 10.f; };
    grid->verticalMarginCallback = [] { return 20.f; };
    grid->startXPaddingCallback = [] { return 5.f; };
    grid->startYPaddingCallback = [] { return 8.f; };
    grid->endYPaddingCallback = [] { return 12.f; };
    grid->repopulateTiles();
    // Margins count for each tile, half on either side, so a cell measures 110 x 70. The height is
    // 8 + 3 * 70 + 12 = 230.
    EXPECT_EQ(view->innerSize(), (engine::Size{400, 230}));
    // The first tile lies at x = 5 + 5 + 50 = 60 and y = 230 - 8 - 10 - 25 = 187. The next ones
    // follow at distances of 110 and 70.
    EXPECT_EQ(tilePlaces(view), (Places{{60, 187}, {170, 187}, {60, 117}, {170, 117}, {60, 47}}));

    grid = load("horizontal", {200, 150}, {100, 50});
    grid->numberOfTilesCallback = [] { return 5; };
    grid->numberOfRowsCallback = [] { return 2; };
    grid->numberOfColumnsCallback = [] { return 3; };
    grid->repopulateTiles();
    EXPECT_EQ(view->innerSize(), (engine::Size{300, 150}));
    // The two rows are 2 * 50 = 100 high and lie at the bottom of the view, which is 150 high, so
    // their centres are 75 and 25.
    EXPECT_EQ(tilePlaces(view), (Places{{50, 75}, {50, 25}, {150, 75}, {150, 25}, {250, 75}}));
}

TEST_F(GridTest, FitsItsSizeToTheNumberOfTiles) {
    auto* grid = load("vertical", {400, 200}, {100, 50});
    int count = 2;
    int decorated = 0;
    grid->fitScrollViewToContent = true;
    grid->numberOfTilesCallback = grid->numberOfRowsCallback = [&count] { return count; };
    grid->afterRepopulateCallback = [&] { decorated = static_cast<int>(view->children().size()) - count; };
    // The view shrinks to its rows but never exceeds the height it was loaded with: 2 * 50 = 100,
    // 8 * 50 = 400 limited to 200, then 50. The growth from 100 to 200 shows that the original
    // height must be remembered.
    for (const auto& [tiles, height] : {std::pair{2, 100.f}, {8, 200.f}, {1, 50.f}}) {
        count = tiles;
        grid->repopulateTiles();
        EXPECT_EQ(view->size().height, height) << tiles;
        EXPECT_EQ(tilePlaces(view).size(), static_cast<size_t>(tiles));
        EXPECT_EQ(decorated, 3) << "children that aren't tiles must stay";
    }
}

TEST_F(GridTest, KeepsItsScrollPositionWhenRefilled) {
    for (const char* direction : {"vertical", "horizontal"}) {
        SCOPED_TRACE(direction);
        const bool vertical = direction[0] == 'v';
        auto* grid = load(direction, {100, 100}, {50, 50});
        int count = 10;
        grid->numberOfTilesCallback = [&count] { return count; };
        (vertical ? grid->numberOfRowsCallback : grid->numberOfColumnsCallback) = [&count] { return count; };
        // Returns how far the view is scrolled from its first tile. A vertical view starts at the
        // top, where y is 100 - 500 = -400 for ten tiles, and -400 + 500 - 100 = 0.
        const auto fromStart = [&] {
            const engine::Vec2 at = view->innerPosition();
            return vertical ? at.y + view->innerSize().height - view->size().height : -at.x;
        };
        grid->repopulateTiles();
        EXPECT_EQ(fromStart(), 0);
        view->scrollTo(50);
        // scrollTo(50) goes to half of the range of 500 - 100 = 400, which is 200. With 20 tiles
        // the place stays. Five tiles leave a range of 250 - 100 = 150, so the place is limited to
        // 150, and a single tile leaves nothing to scroll.
        for (const auto& [tiles, place] : {std::pair{10, 200.f}, {20, 200.f}, {5, 150.f}, {1, 0.f}}) {
            count = tiles;
            grid->repopulateTiles();
            EXPECT_EQ(fromStart(), place) << tiles;
        }
    }
}

TEST_F(GridTest, TilesAreTranslatedWheneverTheyAreFilled) {
    ScreenRig german({.language = ELanguage::GERMAN});
    auto* grid = load("vertical", {400, 200}, {100, 50});
    // The second fill shows that a refilled tile is translated again and doesn't fall back to
    // "Close".
    for (int fill = 0; fill < 2; ++fill) {
        grid->repopulateTiles();
        EXPECT_EQ(ScreenRig::textsOn(grid->getTile(2)), std::vector<std::string>{"Schließen"});
    }
    grid->showError("Close");
    EXPECT_FALSE(view->visible());
    // Without a callback for their number there are three tiles, so 2 is the last valid index.
    EXPECT_EQ(grid->getTile(3), nullptr);
    // Nothing is expected of these two calls except that they return, with an invalid index and
    // with an error on display.
    grid->repopulateTile(-1);
    grid->refreshAllExistingTiles();
}

TEST_F(GridTest, DoesNotReplaceTilesWhileOneIsPressed) {
    auto* grid = load("vertical", {400, 200}, {100, 50});
    int fills = 0;
    int taps = 0;
    grid->populateTileCallback = [&](engine::Node* tile, int index) {
        // Counting just the first tile makes `fills` the number of complete fills.
        fills += index == 0;
        dynamic_cast<engine::Widget*>(tile)->onClick([&](engine::Widget*) { ++taps; });
    };
    grid->repopulateTiles();
    rig.advance(0.1);
    const engine::Vec2 middle = grid->getTile(0)->toWorld({50, 25});
    engine::testing::press(1, middle);
    // The fill is postponed while the finger is down. If the tile were replaced now, the tap would
    // be lost together with it.
    grid->repopulateTiles();
    rig.advance(0.2);
    EXPECT_EQ(fills, 1);
    engine::testing::lift(1, middle);
    EXPECT_EQ(taps, 1);
    rig.advance(0.2);
    EXPECT_EQ(fills, 2);
}

TEST_F(GridTest, KeepsItsSampleTileIfItIsRemovedAndAddedAgain) {
    // The reference keeps the grid alive while it is outside the scene.
    engine::RefPtr<ZvScrollViewControllerNode> grid = load("vertical", {400, 200}, {100, 50});
    grid->removeFromParent();
    grid->repopulateTiles();
    root->addChild(grid);
    grid->repopulateTiles();
    EXPECT_EQ(tilePlaces(view).size(), 3u);
}

TEST(Containers, AlignTheirChildrenWithPadding) {
    // Adds children that are 10, 20 and 30 long in the direction of the container and 40 across,
    // then returns the container.
    const auto fill = [](const auto& container, bool upright) {
        for (const float length : {10.f, 20.f, 30.f}) {
            const auto child = engine::Node::create();
            child->setSize(upright ? engine::Size{40, length} : engine::Size{length, 40});
            container->addChild(child);
        }
        return container;
    };
    const auto column = fill(ZvContainer::create(), true);
    column->alignItemsVerticallyWithPadding(4);
    // The length is 10 + 20 + 30 plus two paddings of 4, which makes 68. With widths in place of
    // the fixed 40, the row gets 76 because it holds the same sum plus 4 for each child...
    EXPECT_EQ(column->size(), (engine::Size{40, 68}));
    const auto row = fill(ZvContainer::create(), false);
    row->alignItemsHorizontallyWithPadding(4);
    EXPECT_EQ(row->size(), (engine::Size{76, 40}));
    const auto centred = fill(HContainer::create(), false);
    centred->alignItemsHorizontallyWithPadding(10);
    // The row begins with half a padding: 2 + 5 = 7, then 7 + 5 + 4 + 10 = 26 and 26 + 10 + 4 + 15
    // = 55. The column mirrors this from the top: 68 - 7 = 61. HContainer centres its children
    // around 0: they take up 80, so the first lies at -40 + 5 = -35.
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(column->children()[i]->position().y, (std::array{61.f, 42.f, 13.f}[i]));
        EXPECT_EQ(row->children()[i]->position().x, (std::array{7.f, 26.f, 55.f}[i]));
        EXPECT_EQ(centred->children()[i]->position().x, (std::array{-35.f, -10.f, 25.f}[i]));
    }
}

TEST(ZvScrollViewBackgroundEffectController, FollowsTheScrolling) {
    ScreenRig rig;
    const auto loaded = ZvUI::createNodeFromTessel(ScreenRig::file("effect.csb", R"({ "root": { "children": [
        { "type": "ScrollView", "name": "list", "direction": "horizontal", "size": [400, 100], "innerSize": [1400, 100] },
        { "name": "clouds", "children": [ { "name": "cloud", "position": [0, 5], "children": [
            { "name": "start_node", "position": [0, 0] }, { "name": "end_node", "position": [80, 0], "opacity": 0 } ] } ] } ] } })"));
    auto* root = rig.add(loaded);
    auto* list = ZvUI::find<engine::ScrollView>(root, "list");
    root->addChild(ZvScrollViewBackgroundEffectController::create(list, ZvUI::findNodeWithName(root, "clouds"), 200));
    const engine::Node* cloud = ZvUI::findNodeWithName(root, "cloud");
    // The cloud covers the 80 units between its two nodes while the list scrolls by 200: 100 / 200
    // * 80 = 40. Beyond 200 it stays at the end, hence 80 for 300.
    for (const auto& [scrolled, x] : {std::pair{-100.f, -40.f}, {-300.f, -80.f}}) {
        list->setInnerPosition({scrolled, 0});
        engine::testing::step();
        EXPECT_FLOAT_EQ(cloud->position().x, x);
    }
    // The opacity of 0 at "end_node" must not be passed on to the cloud.
    EXPECT_EQ(cloud->opacity(), 255);
}

} // namespace
