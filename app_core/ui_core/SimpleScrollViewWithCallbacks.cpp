/*
 * Answers the base grid's questions, such as the number of tiles and the margins, from optional
 * callbacks, each with a fallback if it is empty. A refresh hides the spinner and repopulates the
 * tiles before it translates and fits the grid, so that new tiles are included.
 */
#include "app_core/ui_core/SimpleScrollViewWithCallbacks.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"

engine::RefPtr<SimpleScrollViewWithCallbacks>
SimpleScrollViewWithCallbacks::create(const engine::RefPtr<engine::ScrollView>& scrollView) {
    const auto grid = engine::make<SimpleScrollViewWithCallbacks>();
    if (!grid->init(scrollView))
        return nullptr;
    // No callback can be set yet, so this first fill uses the fallbacks; the caller's later
    // refresh applies the real configuration.
    grid->checkDataAndRefreshUI(true);
    return grid;
}

void SimpleScrollViewWithCallbacks::checkDataAndRefreshUI(bool) {
    hideSpinner();
    repopulateTiles();
    ZvUI::translateAndFit(this);
}

engine::RefPtr<engine::Widget> SimpleScrollViewWithCallbacks::createNewTile(int index) {
    const auto tile = createTileCallback ? createTileCallback(sampleTile) : sampleTile->clone();
    ZvUI::initComExtensionRecursive(tile);
    if (tileSetUpCallback)
        tileSetUpCallback(tile, index);
    return tile;
}

bool SimpleScrollViewWithCallbacks::isTile(engine::Node* node) {
    return !isTileCallback || isTileCallback(node);
}

int SimpleScrollViewWithCallbacks::numberOfTiles() {
    return numberOfTilesCallback ? numberOfTilesCallback() : 3;
}

int SimpleScrollViewWithCallbacks::getNumberOfColumns() {
    return numberOfColumnsCallback ? numberOfColumnsCallback() : 1;
}

int SimpleScrollViewWithCallbacks::getNumberOfRows() {
    return numberOfRowsCallback ? numberOfRowsCallback() : 1;
}

float SimpleScrollViewWithCallbacks::getHorizontalMargin() {
    return horizontalMarginCallback ? horizontalMarginCallback() : BaseScrollViewWithSpinner::getHorizontalMargin();
}

float SimpleScrollViewWithCallbacks::getVerticalMargin() {
    // Without its own callback the vertical margin follows the horizontal one: if only
    // horizontalMarginCallback is set and returns 12, both are 12.
    return verticalMarginCallback ? verticalMarginCallback() : getHorizontalMargin();
}

float SimpleScrollViewWithCallbacks::getStartXPadding() {
    return startXPaddingCallback ? startXPaddingCallback() : 0;
}
