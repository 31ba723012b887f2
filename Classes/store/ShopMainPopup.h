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

    // On the first tab. Null without a connection, which the player is told.
    static engine::RefPtr<ShopMainPopup> show();
    // Both steps in one.
    static void showTab(EShopMainPopupTab tab);
    // Covers the half second that the shop takes to open.
    static void showAfterActivityIndicator(EShopMainPopupTab tab);
    static engine::RefPtr<ShopMainPopup> create();

    void goToTab(EShopMainPopupTab tab);
    EShopMainPopupTab getCurrentTab() const;
    // Empty for a tab that doesn't exist; CHIPS for a name that doesn't.
    static std::string getNodeNameForTab(EShopMainPopupTab tab);
    static std::string getNodeNameForPanel(EShopMainPopupTab tab);
    static EShopMainPopupTab getTabEnumFromTabName(const std::string& name);

    void updateCurrencyUserBalanceUI();
    void updateFameRelatedUI();
    // Until the next items come.
    void updateTimer();
    void initSignalsAndCallbacks();

    // Packs.
    void populateChipsGemsScrollView(engine::Node* panel, ECurrency currency);
    // The starter pack is sold once.
    static bool shouldShowStarterPack();
    static void checkAndShowStarterPackPopup();

    // Items. With the flag the tiles are made anew, without it only what the player owns is looked up again.
    void updateCollectableScrolls(bool repopulate);
    void updateCollectableScrollView(engine::Node* panel, EShopMainPopupTab tab, bool repopulate);
    std::vector<int32_t> filterShopItemIDsForUserEligibility(const std::vector<int32_t>& ids) const;
    void updateCollectableTile(engine::Node* tile, const std::shared_ptr<ShopItem>& item, bool full);
    // True when nothing is left to pay.
    static bool updatePriceOnButton(const ShopItem& item, engine::Node* node);
    // Of all prices in the first one's currency.
    static std::shared_ptr<GenericPrize> getFinalPrice(const GenericPrize::Prizes& prices,
                                                       const GenericPrize::Prizes& rewards, bool skipOwned);
    static bool doUserOwnsTheCollectable(const std::shared_ptr<GenericPrize>& prize);
    // Before it is known what he owns nothing is offered or sold.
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
    // Which items the tab shows, by what the player has now.
    void setUpItems(engine::Node* panel, EShopMainPopupTab tab);
    void fillTile(engine::Node* tile, const ShopItem& item);
    void onTileTap(const std::shared_ptr<ShopItem>& item, bool isOwned);
    void buy(const std::shared_ptr<ShopItem>& item, SlideInPopup* preview);
    void rebuildChips();

    ZvTabsControllerNode* tabs = nullptr;
    ZvTimerControllerNode* timer = nullptr;
    // While tiles are made, and not only brought up to date.
    bool fillsTiles = true;
    // What a tile says is what the player gets.
    std::optional<StoreDiscountSaleManager::Snapshot> discounts;
};
