#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class ScrollView;
class Text;
class Widget;
} // namespace engine

// Fills the "scroll_view" below its parent with copies of the "sample_tile" in it, in rows and columns, and shows
// "spinner" and "spinner_text" while there is nothing to show. Set the callbacks, add it, call repopulateTiles.
class ZvScrollViewControllerNode : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvScrollViewControllerNode> create();

    // Shows the start the first time. Later the list stays where it was scrolled to.
    void repopulateTiles();
    void removeAllTiles();
    engine::RefPtr<engine::Node> createNewTile(int index);
    void addParticleToTile(engine::Node* tile);
    // Fills one tile anew, or all that are there.
    void repopulateTile(int index);
    void refreshAllExistingTiles();
    // Null outside.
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
    // The key is translated.
    void showSpinner(const std::string& textKey);
    void showError(const std::string& textKey);
    void hideSpinner();

    bool init() override;
    void initUIElements() override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }
    virtual bool isTile(engine::Node* node);

    // The view shrinks to its tiles when they are few.
    bool fitScrollViewToContent = false;
    std::function<void(engine::Node* tile, int index)> populateTileCallback;
    // Else a tile is a clone of the sample.
    std::function<engine::RefPtr<engine::Node>(engine::Widget* sampleTile, int index)> createTileCallback;
    // Else every child of the scroll view is a tile.
    std::function<bool(engine::Node*)> isTileCallback;
    // Else 3 tiles in 1 column or 1 row, without margins and paddings.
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
    // The view's size before it was shrunk to its tiles.
    std::optional<engine::Size> fullSize;
    bool filledBefore = false;
};
