/*
 * Declares a scroll list that lays out the variations side by side in a single row.
 */
#pragma once

#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// The row of Teen Patti variations from which the player chooses one.
class GameVariationSelectionScrollView : public BaseScrollViewWithSpinner {
public:
    static engine::RefPtr<GameVariationSelectionScrollView> create(const engine::RefPtr<engine::ScrollView>& view);

    using BaseScrollViewWithSpinner::init;
    // Takes the scroll view of a loaded scene and keeps the anchor that it has there.
    bool init(const engine::RefPtr<engine::ScrollView>& view) override;
    int numberOfTiles() override;
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    bool isTile(engine::Node* node) override;
    int getNumberOfRows() override { return 1; }
    // With a single row, each tile needs its own column: four variations make a grid of 1 x 4.
    int getNumberOfColumns() override { return numberOfTiles(); }
    float getHorizontalMargin() override { return 10; }
    void checkDataAndRefreshUI(bool flag) override;
};
