#pragma once

#include "engine/widgets/Widget.h"

namespace engine {
class ScrollView;
class Text;
} // namespace engine

// A grid of tiles in the scroll view of a scene file, cloned from its "sample_tile". A spinner or an error text
// replaces the grid while there is no data. Derived classes return the number of tiles and create them.
class BaseScrollViewWithSpinner : public engine::Widget {
public:
    using engine::Widget::init;
    // The scroll view becomes a child of this node, so remove it from its parent first. Returns false if it has no
    // "sample_tile".
    virtual bool init(const engine::RefPtr<engine::ScrollView>& scrollView);
    // Creates all tiles again. Scrolls to the start the first time, and keeps the scroll position after that.
    virtual void repopulateTiles();
    virtual void showError();
    virtual void showSpinner();
    virtual void hideSpinner();
    virtual float tileWidth();
    virtual float tileHeight();
    virtual engine::ScrollView* getInnerScrollView() { return innerScrollView; }
    virtual int getNumberOfRows();
    virtual int getNumberOfColumns() { return 3; }
    virtual float getHorizontalMargin();
    virtual float getVerticalMargin() { return getHorizontalMargin(); }
    virtual float getStartXPadding() { return 0; }
    virtual float getEndXPadding() { return 0; }
    virtual float getStartYPadding() { return 0; }
    virtual float getEndYPadding() { return 0; }
    virtual engine::RefPtr<engine::Widget> createNewTile(int index) = 0;
    virtual void addParticleToTile(engine::Widget* tile);
    virtual int numberOfTiles() = 0;
    virtual void checkDataAndRefreshUI(bool flag) = 0;
    virtual bool isTile(engine::Node* node) = 0;

    void removeAllTiles();

    BaseScrollViewWithSpinner();

protected:
    ~BaseScrollViewWithSpinner() override;
    engine::RefPtr<engine::ScrollView> innerScrollView;
    engine::RefPtr<engine::Widget> sampleTile;
    engine::RefPtr<engine::Node> spinner;
    engine::RefPtr<engine::Text> spinnerText;
    std::string tileParticleFile;

private:
    void showStatus(bool spinning, const std::string& text);
    void showPictureOfEmptyList(bool visible);

    bool filledBefore = false;
};
