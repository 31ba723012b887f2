/*
 * Draws one store tile and handles taps on it. The tile wraps a cloned layout and finds its parts
 * by node name, so the names here must match those in the layout. refreshUI() first hides the
 * optional parts, then shows those that suit the item, or the invitation if there is no item. Taps
 * go through click(), which pays directly, opens the referral destination or leads to the VIP
 * popup. The static methods need no tile and work on nodes that the caller passes in.
 */
#include "Classes/store/PurchasePopupTile2.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/store/VIPInfoSidePopup.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/ReferralFeatureConfig.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

// Name of the row that showExtraRewardsIfRequired() adds, by which its next call finds and removes
// it.
constexpr const char* rewardsName = "extra_rewards";

// The picture, and possibly a badge, for packs up to and including this amount.
struct Band {
    // Inclusive limit. The band starts just above the limit of the band before it.
    int64_t upTo;
    const char* picture;
    const char* badge = "";
};

// No amount exceeds this limit, so a table that ends with it has a picture for every amount.
constexpr int64_t anyAmount = std::numeric_limits<int64_t>::max();
// Limits must ascend, because showPicture() takes the first band that fits: 200,000 chips get
// chip_group_1 and 200,001 get chip_group_2. An amount above the last limit matches no band and
// gets no picture.
constexpr Band chipBands[] = {
    {200'000, "chip_group_1"},
    {500'000, "chip_group_2"},
    {2'000'000, "chip_group_3"},
    {10'000'000, "chip_group_4", "best_deal"},
    {20'000'000, "chip_group_5"},
    {100'000'000, "chip_group_6"},
    {300'000'000, "chip_group_7"},
    {600'000'000, "chip_group_8"},
    {1'500'000'000, "chip_group_9", "great_deal"},
};
// The pictures and badges must also be among those that refreshUI() hides. It goes through
// chipBands and gemBands but not this table, which works because each picture named here occurs in
// chipBands too.
constexpr Band teenPattiChipBands[] = {
    {7'500'000, "chip_group_1"},
    {15'000'000, "chip_group_2"},
    {45'000'000, "chip_group_3"},
    {120'000'000, "chip_group_4"},
    {250'000'000, "chip_group_5"},
    {450'000'000, "chip_group_6", "best_deal"},
    {anyAmount, "chip_group_7", "great_deal"},
};
// Limits ascend here as well: 51 gems still get gem_group_1, 52 get gem_group_2.
constexpr Band gemBands[] = {
    {51, "gem_group_1"}, {110, "gem_group_2"}, {250, "gem_group_3"}, {650, "gem_group_4"}, {anyAmount, "gem_group_5"},
};

// The returned span points into the constant tables above, so it stays valid. Currencies other
// than gems and coins give an empty span, in which showPicture() finds no band.
std::span<const Band> bandsFor(ECurrency currency) {
    if (currency == ECurrency::GEMS)
        return gemBands;
    if (currency != ECurrency::COIN)
        return {};
    if (isTeenPattiEdition())
        return teenPattiChipBands;
    return chipBands;
}

// Visits to the lobby before the VIP membership is offered automatically.
constexpr int visitsBeforeVip = 11;
// Minimum seconds between two automatic offers of the VIP membership, if the configuration has no value.
constexpr int64_t vipPause = 432000;

// Exactly one of these is visible on a tile with an item, as chosen by showButton(). The
// invitation hides them all.
constexpr const char* coloredButtons[] = {"buy_button_red", "buy_button_blue", "buy_button_vip",
                                          "buy_button_starter_pack"};
// These react to taps like the coloured buttons, but showButton() doesn't choose between them.
constexpr const char* otherBuyButtons[] = {"buy_button_with_price", "vip_button_with_price"};
constexpr const char* inviteButtons[] = {"refer_button", "refer_button_small"};
constexpr const char* helpButton = "help_button";

// Returns a percentage. updateCurrencyRelatedUI() treats 0 or less as no discount.
int32_t discountOf(const InAppItemV2* item) {
    return StoreDiscountSaleManager::getInstance().getPercentExtraChipsForProductId(item->getProductId(), true);
}

void pay(const InAppItemV2* item) {
    PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
}

// Gives an empty path for prizes that are neither a currency nor a collectable.
std::string pictureOf(const GenericPrize& prize) {
    switch (prize.type) {
    case GenericPrize::EType::CURRENCY:
        // For a currency, the prize's ID is the numeric value of the ECurrency.
        return AssetPathHelper::getIconPathForCurrency(ECurrency{prize.prizeID}, prize.amount);
    case GenericPrize::EType::COLLECTABLE_V2:
        return AssetPathHelper::getPathForCollectableV2Main(prize.prizeID);
    default:
        return "";
    }
}

// Returns null if the layout can't be created. The caller then leaves this reward out.
engine::RefPtr<engine::Node> makeReward(const GenericPrize& prize) {
    const auto reward = ZvUI::createNodeFromTessel("csd_resources/feature_shop/csd/shop_reward.csb");
    if (!reward)
        return nullptr;
    reward->setAnchor({0.5f, 0.5f});
    ZvUI::setuiImageTextureRecursive(reward, "currency_image", pictureOf(prize));
    ZvUI::setuiTextRecursive(reward, "amount", shortAmount(prize.amount, 4));
    if (auto* list = ZvUI::find<engine::ListView>(reward, "listview")) {
        // The order matters: the list shrinks or grows to its children, the reward takes over that
        // width, and only then can the list be placed by its anchor. In a reward 80 wide, a list
        // with anchor 0.5 goes to x = 40.
        ZvUI::adjustListViewSizeToFitChildren(list);
        reward->setSize({list->size().width, reward->size().height});
        list->setPositionX(reward->size().width * list->anchor().x);
    }
    return reward;
}

} // namespace

// Returns null if init() fails, which includes a null look.
engine::RefPtr<PurchasePopupTile2> PurchasePopupTile2::create(const engine::RefPtr<engine::ImageView>& look,
                                                              const InAppItemV2* item) {
    const auto tile = engine::make<PurchasePopupTile2>();
    return tile->init(look, item) ? tile : nullptr;
}

// Takes the size of the look and centres the look within it. The item is set here and nowhere
// else, so a tile keeps its item, or its lack of one, for life.
bool PurchasePopupTile2::init(const engine::RefPtr<engine::ImageView>& look, const InAppItemV2* offered) {
    if (!engine::Widget::init() || !look)
        return false;
    item = offered;
    setSize(look->size());
    setAnchor({0.5f, 0.5f});
    look->setAnchor({0.5f, 0.5f});
    look->setPosition(size().width / 2, size().height / 2);
    addChild(look);
    // Searches below this tile, so the look must have been added as a child before this is used.
    const auto attach = [this](const char* name) {
        ZvUI::attachTesselButton(ZvUI::findOptional<engine::Button>(this, name),
                                 [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    };
    std::ranges::for_each(coloredButtons, attach);
    std::ranges::for_each(otherBuyButtons, attach);
    std::ranges::for_each(inviteButtons, attach);
    attach(helpButton);
    return true;
}

void PurchasePopupTile2::show(const char* name, bool visible) {
    ZvUI::findAndSetNodeVisible(this, name, visible);
}

// Can be called again at any time: it hides what an earlier call may have shown before it decides
// anew.
void PurchasePopupTile2::refreshUI() {
    for (const auto bands : {std::span<const Band>(chipBands), std::span<const Band>(gemBands)}) {
        for (const Band& band : bands)
            show(band.picture, false);
    }
    for (const char* name : {"best_deal", "great_deal", "vip_group", helpButton, "refer_button", "refer_button_small",
                             "reward_panel", "chips_label"})
        show(name, false);
    if (!item)
        return showInvitation();
    showPicture();
    showTexts();
    showButton();
    updateCurrencyRelatedUI(item, this);
}

// The look is a copy of the same sample that the packs use, so the prices, discount panels and buy
// buttons have to be hidden here.
void PurchasePopupTile2::showInvitation() {
    for (const char* button : inviteButtons)
        show(button, true);
    const auto config = ReferralDataManager::getInstance().getConfig();
    if (engine::Node* button = ZvUI::findOptional(this, "refer_button")) {
        // Without a referral configuration, the amount is blanked and the chip next to it is
        // hidden, so that no reward is promised.
        ZvUI::setuiTextRecursive(button, "text",
                                 config ? shortAmount(config->getReferralRewardForSingleUserInvite()) : "", true);
        ZvUI::findAndSetNodeVisible(button, "chip", config != nullptr);
    }
    for (const char* name : {"price_label", "ui_with_discount", "ui_without_discount", "chips_label_after_discount",
                             "buy_button_with_price"})
        show(name, false);
    for (const char* button : coloredButtons)
        show(button, false);
}

// Only regular packs get a picture by amount, the chips label and the extra rewards. For the other
// types, the VIP group is shown, except for the starter pack of the shop.
void PurchasePopupTile2::showPicture() {
    if (item->getType() != EInAppType::RAGULAR) {
        show("vip_group", item->getType() != EInAppType::STARTER_PACK_SHOP);
        return;
    }
    const auto bands = bandsFor(item->getCurrency1());
    // Takes the first band whose limit isn't below the amount. Outside the Teen Patti edition,
    // 600,000 chips fail the limits of 200,000 and 500,000, fit 2,000,000 and get chip_group_3.
    const auto band = std::ranges::find_if(
        bands, [this](const Band& candidate) { return item->getCurrency1Amount() <= candidate.upTo; });
    if (band != bands.end()) {
        show(band->picture, true);
        show(band->badge, true);
    }
    show("chips_label", true);
    showExtraRewardsIfRequired(item, ZvUI::findOptional(this, "reward_panel"));
}

void PurchasePopupTile2::showTexts() {
    // Skips labels that the layout lacks, since not every look has all of them.
    const auto write = [](engine::Node* node, const char* name, const std::string& text) {
        if (ZvUI::findOptional(node, name))
            ZvUI::setuiTextRecursive(node, name, text, true, true);
    };
    const bool isVip = item->getType() == EInAppType::VIP_MEMBERSHIP;
    write(this, isVip ? "price_label_vip" : "price_label", translated(item->getPriceStr()));

    // Only gems get a unit after the amount. Chip amounts stand alone.
    const std::string unit = item->getCurrency1() == ECurrency::GEMS ? translated(" GEMS") : "";
    if (item->getType() == EInAppType::STARTER_PACK_SHOP) {
        // The starter pack brings two currencies, and its labels sit inside its own button. The
        // first currency is written as chips, the second as gems.
        engine::Node* button = ZvUI::findOptional(this, "buy_button_starter_pack");
        write(button, "chipss_label", shortAmount(item->getCurrency1Amount()) + translated(" CHIPS"));
        write(button, "gems_label", shortAmount(item->getCurrency2Amount()) + translated(" GEMS"));
    } else if (item->getType() == EInAppType::RAGULAR) {
        // Uses the same final amount as the discount panel in updateCurrencyRelatedUI(), so the
        // two figures agree.
        write(this, "chips_label_after_discount",
              shortAmount(StoreDiscountSaleManager::getInstance().getFinalAmountAfterDiscount(item, true)) + unit);
    }
}

void PurchasePopupTile2::showButton() {
    for (const char* button : coloredButtons)
        show(button, false);
    const bool isVip = item->getType() == EInAppType::VIP_MEMBERSHIP;
    // The order of the cases decides. The membership comes first, whatever its currency. Then any
    // item whose first currency isn't coins gets the blue button, and only coin items are told
    // apart by type.
    show(isVip                                     ? "buy_button_vip"
         : item->getCurrency1() != ECurrency::COIN ? "buy_button_blue"
         : item->getType() == EInAppType::RAGULAR  ? "buy_button_red"
                                                   : "buy_button_starter_pack",
         true);
    // The membership shows its price in price_label_vip, which showTexts() fills, so the usual
    // price and its button would be a second one.
    if (isVip) {
        show("buy_button_with_price", false);
        show("price_label", false);
    }
}

// Reacts only to the end of a touch, so that one tap doesn't act once for each phase. The sender's
// name decides what happens.
void PurchasePopupTile2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    const auto isOne = [sender](std::span<const char* const> names) {
        return std::ranges::find(names, sender->name()) != names.end();
    };
    if (sender->name() == helpButton) {
        VIPInfoSidePopup::show();
        GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::HAS_CLICKED_ON_VIP_ONFO_BUTTON, true);
    } else if (isOne(inviteButtons)) {
        Destinations::open(EDestination::REFERRAL);
    } else if (item && (isOne(coloredButtons) || isOne(otherBuyButtons))) {
        // The membership isn't paid for at once. Its popup explains it first, and the right button
        // there starts the payment.
        if (item->getType() == EInAppType::VIP_MEMBERSHIP)
            showVIPInfoPopup();
        else
            pay(item);
    }
}

// Doesn't depend on a tile: it offers the first membership in the manager's list and does nothing
// if there is none.
void PurchasePopupTile2::showVIPInfoPopup() {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::VIP_MEMBERSHIP);
    if (items.empty())
        return;
    // The button's callback below keeps this plain pointer, so the item must outlive the popup.
    const InAppItemV2* membership = items.front();
    const auto popup =
        zvui::GenericTwoButtonPopupV2::show({.right = "PURCHASE", .sceneFile = "csd_resources/VIP_info_popup.csb"});
    if (!popup)
        return;
    // The player's picture is an extra. If the layout has no place for it, the popup still works.
    if (engine::Node* place = ZvUI::findNodeWithName(popup, "profile_pic_node")) {
        const auto picture = ProfilePicSprite::create(1);
        picture->setNormalizedPosition({0.5f, 0.5f});
        picture->setScale(0.7f);
        picture->setNameVisible(false);
        picture->setGiftButtonVisible(false);
        picture->isGiftEnabled = false;
        const UserDetailManager& player = *UserDetailManager::inst();
        UserProfileUIHelper::showPicture(picture.get(), player.getFacebookIdForProfilePic(), player.getProfilePicId());
        place->addChild(picture);
    }
    // Replaces the PURCHASE text that the popup was created with by the price.
    popup->setRightButtonText(membership->getPriceStr());
    popup->setClaimCallbackType2([membership](engine::Widget* button) {
        // Both buttons report here, and only the right one pays.
        if (button && button->tag() == zvui::PopupButton::RIGHT)
            pay(membership);
    });
    // Close the popup as soon as the player is a member, so that they can't pay again. The store may report the
    // purchase late.
    ZvSignalConnectionControllerNode::listen(popup, SignalManager::onVIPMembershipGained,
                                             [shown = popup.get()] { shown->slideOut(); });
}

// Each condition has to hold: buying is allowed in the locale, the player isn't a member, has
// visited often enough, and hasn't had this offer recently.
void PurchasePopupTile2::checkAndShowPurchaseVIPPopup() {
    using namespace GameUserPreferencesKeys;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (AppConfig::isPurchaseBannedInLocale() || preferences.getBoolForKey(HAS_VIP_MEMBERSHIP, false))
        return;
    const int64_t configured = AppConfig::Ins().cool_down_period_between_two_vip_purchase_popup;
    // A configured value below 1 counts as missing. With 0, the pause is 432,000 seconds, which is
    // five days.
    const int64_t pause = configured >= 1 ? configured : vipPause;
    // The eleventh visit is the first that qualifies. The pause must be exceeded, so a moment
    // exactly as long ago as the pause is still too early.
    if (preferences.getNumberOfMainMenuVisits() < visitsBeforeVip ||
        GameClock::secondsSince(LAST_VIP_PURCHSE_POPUP_SEEN) <= pause)
        return;
    showVIPInfoPopup();
    // Only this automatic offer restarts the pause. Opening the popup by tapping a tile leaves the
    // stored moment alone.
    GameClock::setMomentToNow(LAST_VIP_PURCHSE_POPUP_SEEN);
}

// Works on any node and copes with missing panels. A regular pack shows exactly one of the two
// panels, depending on the discount, and other types show neither.
void PurchasePopupTile2::updateCurrencyRelatedUI(const InAppItemV2* item, engine::Node* node) {
    if (!item || !node)
        return;
    const int32_t percent = discountOf(item);
    const bool isPack = item->getType() == EInAppType::RAGULAR;
    const int64_t amount = item->getCurrency1Amount();
    const ECurrency currency = item->getCurrency1();
    // Visibility depends on the amount before the discount, even when the number shown is the one
    // after it. A pack without any of its first currency therefore hides the panel in both cases.
    const auto fill = [&](engine::Node* parent, const char* panelName, int64_t shown) {
        engine::Node* panel = ZvUI::findOptional(parent, panelName);
        checkAndSetVisiblityOfNode(panel, amount > 0);
        updateCurrencyText(panel, currency, shown);
    };

    engine::Node* plain = ZvUI::findOptional(node, "ui_without_discount");
    // The percentage is a whole number, so this condition and the one for the discounted panel
    // below never hold together and leave no gap between them.
    checkAndSetVisiblityOfNode(plain, isPack && percent <= 0);
    fill(plain, "currency_panel", amount);

    engine::Node* discounted = ZvUI::findOptional(node, "ui_with_discount");
    checkAndSetVisiblityOfNode(discounted, isPack && percent >= 1);
    if (!discounted)
        return;
    // Shows the old amount next to the new one: the first panel has the amount without the
    // discount, the second has the final amount.
    fill(discounted, "currency_panel_with_cut_off", amount);
    fill(discounted, "currency_panel", StoreDiscountSaleManager::getInstance().getFinalAmountAfterDiscount(item, true));
    ZvUI::setuiTextRecursive(discounted, "percent_off_label", Utils::intToString(percent) + " %");
}

// The steps build on each other. Texts are set and translated first, since they determine the
// widths, then the number is scaled to fit, the items are lined up, and the finished row is
// centred.
void PurchasePopupTile2::updateCurrencyText(engine::Node* panel, ECurrency currency, int64_t amount) {
    if (!panel)
        return;
    ZvUI::setuiTextRecursive(panel, "chips_label", shortAmount(amount, 3));
    // Written in English here and covered by the translation of the whole panel that follows.
    ZvUI::setuiTextRecursive(panel, "chips_text", currency == ECurrency::COIN ? " CHIPS" : " GEMS");
    LocalizationManager::getInstance().translateNodeRecursive(panel);
    ZvUI::scaleToFitUITextUsingComExtension(ZvUI::findOptional(panel, "chips_label"), true);
    ZvUI::arrangeItemsHorizontallyWithPadding(panel, {});

    // Centre the row, whatever its length.
    float left = panel->size().width;
    // Both edges start at the opposite side of the panel, so the first child inside it replaces
    // them and the others widen the range.
    float right = 0;
    for (const auto& child : panel->children()) {
        const engine::Rect box = child->boundingBox();
        left = std::min(left, box.x);
        right = std::max(right, box.right());
    }
    // Moves all children by the same distance, which keeps their spacing. If the panel is 200 wide
    // and the row reaches from 0 to 150, each child moves by 25 and both margins become 25.
    for (const auto& child : panel->children())
        child->setPositionX(child->position().x + (panel->size().width - left - right) / 2);
}

// Rebuilds the row of rewards from scratch. The panel is visible only if the item has any.
void PurchasePopupTile2::showExtraRewardsIfRequired(const InAppItemV2* item, engine::Node* panel) {
    if (!item || !panel)
        return;
    // Without this, every refresh would put another row on top of the last.
    if (engine::Node* earlier = panel->child(rewardsName))
        earlier->removeFromParent();
    const auto prizes = item->getExtraRewards();
    panel->setVisible(!prizes.empty());
    const auto row = ZvContainer::create();
    row->setName(rewardsName);
    for (const auto& prize : prizes) {
        if (const auto reward = makeReward(*prize))
            row->addChild(reward);
    }
    row->alignItemsHorizontallyWithPadding(0);
    row->setAnchor({0.5f, 0.5f});
    row->setPosition(panel->size().width / 2, panel->size().height / 2);
    // Only shrinks the row, never enlarges it. A row 300 wide in a panel of 240 gets the scale
    // 0.8, while one of 200 keeps its size.
    if (row->size().width > panel->size().width)
        row->setScale(panel->size().width / row->size().width);
    panel->addChild(row);
}

// Puts the children side by side without gaps, in their order in the panel, then fits the panel's
// width to them. The height stays.
void PurchasePopupTile2::alignCurrencyPanelHorizontally(engine::Node* panel) {
    if (!panel)
        return;
    float width = 0;
    for (const auto& child : panel->children()) {
        // The width as drawn, so a scaled child takes only the space it fills. A child 40 wide
        // with scale 0.5 and anchor 0.5 takes 20: as the first child it sits at x = 10, and the
        // next one starts at 20.
        const float own = child->size().width * child->scaleX();
        child->setPositionX(width + own * child->anchor().x);
        width += own;
    }
    panel->setSize({width, panel->size().height});
}

void PurchasePopupTile2::checkAndSetVisiblityOfNode(engine::Node* node, bool visible) {
    if (node)
        node->setVisible(visible);
}
