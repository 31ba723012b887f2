#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// A grid that is configured by callbacks. Set them after create(), then call checkDataAndRefreshUI(). Without callbacks
// it has 3 tiles in 1 column and 1 row, cloned from the sample, with even margins and no padding, and every child
// counts as a tile.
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
