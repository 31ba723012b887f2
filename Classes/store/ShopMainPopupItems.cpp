#include "Classes/store/LowMoneyPopup.h"
#include "Classes/store/ShopItemConfig.h"
#include "Classes/store/ShopItemDataManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/UserEligibilityCheckHelper.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/HeldTiles.h"
#include "app_core/ui_core/ZvDownloadableImageController.h"
#include "app_core/ui_core/ZvMultiImageDownloadIndicatorController.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

// The items of the shop: its first two tabs, the prices, and buying.

using zvui::GenericTwoButtonPopupV2;

namespace {

const std::string files = "csd_resources/feature_shop/csd/";
const std::string pictures = "csd_resources/feature_shop/images/";
constexpr const char* noPicture = "csd_resources/ui/common/fill_transperant.png";
constexpr const char* collectablePlaceholder =
    "csd_resources/feature_pofile_banner/images/collectables/sample_character1_small.png";
constexpr const char* buyButton = "tile_button";
constexpr int textLayouts = 5;
constexpr int pictureLayouts = 3;
constexpr float rowGap = 5;
constexpr float firstTilePadding = 5;

using Reward = std::shared_ptr<GenericPrize>;

bool isCollectable(const Reward& prize) {
    return prize && prize->type == GenericPrize::EType::COLLECTABLE_V2;
}

void showCollectables(engine::Node* panel, const GenericPrize::Prizes& rewards) {
    for (const Reward& reward : rewards) {
        if (!isCollectable(reward))
            continue;
        for (const char* name : {"shadow_coll_img", "coll_img"})
            for (engine::Node* image : ZvUI::findAllNodesWithName(panel, name))
                if (const auto picture = CollectablePicture::show(dynamic_cast<engine::ImageView*>(image),
                                                                  reward->prizeID, collectablePlaceholder))
                    picture->adjustSizeAccordingToTextureAspectRatio();
    }
}

void showDownloads(engine::Node* tile, const char* content) {
    ZvMultiImageDownloadIndicatorController::createUIAndController(tile, files + "shop_panel_download_anim.csb", "",
                                                                   content);
}

void write(engine::Node* node, const std::string& name, const std::string& text) {
    ZvUI::setuiTextRecursive(node, name, text, true, true);
}

// Shows the currency's icon and the amount.
void writePrice(engine::Node* node, const GenericPrize& price, const std::string& suffix) {
    ZvUI::setuiImageTextureRecursive(node, "cost_image_icon" + suffix,
                                     AssetPathHelper::getIconPathForCurrency(ECurrency{price.prizeID}, 1), true);
    write(node, "cost_amount_text" + suffix, shortAmount(price.amount));
}

// Adds a row of tiles to a panel. All lists of items use it.
template <typename MakeTile>
ZvScrollViewControllerNode* setUpRow(engine::Node* panel, size_t count, MakeTile makeTile) {
    return ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(
        panel, [&](ZvScrollViewControllerNode* controller) {
            controller->setScrollBarEnabled(false);
            // If there are only a few tiles, centre them.
            controller->fitScrollViewToContent = true;
            controller->horizontalMarginCallback = [] { return 0.0f; };
            controller->verticalMarginCallback = [] { return rowGap; };
            controller->startXPaddingCallback = [] { return firstTilePadding; };
            controller->numberOfTilesCallback =
                controller->numberOfColumnsCallback = [count] { return static_cast<int>(count); };
            controller->createTileCallback = makeTile;
        });
}

std::string rewardFile(const Reward& reward) {
    const ECollectableTypeV2 type = isCollectable(reward)
                                        ? CollectableIDHelper::getInstance().getCollectableType(reward->prizeID)
                                        : ECollectableTypeV2::UNKNOWN;
    return files + (type == ECollectableTypeV2::PROFILE_BANNER      ? "shop_tile_reward_popup_banner.csb"
                    : type == ECollectableTypeV2::PROFILE_CHARACTER ? "shop_tile_reward_popup_character.csb"
                                                                    : "shop_tile_reward_popup_header.csb");
}

engine::RefPtr<engine::Node> makeRewardTile(const Reward& reward, const std::string& enter, const std::string& then) {
    const std::string file = rewardFile(reward);
    const auto tile = ZvUI::createNodeFromTessel(file);
    if (!tile || !reward)
        return tile;
    tile->setAnchor({0.5f, 0.5f});
    CollectablePicture::show(ZvUI::find<engine::ImageView>(tile, "collectable_image"), reward->prizeID,
                             collectablePlaceholder);
    ZvUI::findAndSetNodeVisible(tile, "owned_panel", ShopMainPopup::doUserOwnsTheCollectable(reward));
    // Remove the sample texts of the scene file.
    for (const char* name : {"collectable_name", "collectable_type"})
        ZvUI::setuiTextRecursive(tile, name, "");
    ShopMainPopup::updateCollectableNameAndType(tile, *reward);
    ZvUI::runRepeatOrNonRepeatAnim(tile, file, true, !then.empty(), enter, then);
    showDownloads(tile, "collectable_image");
    return tile;
}

// Opens a popup that shows an item's rewards, without the usual buttons.
engine::RefPtr<GenericTwoButtonPopupV2> showItemPopup(const std::string& file) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(files + file);
    if (!popup)
        return nullptr;
    popup->closeOnBack = false;
    const engine::Size screen = AppConfig::Ins().screenSize;
    ZvUI::alignNodeToFullScreenRight(ZvUI::findNodeWithName(popup, "panel_right_align"), screen);
    ZvUI::alignNodeToFullScreenLeft(ZvUI::findNodeWithName(popup, "panel_left_align"), screen);
    return popup;
}

} // namespace

// The two tabs with items

void ShopMainPopup::updateCollectableScrolls(bool repopulate) {
    for (const EShopMainPopupTab tab : {EShopMainPopupTab::FEATURED, EShopMainPopupTab::ITEM_SHOP})
        updateCollectableScrollView(ZvUI::findNodeWithName(this, getNodeNameForPanel(tab)), tab, repopulate);
}

void ShopMainPopup::setUpItems(engine::Node* panel, EShopMainPopupTab tab) {
    const auto config = ShopItemDataManager::getInstance().getShopItemConfig();
    std::vector<int32_t> ids;
    if (config)
        if (const auto listed = config->tabShopItemMap.find(static_cast<int32_t>(tab));
            listed != config->tabShopItemMap.end())
            ids = filterShopItemIDsForUserEligibility(listed->second);

    const std::string file =
        files + (tab == EShopMainPopupTab::FEATURED ? "shop_tile_featured.csb" : "shop_tile_item_shop.csb");
    auto* list = setUpRow(panel, ids.size(), [file](engine::Widget*, int) -> engine::RefPtr<engine::Node> {
        const auto root = ZvUI::createNodeFromTessel(file);
        if (!root || root->children().empty())
            return nullptr;
        engine::RefPtr<engine::Node> tile = root->children().front();
        tile->removeFromParent();
        return tile;
    });
    if (list)
        list->populateTileCallback = [this, ids, config](engine::Node* tile, int index) {
            if (index >= 0 && index < static_cast<int>(ids.size()))
                updateCollectableTile(tile, config->getShopItemByID(ids[static_cast<size_t>(index)]), fillsTiles);
        };
}

void ShopMainPopup::updateCollectableScrollView(engine::Node* panel, EShopMainPopupTab tab, bool repopulate) {
    auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel);
    if (!list)
        return;
    // Select the items only for new tiles. Existing tiles keep theirs, even if the player may no longer buy one of
    // them.
    if (repopulate) {
        const auto again = [this, panel, tab] { updateCollectableScrollView(panel, tab, true); };
        if (mustWaitForFinger(list, list->getScrollView(), again))
            return;
        setUpItems(panel, tab);
    }
    fillsTiles = repopulate;

    const auto state = CDNCentralConfigManager::getInstance().getDataState(ECDNConfigType::SHOP_ITEM_CONFIG);
    const RestAPIDataState& own =
        UserCollectableManagerV2::getInstance().getDSForUserCollectables(UserDetailManager::localUserId());
    if (state && state->isDataReady() && own.hasCome()) {
        list->hideSpinner();
        if (repopulate)
            list->repopulateTiles();
        else
            list->refreshAllExistingTiles();
    } else if (state && (state->isFetching || (state->isDataReady() && own.isFetching))) {
        list->showSpinner("Fetching Data From Server...");
    } else {
        list->showError("Couldn't Connect To Server...");
    }
}

std::vector<int32_t> ShopMainPopup::filterShopItemIDsForUserEligibility(const std::vector<int32_t>& ids) const {
    std::vector<int32_t> eligible;
    const auto config = ShopItemDataManager::getInstance().getShopItemConfig();
    if (!config)
        return eligible;
    for (const int32_t id : ids) {
        const auto item = config->getShopItemByID(id);
        if (item && UserEligibilityCheckHelper::getInstance().doAllCriteriaMatch(item->getEligibilityCriteriaMap()))
            eligible.push_back(id);
    }
    return eligible;
}

// The tile of an item

void ShopMainPopup::updateCollectableTile(engine::Node* tile, const std::shared_ptr<ShopItem>& item, bool full) {
    if (!tile || !item || item->rewards.empty())
        return;
    if (full)
        fillTile(tile, *item);
    const bool isOwned = updatePriceOnButton(*item, tile);
    ZvUI::findAndSetNodeVisible(tile, "buy_button_pannel", !isOwned);
    ZvUI::findAndSetNodeVisible(tile, "owned_panel", isOwned);
    showDownloads(tile, "coll_panel_parent");
    ZvUI::findAndAttachTesselButton(
        tile, buyButton, [this, item, isOwned](engine::Widget*) { onTileTap(item, isOwned); }, 0);
    ZvUI::adjustAllListViewsSizeWithPrefix(tile, "listview_text.*");
}

void ShopMainPopup::fillTile(engine::Node* tile, const ShopItem& item) {
    if (const std::string ground = item.getStringFromStringMap("tile_local_image", ""); !ground.empty())
        ZvUI::setuiImageTextureRecursive(tile, "tile_image_local", pictures + ground);
    const std::string downloaded = item.getStringFromStringMap("tile_cdn_image", "");
    ZvUI::findAndSetNodeVisible(tile, "tile_image_cdn", !downloaded.empty());
    if (!downloaded.empty())
        ZvDownloadableImageController::createAndAddChildToImage(ZvUI::find<engine::ImageView>(tile, "tile_image_cdn"),
                                                                downloaded, noPicture);

    const int64_t textLayout = item.getInt64FromMap("bottom_text_format", 1);
    for (int i = 1; i <= textLayouts; ++i) {
        engine::Node* panel = ZvUI::findNodeWithName(tile, "btmtxt_panel_fmt" + std::to_string(i));
        if (!panel)
            continue;
        panel->setVisible(i == textLayout);
        for (const char* name : {"btm_text1", "btm_text2"})
            if (i == textLayout)
                write(panel, name, item.getStringFromStringMap(name, "ERROER"));
    }

    // Badges without a text are hidden.
    const auto showBadge = [&](const char* key, const std::string& panel, const std::string& label) {
        const std::string text = item.getStringFromStringMap(key, "");
        ZvUI::findAndSetNodeVisible(tile, panel, !text.empty());
        if (!text.empty())
            ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(tile, panel), label, text, true);
    };
    showBadge("tr_text_perc_off", "tr_panel_off", "tr_label_off");
    showBadge("tr_text_limited", "tr_panel_limited", "tr_label_limited");
    const std::string saving = item.getStringFromStringMap("tl_richtext_save", "");
    ZvUI::findAndSetNodeVisible(tile, "tl_panel_save", !saving.empty());
    if (!saving.empty())
        ZvUI::addRichTextInPlaceOfUIText(ZvUI::find<engine::Text>(tile, "tl_panel_save/tl_label_save"), saving);

    const int64_t pictureLayout = item.getInt64FromMap("coll_image_format", 1);
    for (int i = 1; i <= pictureLayouts; ++i) {
        engine::Node* panel = ZvUI::findNodeWithName(tile, "coll_panel_parent/coll_panel_type" + std::to_string(i));
        if (!panel)
            continue;
        panel->setVisible(i == pictureLayout);
        if (i == pictureLayout)
            showCollectables(panel, item.rewards);
    }
    ZvUI::translateAndFit(tile);
}

std::shared_ptr<GenericPrize> ShopMainPopup::getFinalPrice(const GenericPrize::Prizes& prices,
                                                           const GenericPrize::Prizes& rewards, bool skipOwned) {
    const int32_t currency = prices.empty() ? static_cast<int32_t>(ECurrency::GEMS) : prices.front()->prizeID;
    int64_t amount = 0;
    for (size_t i = 0; i < prices.size(); ++i) {
        const bool isPaid = skipOwned && i < rewards.size() && doUserOwnsTheCollectable(rewards[i]);
        if (!isPaid && prices[i]->prizeID == currency)
            amount += prices[i]->amount;
    }
    return std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, currency, amount);
}

bool ShopMainPopup::doUserOwnsTheCollectable(const Reward& prize) {
    return isCollectable(prize) && UserCollectableManagerV2::getInstance().owns(UserDetailManager::localUserId(),
                                                                                prize->prizeID) == EKnown::YES;
}

bool ShopMainPopup::isKnownWhatUserOwns() {
    return UserCollectableManagerV2::getInstance().getDSForUserCollectables(UserDetailManager::localUserId()).hasCome();
}

bool ShopMainPopup::updatePriceOnButton(const ShopItem& item, engine::Node* node) {
    const bool isOwned = getFinalPrice(item.prices, item.rewards, true)->amount == 0;
    writePrice(node, *getFinalPrice(item.prices, item.rewards, !isOwned), "");
    ZvUI::findAndSetNodeVisible(node, "panel_cost_without_cut", item.cutPrices.empty());
    ZvUI::findAndSetNodeVisible(node, "panel_cost_with_cut", !item.cutPrices.empty());
    writePrice(node, *getFinalPrice(item.cutPrices, item.rewards, !isOwned), "_cut");
    ZvUI::adjustAllListViewsSizeWithPrefix(node, "listview_text.*");
    return isOwned;
}

void ShopMainPopup::updateCollectableNameAndType(engine::Node* node, const GenericPrize& prize) {
    const auto collectable = prize.type == GenericPrize::EType::COLLECTABLE_V2
                                 ? UserCollectableManagerV2::getInstance().getCollectableById(prize.prizeID)
                                 : nullptr;
    if (!collectable)
        return;
    ZvUI::setuiTextRecursive(node, "collectable_name", collectable->name, false, true);
    ZvUI::setuiTextRecursive(node, "collectable_type", ECollectableTypeV2_toDisplayString(collectable->type), false,
                             true);
    ZvUI::translateAndFit(node);
}

// Buying

void ShopMainPopup::onTileTap(const std::shared_ptr<ShopItem>& item, bool isOwned) {
    if (isOwned)
        zvui::ToastUtils::show("You already own this item");
    else if (PlatformUtilities::isConnectedToInternet() && isKnownWhatUserOwns())
        showCollectableBuyPreviewPopup(item);
    else
        zvui::ToastUtils::show("Couldn't connect to the server!");
}

void ShopMainPopup::showCollectableBuyPreviewPopup(const std::shared_ptr<ShopItem>& item) {
    const auto popup = showItemPopup("shop_popup_preview.csb");
    if (!popup)
        return;
    updatePriceOnButton(*item, popup);
    if (item->rewards.size() <= 1) {
        ZvUI::setuiTextRecursive(popup, "bottom_text", "Get this item for ...");
        ZvUI::setuiTextRecursive(popup, "sub_title_text", "You get");
        ZvUI::translateAndFit(popup);
    }
    popup->attachButton(buyButton);
    // Keep the shop alive for the callback. At a table, the shop closes when chips arrive, but this popup may still be
    // open.
    popup->setClaimCallbackType2(
        [shop = engine::RefPtr<ShopMainPopup>(this), item, preview = popup.get()](engine::Widget* button) {
            if (button && button->name() == buyButton)
                shop->buy(item, preview);
        });
    if (auto* list = setUpRow(popup->getBgNode(), item->rewards.size(), [item](engine::Widget*, int index) {
            const Reward& reward = item->rewards[static_cast<size_t>(index)];
            return makeRewardTile(reward, doUserOwnsTheCollectable(reward) ? "enter_anim_owned" : "enter_anim", "");
        }))
        list->repopulateTiles();
}

void ShopMainPopup::buy(const std::shared_ptr<ShopItem>& item, SlideInPopup* preview) {
    const engine::RefPtr<SlideInPopup> held = preview;
    // Another account may have signed in since the preview opened.
    if (!isKnownWhatUserOwns())
        return zvui::ToastUtils::show("Couldn't connect to the server!");
    InsufficientBalanceError lack;
    {
        const GameUserPreferences::OneWrite write;
        lack = GenericPrizeClaimHelper::deductCost(getFinalPrice(item->prices, item->rewards, true));
        if (lack.type == EInsufficientBalanceErrorType::NONE)
            GenericPrizeClaimHelper::claimPrizeMultiple(item->rewards, ECurrencySource::UNKOWN);
    }
    if (lack.type == EInsufficientBalanceErrorType::NONE) {
        showRewardPopup(item);
        return preview->slideOut();
    }

    const engine::RefPtr<ShopMainPopup> shop = this;
    LowMoneyPopup::show(lack.currency, [shop, held, currency = lack.currency] {
        held->slideOut();
        const auto tab = currency == ECurrency::COIN ? EShopMainPopupTab::CHIPS : EShopMainPopupTab::GEMS;
        if (shop->isRunning())
            shop->goToTab(tab);
        else
            showTab(tab);
    });
}

void ShopMainPopup::showRewardPopup(const std::shared_ptr<ShopItem>& item) {
    const auto popup = showItemPopup("shop_popup_success.csb");
    if (!popup)
        return;
    if (auto* list = setUpRow(popup->getBgNode(), item->rewards.size(), [item](engine::Widget*, int index) {
            return makeRewardTile(item->rewards[static_cast<size_t>(index)], "enter_anim_owned_delay",
                                  "animation0_with_particle");
        }))
        list->repopulateTiles();
}
