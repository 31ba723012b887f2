#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class ScrollView;
class Text;
class Widget;
} // namespace engine

// Fills the "scroll_view" below its parent with copies of its "sample_tile", in rows and columns. Shows "spinner" and
// "spinner_text" while there is no data. Set the callbacks, add the controller to its parent, then call
// repopulateTiles().
class ZvScrollViewControllerNode : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvScrollViewControllerNode> create();

    // Creates all tiles again. Scrolls to the start the first time, and keeps the scroll position after that.
    void repopulateTiles();
    void removeAllTiles();
    engine::RefPtr<engine::Node> createNewTile(int index);
    void addParticleToTile(engine::Node* tile);
    // Refill one tile, or all existing ones, without recreating them.
    void repopulateTile(int index);
    void refreshAllExistingTiles();
    // Returns null if there is no such tile.
    engine::Node* getTile(int index) const;
    engine::ScrollView* getScrollView() const { return scrollView; }

    int getNumberOfRows() const;
    int getNumberOfColumns() const;
    int numberOfTiles() const;
    float getHorizontalMargin() const;
    float getVerticalMargin() const;
    float getStartXPadding() const;
    float getStartYPadding() const;
    float getEndXPadding() const;
    float getEndYPadding() const;

    void setScrollBarEnabled(bool enabled);
    // textKey is translated.
    void showSpinner(const std::string& textKey);
    void showError(const std::string& textKey);
    void hideSpinner();

    bool init() override;
    void initUIElements() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }
    virtual bool isTile(engine::Node* node);

    // Shrinks the scroll view if the tiles don't fill it.
    bool fitScrollViewToContent = false;
    std::function<void(engine::Node* tile, int index)> populateTileCallback;
    // If this callback is missing, tiles are clones of the sample.
    std::function<engine::RefPtr<engine::Node>(engine::Widget* sampleTile, int index)> createTileCallback;
    // If this callback is missing, every child of the scroll view counts as a tile.
    std::function<bool(engine::Node*)> isTileCallback;
    // If these callbacks are missing, there are 3 tiles in 1 column or 1 row, without margins or padding.
    std::function<int()> numberOfTilesCallback;
    std::function<int()> numberOfColumnsCallback;
    std::function<int()> numberOfRowsCallback;
    std::function<float()> horizontalMarginCallback;
    std::function<float()> verticalMarginCallback;
    std::function<float()> startXPaddingCallback;
    std::function<float()> startYPaddingCallback;
    std::function<float()> endXPaddingCallback;
    std::function<float()> endYPaddingCallback;
    std::function<void()> beforeRepopulateCallback;
    std::function<void()> afterRepopulateCallback;

private:
    void showStatus(bool spinning, const std::string& textKey);

    engine::ScrollView* scrollView = nullptr;
    engine::Node* spinner = nullptr;
    engine::RefPtr<engine::Widget> sampleTile;
    std::vector<engine::Node*> tiles;
    engine::Text* spinnerText = nullptr;
    std::string tileParticleFile;
    std::optional<bool> scrollBar;
    // The size of the scroll view before it was shrunk.
    std::optional<engine::Size> fullSize;
    bool filledBefore = false;
};
