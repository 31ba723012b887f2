/*
 * Fills a horizontal list with one tile for each entry of a fixed array of variations. The base
 * class asks for the number of tiles and for each tile by its index; a refresh makes it build them
 * again.
 */
#include "Classes/lobby/GameVariationSelectionScrollView.h"

#include "Classes/lobby/GameVariationTile.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"

namespace {

// The variations in their order on the screen.
constexpr EGameVariation variations[] = {EGameVariation::TPT_AK47, EGameVariation::TPT_MUFLIS,
                                         EGameVariation::TPT_TJQKA, EGameVariation::TPT_JOKER};

} // namespace

engine::RefPtr<GameVariationSelectionScrollView>
GameVariationSelectionScrollView::create(const engine::RefPtr<engine::ScrollView>& view) {
    const auto list = engine::make<GameVariationSelectionScrollView>();
    return list->init(view) ? list : nullptr;
}

bool GameVariationSelectionScrollView::init(const engine::RefPtr<engine::ScrollView>& view) {
    // Read the anchor before the base class takes over the view, so that the list can stand where
    // the view stood. The check only avoids reading from a null view.
    const engine::Vec2 anchorInFile = view ? view->anchor() : engine::Vec2{};
    if (!BaseScrollViewWithSpinner::init(view))
        return false;
    setAnchor(anchorInFile);
    innerScrollView->setScrollBar(false);
    return true;
}

int GameVariationSelectionScrollView::numberOfTiles() {
    return static_cast<int>(std::size(variations));
}

// The index isn't checked, so it must be from 0 to 3; 1 gives TPT_MUFLIS. Each tile gets its own
// clone of the sample.
engine::RefPtr<engine::Widget> GameVariationSelectionScrollView::createNewTile(int index) {
    return GameVariationTile::create(engine::as<engine::ImageView>(sampleTile->clone()),
                                     variations[static_cast<size_t>(index)]);
}

bool GameVariationSelectionScrollView::isTile(engine::Node* node) {
    return dynamic_cast<GameVariationTile*>(node) != nullptr;
}

// The flag has no effect: the variations are constants, so there is nothing to wait for.
void GameVariationSelectionScrollView::checkDataAndRefreshUI(bool) {
    hideSpinner();
    repopulateTiles();
}
