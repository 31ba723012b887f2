/*
 * Builds the tiles of a horizontal store list from a vector of items. The list has one tile more
 * than there are items, and createNewTile() turns a tile index into either an item or the
 * invitation.
 */
#include "Classes/store/PurchasePopupScrollView.h"

#include "Classes/store/InAppItemV2.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"

engine::RefPtr<PurchasePopupScrollView> PurchasePopupScrollView::create(const engine::RefPtr<engine::ScrollView>& view,
                                                                        const std::vector<const InAppItemV2*>& items) {
    const auto list = engine::make<PurchasePopupScrollView>();
    list->items = items;
    return list->init(view) ? list : nullptr;
}

engine::RefPtr<engine::Widget> PurchasePopupScrollView::createNewTile(int index) {
    // The tile that invites a friend comes first, or second if the first item is the VIP membership.
    const int invitation = !items.empty() && items.front()->getType() == EInAppType::VIP_MEMBERSHIP ? 1 : 0;
    // Tiles after the invitation take the item one place earlier. With the VIP membership first,
    // index 0 gives items[0], index 1 the invitation and index 2 items[1].
    const InAppItemV2* item = index == invitation ? nullptr : items[static_cast<size_t>(index - (index > invitation))];
    const auto tile = PurchasePopupTile2::create(engine::as<engine::ImageView>(sampleTile->clone()), item);
    if (tile)
        tile->refreshUI();
    return tile;
}

bool PurchasePopupScrollView::isTile(engine::Node* node) {
    return dynamic_cast<PurchasePopupTile2*>(node) != nullptr;
}

void PurchasePopupScrollView::checkDataAndRefreshUI(bool) {
    hideSpinner();
    repopulateTiles();
}
