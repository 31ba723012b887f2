#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"

#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/SagaMapManager.h"

namespace {

// Popups that a message can open, by their numbers.
enum EPopup : int64_t { SHOP = 2, WORLD_TOUR = 10003, SITNGO_EVENT = 10004 };
constexpr std::pair<int64_t, EDestination> destinations[] = {
    {SHOP, EDestination::SHOP},
    {5, EDestination::EDIT_NAME},
    {6, EDestination::PROFILE_PICTURES},
    {7, EDestination::DAILY_BONUS},
    {9, EDestination::FRIENDS},
    {WORLD_TOUR, EDestination::WORLD_TOUR},
    {SITNGO_EVENT, EDestination::SITNGO_EVENT},
};
// The shop's tabs, indexed by their numbers in messages.
constexpr EDestination tabsOfShop[] = {EDestination::SHOP_FEATURED, EDestination::SHOP_ITEMS, EDestination::SHOP_CHIPS,
                                       EDestination::SHOP_GEMS};

SaleInAppItemV2* runningSaleOf(const InboxFeatureTileSpec& tile) {
    SaleInAppItemV2* sale = SaleManager::getInstance().getOneActiveSale();
    return sale && sale->getProductId() == tile.miscStr1 ? sale : nullptr;
}

bool isPopupAvailable(int64_t popup) {
    switch (popup) {
    case SHOP:
        return StoreDiscountSaleManager::getInstance().isStoreDiscountRunning();
    case SITNGO_EVENT:
        return Destinations::isThere(EDestination::SITNGO_EVENT);
    case WORLD_TOUR:
        return Destinations::isThere(EDestination::WORLD_TOUR) &&
               SagaMapManager::getInstance().shouldShowEventRelatedInboxTile();
    default:
        return true;
    }
}

void openPopup(const InboxFeatureTileSpec& tile) {
    if (tile.popupID == SHOP && tile.miscNumber1 >= 0 && tile.miscNumber1 < std::ssize(tabsOfShop)) {
        Destinations::open(tabsOfShop[tile.miscNumber1]);
        return;
    }
    for (const auto& [number, name] : destinations)
        if (number == tile.popupID)
            Destinations::open(name);
}

} // namespace

std::shared_ptr<GameSpecificInboxTileActionHandler> GameSpecificInboxTileActionHandler::createInstance() {
    const auto handler = std::make_shared<GameSpecificInboxTileActionHandler>();
    setInstance(handler);
    return handler;
}

bool GameSpecificInboxTileActionHandler::canShowTile(const Tile& tile) {
    if (!InboxTileActionHandler::canShowTile(tile))
        return false;
    switch (tile->tileType) {
    case EInboxTileType::REWARD_FROM_SERVER:
        // If the gift is from before the player cleared the app's data, this call marks it as collected.
        InboxFeaturePreferenceDataManager::getInstance().isTileRewardCollected(tile);
        return true;
    case EInboxTileType::OPEN_SALE_POPUP:
        return runningSaleOf(*tile) != nullptr;
    case EInboxTileType::OPEN_POPUP_BY_ID:
        return isPopupAvailable(tile->popupID);
    default:
        return true;
    }
}

void GameSpecificInboxTileActionHandler::onTileButtonClick(const Tile& tile) {
    SaleInAppItemV2* sale = tile->tileType == EInboxTileType::OPEN_SALE_POPUP ? runningSaleOf(*tile) : nullptr;
    if (sale)
        SalePopupNew::show(sale);
    else if (tile->tileType == EInboxTileType::OPEN_POPUP_BY_ID)
        openPopup(*tile);
    else
        InboxTileActionHandler::onTileButtonClick(tile);
}
