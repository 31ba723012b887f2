/*
 * Lays out copies of a sample tile in a scroll view and swaps the view for a spinner or an error
 * text. initUIElements finds the nodes and takes the sample out of the view; it must run before
 * repopulateTiles, which removes the old tiles, sizes the content, then creates, places and fills
 * each tile. The callbacks supply counts, margins and tile contents, and the getters provide
 * defaults for missing ones. Tiles are addressed by their index in the tiles list, which is also
 * the index passed to the callbacks.
 */
#include "app_core/ui_core/ZvScrollViewControllerNode.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/HeldTiles.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/Particles.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

template <typename T>
T ask(const std::function<T()>& callback, T otherwise) {
    return callback ? callback() : otherwise;
}

} // namespace

const std::string ZvScrollViewControllerNode::CONTROLLER_NODE_NAME = "scroll_view_controller_node";

engine::RefPtr<ZvScrollViewControllerNode> ZvScrollViewControllerNode::create() {
    return engine::makeAndInit<ZvScrollViewControllerNode>();
}

bool ZvScrollViewControllerNode::init() {
    return ZvBaseControllerNode::init();
}

void ZvScrollViewControllerNode::initUIElements() {
    // These pointers belong to the previous parent's nodes, so they are dropped before a new
    // search. The sample tile is kept on purpose.
    scrollView = nullptr;
    spinner = nullptr;
    spinnerText = nullptr;
    tiles.clear();
    filledBefore = false;
    if (!parent())
        return;

    scrollView = ZvUI::find<engine::ScrollView>(parent(), "scroll_view");
    if (!scrollView)
        engine::log("ZvScrollViewControllerNode: _scrollView is null");
    // The sample is removed from the view below, so a second search couldn't find it. The
    // reference from the first run is used instead.
    if (!sampleTile && scrollView)
        sampleTile = ZvUI::find<engine::Widget>(scrollView, "sample_tile", false);
    // The reference keeps the sample alive outside the tree. Left in the view, it would be
    // displayed beside its copies and could be removed as a tile.
    if (sampleTile)
        sampleTile->removeFromParent();
    else
        engine::log("ZvScrollViewControllerNode: _sampleTile is null");
    // Applies a choice made through setScrollBarEnabled before the view was known. Without such a
    // choice, the view keeps its own setting.
    if (scrollView && scrollBar)
        scrollView->setScrollBar(*scrollBar);

    spinner = ZvUI::findOptional(parent(), "spinner");
    spinnerText = ZvUI::findOptional<engine::Text>(parent(), "spinner_text");
    if (spinner)
        spinner->run(engine::forever(engine::rotateBy(1, 360)));
    // Remembers which effect the sample uses, so that addParticleToTile can create one for each
    // tile.
    if (const engine::Node* particles = ZvUI::findOptional(sampleTile, "particle_parent"))
        if (const auto* particle = dynamic_cast<engine::Particles*>(particles->child("tile_particle")))
            tileParticleFile = particle->file();
}

void ZvScrollViewControllerNode::repopulateTiles() {
    // Nothing is changed while this returns true. It receives a lambda that can call this method
    // again.
    if (mustWaitForFinger(this, scrollView, [this] { repopulateTiles(); }))
        return;
    removeAllTiles();
    if (beforeRepopulateCallback)
        beforeRepopulateCallback();
    if (!scrollView || !sampleTile)
        return;
    // Undoes the shrinking of the previous fill before the size is read. Otherwise a longer list
    // would be measured against the shrunk view.
    if (fullSize)
        scrollView->setSize(*fullSize);
    fullSize.reset();

    const engine::Size tileSize = sampleTile->size();
    const engine::Vec2 step{tileSize.width + getHorizontalMargin(), tileSize.height + getVerticalMargin()};
    const engine::Vec2 start{getStartXPadding(), getStartYPadding()};
    const bool vertical = scrollView->direction() == engine::EDirection::VERTICAL;
    const bool horizontal = scrollView->direction() == engine::EDirection::HORIZONTAL;

    const engine::Size view = scrollView->size();
    engine::Size inner = view;
    // A reference into inner, so assigning to length changes the content size along the scroll
    // direction.
    float& length = vertical ? inner.height : inner.width;
    const float viewLength = length;
    // The length comes from the number of rows or columns, not of tiles, so the callbacks must
    // agree: 10 tiles in 3 columns need 4 rows. Each step includes a margin, also the last one.
    // With tiles 100 high, a margin of 5, paddings of 10 and 20 and 4 rows, the length is 10 + 20
    // + 4 * 105 = 450.
    length = vertical ? start.y + getEndYPadding() + step.y * static_cast<float>(getNumberOfRows())
                      : start.x + getEndXPadding() + step.x * static_cast<float>(getNumberOfColumns());
    if (!fitScrollViewToContent) {
        // Content shorter than the view is extended to fill it: 450 in a view of 600 becomes 600.
        // With fitScrollViewToContent, the view shrinks to 450 instead.
        length = std::max(length, viewLength);
    } else if (viewLength > length && (vertical || horizontal)) {
        fullSize = view;
        scrollView->setSize(inner);
    }
    if (std::exchange(filledBefore, true))
        scrollView->resizeInner(inner);
    else
        scrollView->setInnerSize(inner);

    // In a vertical list, row 0 is at the top of the content. In a horizontal one, the rows fill a band at the bottom.
    const float top = vertical ? inner.height - start.y : step.y * static_cast<float>(getNumberOfRows()) + start.y;
    // Other scroll directions get no tiles, but the callbacks before and after filling still run.
    const int count = vertical || horizontal ? numberOfTiles() : 0;
    for (int i = 0; i < count; ++i) {
        const auto tile = createNewTile(i);
        // The index still advances, so a missing tile leaves a gap and the others keep their
        // places.
        if (!tile)
            continue;
        // From here on, the scroll view owns the tile; the tiles list has plain pointers only.
        scrollView->addChild(tile);
        addParticleToTile(tile);

        // A vertical list is filled row by row, a horizontal one column by column.
        const bool hasLines = static_cast<bool>(vertical ? numberOfColumnsCallback : numberOfRowsCallback);
        // Without a callback for the lines, each line has one tile. If the callback returns 0, all
        // tiles go into a single line, which also avoids a division by 0.
        const int perLine = !hasLines ? 1 : vertical ? getNumberOfColumns() : getNumberOfRows();
        // In a vertical list with 3 columns, tile 7 gets within = 1 and line = 2, so it is in
        // column 1 of row 2.
        const int within = perLine == 0 ? i : i % perLine;
        const int line = perLine == 0 ? 0 : i / perLine;
        const auto column = static_cast<float>(vertical ? within : line);
        const auto row = static_cast<float>(vertical ? line : within);
        // The half step gives the middle of the cell. With steps of 100 x 105, a left padding of
        // 10 and top = 440, column 1 of row 2 is at x = 10 + 150 = 160 and y = 440 - 262.5 =
        // 177.5.
        tile->setPosition(start.x + step.x * (column + 0.5f), top - step.y * (row + 0.5f));
        repopulateTile(i);
        // Comes after repopulateTile, because the texts have their final content only then.
        ZvUI::scaleToFitUITextRecursiveUsingComExtension(tile, false);
    }
    if (afterRepopulateCallback)
        afterRepopulateCallback();
}

void ZvScrollViewControllerNode::removeAllTiles() {
    // Iterates over a copy of the list, since removeChild changes the original.
    if (scrollView)
        for (const auto& child : std::vector(scrollView->children()))
            if (isTile(child))
                scrollView->removeChild(child);
    // The plain pointers must not outlive the tiles that were just removed.
    tiles.clear();
}

engine::RefPtr<engine::Node> ZvScrollViewControllerNode::createNewTile(int index) {
    if (!sampleTile)
        return nullptr;
    engine::RefPtr<engine::Node> tile;
    if (createTileCallback)
        tile = createTileCallback(sampleTile, index);
    else
        tile = sampleTile->clone();
    // Store the designed widths of the sample's texts before translating them.
    ZvUI::initComExtensionRecursive(tile);
    ZvUI::translateAndFit(tile);
    // Stored even if the callback returned null, so that positions in the list stay equal to tile
    // indices. The list doesn't own the tile, so the caller has to keep the returned reference or
    // add the tile to a parent.
    tiles.push_back(tile);
    return tile;
}

// Does nothing if the sample had no particle file or the tile has no "particle_parent".
void ZvScrollViewControllerNode::addParticleToTile(engine::Node* tile) {
    engine::Node* spot = tileParticleFile.empty() ? nullptr : ZvUI::findOptional(tile, "particle_parent");
    const auto particles = spot ? engine::Particles::create(tileParticleFile) : nullptr;
    if (!particles)
        return;
    particles->setName("tile_particle");
    spot->addChild(particles);
}

void ZvScrollViewControllerNode::repopulateTile(int index) {
    engine::Node* tile = getTile(index);
    if (tile && populateTileCallback)
        populateTileCallback(tile, index);
}

// Only calls the populate callback again: the number of tiles, their positions and the fitting of
// their texts stay as they were.
void ZvScrollViewControllerNode::refreshAllExistingTiles() {
    for (int i = 0; i < static_cast<int>(tiles.size()); ++i)
        repopulateTile(i);
}

engine::Node* ZvScrollViewControllerNode::getTile(int index) const {
    return index >= 0 && index < static_cast<int>(tiles.size()) ? tiles[static_cast<size_t>(index)] : nullptr;
}

bool ZvScrollViewControllerNode::isTile(engine::Node* node) {
    return !isTileCallback || isTileCallback(node);
}

int ZvScrollViewControllerNode::getNumberOfRows() const {
    return ask(numberOfRowsCallback, 1);
}

int ZvScrollViewControllerNode::getNumberOfColumns() const {
    return ask(numberOfColumnsCallback, 1);
}

int ZvScrollViewControllerNode::numberOfTiles() const {
    return ask(numberOfTilesCallback, 3);
}

float ZvScrollViewControllerNode::getHorizontalMargin() const {
    return ask(horizontalMarginCallback, 0.0f);
}

float ZvScrollViewControllerNode::getVerticalMargin() const {
    return ask(verticalMarginCallback, 0.0f);
}

float ZvScrollViewControllerNode::getStartXPadding() const {
    return ask(startXPaddingCallback, 0.0f);
}

float ZvScrollViewControllerNode::getStartYPadding() const {
    return ask(startYPaddingCallback, 0.0f);
}

float ZvScrollViewControllerNode::getEndXPadding() const {
    return ask(endXPaddingCallback, 0.0f);
}

float ZvScrollViewControllerNode::getEndYPadding() const {
    return ask(endYPaddingCallback, 0.0f);
}

// The choice is stored as well, so it also works before initUIElements has found the view.
void ZvScrollViewControllerNode::setScrollBarEnabled(bool enabled) {
    scrollBar = enabled;
    if (scrollView)
        scrollView->setScrollBar(enabled);
}

void ZvScrollViewControllerNode::showSpinner(const std::string& textKey) {
    showStatus(true, textKey);
}

void ZvScrollViewControllerNode::showError(const std::string& textKey) {
    showStatus(false, textKey);
}

// The list is hidden even if there is no spinner. The spinner and its text are used as a pair: if
// one is missing, the other isn't touched.
void ZvScrollViewControllerNode::showStatus(bool spinning, const std::string& textKey) {
    if (scrollView)
        scrollView->setVisible(false);
    if (!spinner || !spinnerText)
        return;
    spinner->setVisible(spinning);
    spinnerText->setVisible(true);
    spinnerText->setString(translated(textKey));
}

// Reverses both showSpinner and showError, so call it when the tiles should be visible again;
// repopulateTiles doesn't do this.
void ZvScrollViewControllerNode::hideSpinner() {
    if (scrollView)
        scrollView->setVisible(true);
    if (!spinner || !spinnerText)
        return;
    spinner->setVisible(false);
    spinnerText->setVisible(false);
}
