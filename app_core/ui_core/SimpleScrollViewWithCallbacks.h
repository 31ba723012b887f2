#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// A grid that asks callbacks. Empty ones give: a clone of the sample, every child is a tile, 3 tiles, 1 column, 1 row,
// even margins, no padding. Set them after create, then call checkDataAndRefreshUI.
class SimpleScrollViewWithCallbacks : public BaseScrollViewWithSpinner {
public:
    static engine::RefPtr<SimpleScrollViewWithCallbacks> create(const engine::RefPtr<engine::ScrollView>& scrollView);

    std::function<void(engine::Widget* tile, int index)> tileSetUpCallback;
    std::function<engine::RefPtr<engine::Widget>(engine::Widget* sampleTile)> createTileCallback;
    std::function<bool(engine::Node*)> isTileCallback;
    std::function<int()> numberOfTilesCallback;
    std::function<int()> numberOfColumnsCallback;
    std::function<int()> numberOfRowsCallback;
    std::function<float()> horizontalMarginCallback;
    std::function<float()> verticalMarginCallback;
    std::function<float()> startXPaddingCallback;

    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    bool isTile(engine::Node* node) override;
    int numberOfTiles() override;
    int getNumberOfColumns() override;
    int getNumberOfRows() override;
    float getHorizontalMargin() override;
    float getVerticalMargin() override;
    float getStartXPadding() override;
    void checkDataAndRefreshUI(bool flag) override;
};
