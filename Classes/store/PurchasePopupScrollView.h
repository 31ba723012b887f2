#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

class InAppItemV2;

// The row of packs in PurchasePopup2, with a tile that invites a friend. Like that popup, it is never shown.
class PurchasePopupScrollView : public BaseScrollViewWithSpinner {
public:
    static engine::RefPtr<PurchasePopupScrollView> create(const engine::RefPtr<engine::ScrollView>& view,
                                                          const std::vector<const InAppItemV2*>& items);

    int getNumberOfRows() override { return 1; }
    int getNumberOfColumns() override { return numberOfTiles(); }
    int numberOfTiles() override { return static_cast<int>(items.size()) + 1; }
    float getHorizontalMargin() override { return 20; }
    float getStartXPadding() override { return 100; }
    float getEndXPadding() override { return 100; }
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    bool isTile(engine::Node* node) override;
    void checkDataAndRefreshUI(bool flag) override;

private:
    std::vector<const InAppItemV2*> items;
};
