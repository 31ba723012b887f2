#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"

#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/ProfilePicSelectionPopup.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/WorldTourPopup.h"

namespace {

// Popups that a message can open.
enum EPopup : int64_t {
    SHOP = 2,
    EDIT_NAME = 5,
    PICTURES = 6,
    DAILY_BONUS = 7,
    SOCIAL = 9,
    WORLD_TOUR = 10003,
    SITNGO_EVENT = 10004,
};

SaleInAppItemV2* runningSaleOf(const InboxFeatureTileSpec& tile) {
    SaleInAppItemV2* sale = SaleManager::getInstance().getOneActiveSale();
    return sale && sale->getProductId() == tile.miscStr1 ? sale : nullptr;
}

bool isPopupAvailable(int64_t popup) {
    switch (popup) {
    case SHOP:
        return StoreDiscountSaleManager::getInstance().isStoreDiscountRunning();
    case SITNGO_EVENT:
        return SitNGoEventDataManager::getInstance().shouldShowTileOnDashboard();
    case WORLD_TOUR:
        return SagaMapManager::getInstance().shouldShowTileOnDashboard() &&
               SagaMapManager::getInstance().shouldShowEventRelatedInboxTile();
    default:
        return true;
    }
}

void openShop(int64_t tab) {
    using Tab = ShopMainPopup::EShopMainPopupTab;
    constexpr Tab tabs[] = {Tab::FEATURED, Tab::ITEM_SHOP, Tab::CHIPS, Tab::GEMS};
    const auto shop = ShopMainPopup::show();
    if (shop && tab >= 0 && tab < static_cast<int64_t>(std::size(tabs)))
        shop->goToTab(tabs[tab]);
}

void openDailyBonus() {
    if (const auto popup = DailyBonusPopup::show())
        popup->setClaimCallback([bonus = popup.get()] { giveDailyBonus(*bonus); });
}

void openPopup(const InboxFeatureTileSpec& tile) {
    switch (tile.popupID) {
    case SHOP:
        openShop(tile.miscNumber1);
        break;
    case EDIT_NAME:
        EditUserNamePopupV2::show();
        break;
    case PICTURES:
        ProfilePicSelectionPopup::show();
        break;
    case DAILY_BONUS:
        openDailyBonus();
        break;
    case SOCIAL:
        SocialPopupMain::show({});
        break;
    case WORLD_TOUR:
        WorldTourPopup::showPopupOrError();
        break;
    case SITNGO_EVENT:
        SitNGoAndChaadarUIHelper::getInstance().showEventBuyInPopupOrHowTo();
        break;
    default:
        break;
    }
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
        // It may find the gift out of date and mark it.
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
