#pragma once

#include "Classes/lobby/EMainMenuCenterButtonType.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// The strip of game tiles in the lobby. Which games it shows depends on the edition and the current events.
class MainMenuScrollView : public BaseScrollViewWithSpinner {
public:
    // Returns null if the scene file is missing.
    static engine::RefPtr<MainMenuScrollView> create();

    // Adds the strip to the lobby, and fits it into the screen. If it has few tiles, decorations stand on both sides.
    void addTo(engine::Node* lobby);
    // Adds a light that moves across the strip again and again.
    void addGlare(engine::Node* lobby);

    // Returns a copy of a tile to show elsewhere, or null if the strip has no such tile.
    engine::RefPtr<engine::Widget> pictureOf(EMainMenuCenterButtonType::Enum type);

    // Updates the list of available tiles.
    void addButtons();

    using BaseScrollViewWithSpinner::init;
    bool init(const engine::RefPtr<engine::ScrollView>& scrollView) override;
    void repopulateTiles() override;
    int getNumberOfRows() override { return 1; }
    int getNumberOfColumns() override { return numberOfTiles(); }
    // The tiles overlap, because they are larger than their pictures.
    float getHorizontalMargin() override { return -20; }
    float getStartXPadding() override { return 100; }
    float getEndXPadding() override { return 100; }
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    int numberOfTiles() override;
    void checkDataAndRefreshUI(bool flag) override;
    bool isTile(engine::Node* node) override;

private:
    // Centres the tiles between the decorations. If they need the whole width, they scroll, without decorations.
    void arrange(engine::Node* lobby);
    // Refreshes the tiles when events begin, end or get new pictures.
    void connectSignals();
    void onPackageDownloaded(int status, int downloadType, int64_t configType);

    std::vector<EMainMenuCenterButtonType::Enum> tileTypes;
    // Free space on each side of the strip, if it's narrower than the screen.
    float room = 0;
};
