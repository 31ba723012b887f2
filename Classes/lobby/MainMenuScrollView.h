#pragma once

#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// The strip of game tiles in the lobby. Which games it shows depends on the edition and on the events that are on.
class MainMenuScrollView : public BaseScrollViewWithSpinner {
public:
    // Null without its scene file.
    static engine::RefPtr<MainMenuScrollView> create();

    // As it looks now, but to be shown elsewhere. Null where the strip has none of that type.
    engine::RefPtr<engine::Widget> pictureOf(EMainMenuCenterButtonType::Enum type);

    // Finds out anew which tiles there are.
    void addButtons();

    using BaseScrollViewWithSpinner::init;
    bool init(const engine::RefPtr<engine::ScrollView>& scrollView) override;
    int getNumberOfRows() override { return 1; }
    int getNumberOfColumns() override { return numberOfTiles(); }
    // The tiles overlap: their pictures are smaller than they are.
    float getHorizontalMargin() override { return -20; }
    float getStartXPadding() override { return 100; }
    float getEndXPadding() override { return 100; }
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    int numberOfTiles() override;
    void checkDataAndRefreshUI(bool flag) override;
    bool isTile(engine::Node* node) override;

private:
    std::vector<EMainMenuCenterButtonType::Enum> tileTypes;
};
