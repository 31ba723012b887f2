#pragma once

#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"

class InAppItemV2;
class ShopItem;
class ZvScrollViewControllerNode;
class ZvTabsControllerNode;
class ZvTimerControllerNode;

// The shop: items for the profile that cost chips or gems, and packs of chips and gems for money.
class ShopMainPopup : public SlideInPopup {
public:
    enum class EShopMainPopupTab : int32_t { FEATURED = 0, ITEM_SHOP = 1, CHIPS = 2, GEMS = 3 };

    // Opens the shop at its first tab. Without a connection, it tells the player and returns null.
    static engine::RefPtr<ShopMainPopup> show();
    // Opens the shop at this tab.
    static void showTab(EShopMainPopupTab tab);
    // Shows the activity indicator for half a second, then opens the shop.
    static void showAfterActivityIndicator(EShopMainPopupTab tab);
    static engine::RefPtr<ShopMainPopup> create();

    void goToTab(EShopMainPopupTab tab);
    EShopMainPopupTab getCurrentTab() const;
    // These convert between tabs and the names of their nodes. An unknown tab has an empty name, and an unknown name
    // stands for CHIPS.
    static std::string getNodeNameForTab(EShopMainPopupTab tab);
    static std::string getNodeNameForPanel(EShopMainPopupTab tab);
    static EShopMainPopupTab getTabEnumFromTabName(const std::string& name);

    void updateCurrencyUserBalanceUI();
    void updateFameRelatedUI();
    // Starts the countdown to the next items.
    void updateTimer();
    void initSignalsAndCallbacks();

    // Packs
    void populateChipsGemsScrollView(engine::Node* panel, ECurrency currency);
    // Returns false once the player has bought the starter pack, since it's sold only once.
    static bool shouldShowStarterPack();
    static void checkAndShowStarterPackPopup();

    // Items for the profile

    // If `repopulate` is set, rebuilds the tiles. Otherwise only updates which items the player owns.
    void updateCollectableScrolls(bool repopulate);
    void updateCollectableScrollView(engine::Node* panel, EShopMainPopupTab tab, bool repopulate);
    std::vector<int32_t> filterShopItemIDsForUserEligibility(const std::vector<int32_t>& ids) const;
    void updateCollectableTile(engine::Node* tile, const std::shared_ptr<ShopItem>& item, bool full);
    // Shows the item's price. Returns true if there is nothing left to pay, because the player already owns its
    // rewards.
    static bool updatePriceOnButton(const ShopItem& item, engine::Node* node);
    // Returns the sum of all prices that are in the same currency as the first one. If `skipOwned` is set, leaves out
    // the prices of rewards that the player already owns.
    static std::shared_ptr<GenericPrize> getFinalPrice(const GenericPrize::Prizes& prices,
                                                       const GenericPrize::Prizes& rewards, bool skipOwned);
    static bool doUserOwnsTheCollectable(const std::shared_ptr<GenericPrize>& prize);
    // Returns whether the list of what the player owns has arrived. Until then, no items are offered or sold.
    static bool isKnownWhatUserOwns();
    static void updateCollectableNameAndType(engine::Node* node, const GenericPrize& prize);
    void showCollectableBuyPreviewPopup(const std::shared_ptr<ShopItem>& item);
    static void showRewardPopup(const std::shared_ptr<ShopItem>& item);

    bool init() override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;

protected:
    void dropCallbacks() override;

private:
    // Selects the tab's items, which depend on the player's current progress.
    void setUpItems(engine::Node* panel, EShopMainPopupTab tab);
    void fillTile(engine::Node* tile, const ShopItem& item);
    void onTileTap(const std::shared_ptr<ShopItem>& item, bool isOwned);
    void buy(const std::shared_ptr<ShopItem>& item, SlideInPopup* preview);
    // Updates the tiles of chips and gems, since the server's list may have changed the packs.
    void refreshPacks();
    void rebuildChips();

    ZvTabsControllerNode* tabs = nullptr;
    ZvTimerControllerNode* timer = nullptr;
    // True while tiles are built, false while they are only updated.
    bool fillsTiles = true;
    // Keeps the discounts from when the shop opened, so that players get what the tiles say.
    std::optional<StoreDiscountSaleManager::Snapshot> discounts;
};
