/*
 * Runs the shop, with two tabs for items from the downloaded configuration and two for packs of
 * chips and gems. show() requests fresh data and opens the popup without waiting for it.
 * extractElementsFromCSB() builds the tabs and lists from what is already there, and
 * initSignalsAndCallbacks() connects the signals that update them when data arrives, a balance
 * changes or a purchase succeeds. The tab controller holds the name of the current tab, which
 * decides whether the countdown to the next items is visible.
 */
#include "Classes/store/ShopMainPopup.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/ShopItemConfig.h"
#include "Classes/store/ShopItemDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTabsControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

using enum ShopMainPopup::EShopMainPopupTab;
using GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP;

namespace {

constexpr const char* sceneFile = "csd_resources/feature_shop/csd/shop_popup_main.csb";
constexpr float openingSeconds = 0.5f;
constexpr float tileGap = 5;
constexpr float tilePadding = 15;
// In percent. If no starter pack is offered, the list of chip packs scrolls this far automatically, so that the player
// notices that it continues.
constexpr float glideToPercent = 50;
constexpr float glideSeconds = 2;

struct Tab {
    ShopMainPopup::EShopMainPopupTab tab;
    const char* box;
    const char* panel;
};

// Links each tab to its two nodes in the layout. tabs->currentTab holds a `box` name, so the
// lookups below translate in both directions.
constexpr Tab allTabs[] = {
    {FEATURED, "tab_featured", "panel_featured"},
    {ITEM_SHOP, "tab_itemshop", "panel_itemshop"},
    {CHIPS, "tab_chips", "panel_chips"},
    {GEMS, "tab_gems", "panel_gems"},
};

bool isMember() {
    return GameUserPreferences::Inst().getBoolForKey(HAS_VIP_MEMBERSHIP, false);
}

// Returns the packs of a list. A null entry stands for the tile that invites a friend.
std::vector<const InAppItemV2*> packsFor(ECurrency currency) {
    // Members don't get the membership offered again. Its pack is listed among the chips whatever
    // its own currency is, as its condition below doesn't test `brings`.
    const bool offersMembership = currency == ECurrency::COIN && !isMember();
    const bool offersStarterPack = ShopMainPopup::shouldShowStarterPack();
    std::vector<const InAppItemV2*> packs;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        const EInAppType type = item->getType();
        const bool brings = item->getCurrency1() == currency;
        if (item->getShouldShowInPacks() && ((type == EInAppType::RAGULAR && brings) ||
                                             (type == EInAppType::STARTER_PACK_SHOP && brings && offersStarterPack) ||
                                             (type == EInAppType::VIP_MEMBERSHIP && offersMembership)))
            packs.push_back(item.get());
    }
    if (currency == ECurrency::COIN) {
        // The invitation comes first, or second if the membership pack leads: [membership, A, B]
        // becomes [membership, null, A, B], and [A, B] becomes [null, A, B]. An empty list gets
        // the tile too.
        const bool membershipLeads = !packs.empty() && packs.front()->getType() == EInAppType::VIP_MEMBERSHIP;
        packs.insert(packs.begin() + (membershipLeads ? 1 : 0), nullptr);
    }
    return packs;
}

// Downloads the next items after the current ones have expired.
void askForNextItems(ZvTimerControllerNode* timer) {
    // The delay also spaces out repeated requests: if the next configuration has expired as well,
    // updateTimer() calls this again.
    timer->engine::Node::run(
        engine::sequence(engine::delay(1),
                         engine::call([] { CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig(); })));
}

// If there are several starter packs, the first one stands for all: shouldShowStarterPack() looks
// only at its purchases.
const InAppItemV2* starterPack() {
    const auto packs = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::STARTER_PACK_SHOP);
    return packs.empty() ? nullptr : packs.front();
}

} // namespace

// Opening

engine::RefPtr<ShopMainPopup> ShopMainPopup::show() {
    // Callers must expect null when the device is offline, as showTab() does.
    if (!PlatformUtilities::isConnectedToInternet()) {
        zvui::ToastUtils::show("Shop Not Available!\nCouldn't connect to the server!");
        return nullptr;
    }
    CDNCentralConfigManager::getInstance().checkAndDownloadDependentConfig(ECDNConfigType::SHOP_ITEM_CONFIG);
    if (!isKnownWhatUserOwns())
        UserCollectableManagerV2::getInstance().refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
    return PopupManager::open(create(), PopupIDs::PURCHASE_POPUP);
}

void ShopMainPopup::showTab(EShopMainPopupTab tab) {
    if (const auto shop = show())
        shop->goToTab(tab);
}

void ShopMainPopup::showAfterActivityIndicator(EShopMainPopupTab tab) {
    ActivityIndicator::show("");
    // The delay gives the indicator half a second on screen before the shop is built. It is hidden
    // after showTab(), whether or not the shop opened.
    if (engine::Scene* scene = engine::runningScene())
        scene->run(engine::sequence(engine::delay(openingSeconds), engine::call([tab] {
                                        showTab(tab);
                                        ActivityIndicator::hide();
                                    })));
}

engine::RefPtr<ShopMainPopup> ShopMainPopup::create() {
    return engine::makeAndInit<ShopMainPopup>();
}

bool ShopMainPopup::init() {
    // Exists from before the base class's init() until dropCallbacks() resets it.
    discounts.emplace();
    if (!SlideInPopup::init())
        return false;
    initSignalsAndCallbacks();
    updateCurrencyUserBalanceUI();
    updateFameRelatedUI();
    PurchaseHelper::getInstance().updateUserPlayStoreBillingLocale();
    return true;
}

std::string ShopMainPopup::getCSBFilePath() {
    return sceneFile;
}

SlideInPopup::AnimationCSBSpecs ShopMainPopup::getSlideInOutAnimPaths() {
    return {sceneFile, "center_pop_in", "center_pop_out"};
}

void ShopMainPopup::setInAndOutPositions() {
    inPosition = {AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    // Both positions are the same, so the popup doesn't travel. The pop animations of the layout
    // do the opening and closing.
    outPosition = inPosition;
}

void ShopMainPopup::dropCallbacks() {
    SlideInPopup::dropCallbacks();
    discounts.reset();
}

void ShopMainPopup::extractElementsFromCSB() {
    // Make the lists as wide as the screen, and move the close button and the title to its edges.
    const engine::Size screen = AppConfig::Ins().screenSize;
    for (engine::Node* list : ZvUI::findAllNodesWithName(bgNode, "scroll_view"))
        list->setSize({screen.width, list->size().height});
    // Half of the width by which the screen exceeds the layout: with 1600 and 1280, the button
    // moves 160 to the right and the title 160 to the left.
    const float beside = (screen.width - rootNode->size().width) / 2;
    closeButton->setPositionX(closeButton->position().x + beside);
    if (engine::Node* title = ZvUI::findOptional(bgNode, "shop_title"))
        title->setPositionX(title->position().x - beside);

    std::map<std::string, std::string> names;
    for (const Tab& tab : allTabs)
        names[tab.box] = tab.panel;
    const auto controller = ZvTabsControllerNode::create(names);
    tabs = controller;
    addChild(controller);
    updateCollectableScrolls(true);
    updateTimer();

    const bool isBanned = AppConfig::isPurchaseBannedInLocale();
    // Where purchases are banned, the panel shows its `no_purchase` node instead of the list and
    // the bonus text. The list is filled in either case, and only its visibility differs.
    const auto fillPacks = [&](EShopMainPopupTab tab, ECurrency currency, const char* bonusText) {
        engine::Node* panel = ZvUI::findNodeWithName(bgNode, getNodeNameForPanel(tab));
        populateChipsGemsScrollView(panel, currency);
        ZvUI::findAndSetNodeVisible(panel, "no_purchase", isBanned);
        ZvUI::findAndSetNodeVisible(panel, "scroll_view", !isBanned);
        ZvUI::findAndSetNodeVisible(panel, bonusText, !isBanned);
    };
    fillPacks(CHIPS, ECurrency::COIN, "bonus_text_chips");
    ZvUI::findAndSetNodeVisible(this, "bg_stage", !isBanned);
    fillPacks(GEMS, ECurrency::GEMS, "bonus_text_gems");

    tabs->currentTab = getNodeNameForTab(FEATURED);
    tabs->refreshUIOnTabChange();
    tabs->tabChangeCallback = [this](ZvTabsControllerNode*) { updateTimer(); };
}

void ShopMainPopup::initSignalsAndCallbacks() {
    using Signals = ZvSignalConnectionControllerNode;
    // The items and their expiry time come from the same configuration, so the lists and the
    // countdown are updated together.
    const auto onNewItems = [this] {
        updateCollectableScrolls(true);
        updateTimer();
    };
    Signals::listen(this, SignalManager::onRestServerDataChange, [this, onNewItems](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG &&
            state.subType == static_cast<int64_t>(ECDNConfigType::SHOP_ITEM_CONFIG))
            onNewItems();
        // After an error, refresh the lists too. Otherwise they would show forever that data is being fetched.
        if (state.dataType == RestAPIDataState::USER_COLLECTABLES && state.didErrorOccur())
            updateCollectableScrolls(false);
        // Updates the tiles in place. The choice and order of the packs stay as they are.
        if (state.dataType == RestAPIDataState::SALES)
            refreshPacks();
    });
    Signals::listen(this, SignalManager::onUserCollectableAddedV2,
                    [this](int64_t, int64_t, int, int64_t) { updateCollectableScrolls(false); });
    // Passes true only for the first answer, and only if the user's items were unknown when this
    // listener was connected. `isKnown` is the lambda's own copy, which `mutable` lets
    // std::exchange() set to true, so later calls pass false.
    Signals::listen(this, SignalManager::onUserCollectablesFromServerV2,
                    [this, isKnown = isKnownWhatUserOwns()](int64_t) mutable {
                        updateCollectableScrolls(!std::exchange(isKnown, true));
                    });
    // Sent after the file has been read. The signal above may reach the popup before
    // ShopItemDataManager handles it, while getShopItemConfig() still returns the old object. This
    // call then brings in the new one.
    Signals::listen(this, SignalManager::onParsingCDNConfigJsonFile,
                    [onNewItems](int type, bool, const std::shared_ptr<GenericFeatureConfig>&) {
                        if (type == static_cast<int>(ECDNConfigType::SHOP_ITEM_CONFIG))
                            onNewItems();
                    });
    Signals::listen(
        this, SignalManager::currencyBalanceChangedSignal,
        [this](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { updateCurrencyUserBalanceUI(); });
    // For a member, packsFor() leaves out the membership pack, and the bonus texts get another
    // part.
    Signals::listen(this, SignalManager::onVIPMembershipGained, [this] {
        rebuildChips();
        updateFameRelatedUI();
    });
    // A bought starter pack is no longer offered once its purchase has been counted. The catalogue
    // may not know the product id, hence the null check.
    Signals::listen(this, SignalManager::onPurchaseSuccess, [this](const std::string& productId) {
        const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(productId);
        if (item && item->getType() == EInAppType::STARTER_PACK_SHOP)
            rebuildChips();
    });
}

// Tabs

std::string ShopMainPopup::getNodeNameForTab(EShopMainPopupTab tab) {
    const auto* found = std::ranges::find(allTabs, tab, &Tab::tab);
    return found == std::end(allTabs) ? "" : found->box;
}

std::string ShopMainPopup::getNodeNameForPanel(EShopMainPopupTab tab) {
    const auto* found = std::ranges::find(allTabs, tab, &Tab::tab);
    return found == std::end(allTabs) ? "" : found->panel;
}

// An unknown name counts as CHIPS, the tab that getCurrentTab() also reports before the controller
// exists. `name` is a std::string, so the characters are compared, not the pointers.
ShopMainPopup::EShopMainPopupTab ShopMainPopup::getTabEnumFromTabName(const std::string& name) {
    const auto* found = std::ranges::find(allTabs, name, &Tab::box);
    return found == std::end(allTabs) ? CHIPS : found->tab;
}

ShopMainPopup::EShopMainPopupTab ShopMainPopup::getCurrentTab() const {
    return tabs ? getTabEnumFromTabName(tabs->currentTab) : CHIPS;
}

void ShopMainPopup::goToTab(EShopMainPopupTab tab) {
    if (tabs) {
        // The controller knows the tabs by their box names, not by their panels. Set the name
        // before updateTimer(), which reads the tab back from it.
        tabs->currentTab = getNodeNameForTab(tab);
        tabs->refreshUIOnTabChange();
    }
    updateTimer();
}

// Balances and bonuses

void ShopMainPopup::updateCurrencyUserBalanceUI() {
    for (const auto& [name, currency] :
         {std::pair{"coin_balance_label", ECurrency::COIN}, {"gem_balance_label", ECurrency::GEMS}})
        ZvUI::setuiTextRecursive(this, name, shortAmount(UserCurrencyManager::getInstance().getUserBalance(currency)));
}

void ShopMainPopup::updateFameRelatedUI() {
    const auto [league, pass] = StoreDiscountSaleManager::getInstance().getBonus();
    struct Sentences {
        const char* label;
        const char* both;
        const char* ofLeague;
        const char* ofPass;
        const char* ofMembership;
    };
    constexpr Sentences sentences[] = {
        {"bg/collectable_panel/panel_chips/bonus_text_chips",
         "%s%% extra chips as league bonus + %s%% extra chips for Golden Pass", "%s%% extra chips as league bonus",
         "%s%% extra chips for Golden Pass", " + 100% extra chips for VIP membership"},
        {"bg/collectable_panel/panel_gems/bonus_text_gems",
         "%s%% extra gems as league bonus + %s%% extra gems for Golden Pass", "%s%% extra gems as league bonus",
         "%s%% extra gems for Golden Pass", " + 100% extra gems as VIP membership"},
    };
    for (const Sentences& one : sentences) {
        auto* label = ZvUI::find<engine::Text>(rootNode, one.label, false);
        if (!label)
            continue;
        if (league == 0 && pass == 0)
            label->setVisible(false);
        // Holds only the bonuses that exist, in the order of the placeholders in `both`. League 20
        // and pass 10 give "20% extra chips as league bonus + 10% extra chips for Golden Pass",
        // while pass 10 alone selects `ofPass`.
        std::vector<std::string> percents;
        if (league >= 1)
            percents.push_back(Utils::int64ToString(league));
        if (pass >= 1)
            percents.push_back(Utils::int64ToString(pass));
        std::string text;
        if (!percents.empty())
            text = Utils::fillPlaceholders(translated(percents.size() == 2 ? one.both
                                                      : league >= 1        ? one.ofLeague
                                                                           : one.ofPass),
                                           percents);
        // Appended after fillPlaceholders() has run, so this text has a single % where the others
        // need %%.
        if (isMember())
            text += translated(one.ofMembership);
        label->setString(text);
        // Must follow setString(), since the scale depends on the length of the new text.
        ZvUI::scaleToFitUITextUsingComExtension(label, true);
    }
}

void ShopMainPopup::updateTimer() {
    engine::Node* panel = ZvUI::findNodeWithName(this, "panel_timer");
    auto* label = ZvUI::find<engine::Text>(this, "timer_label");
    if (!panel || !label)
        return;
    const auto config = ShopItemDataManager::getInstance().getShopItemConfig();
    const EShopMainPopupTab tab = getCurrentTab();
    // The countdown belongs only to the two tabs whose items expire. It needs the configuration
    // for the end and the server's time for the remainder, so the panel stays hidden until both
    // are known.
    const bool isShown = (tab == FEATURED || tab == ITEM_SHOP) && config && GameClock::isServerTimeKnown();
    panel->setVisible(isShown);
    if (!isShown)
        return;
    // Puts the panel at the screen's left edge if its parent is centred: a parent 1280 wide on a
    // screen of 1600 gives -160.
    if (panel->parent())
        panel->setPositionX((panel->parent()->size().width - AppConfig::Ins().screenSize.width) / 2);
    const int64_t left = GameClock::secondsUntil(config->validTillServerTimeSeconds);
    // The controller is created once. Later calls, for example after a change of tab, only correct
    // its time.
    if (timer) {
        timer->setRemainingTime(left, false);
        // Ask again: the next items weren't available yet when the old ones expired.
        if (left <= 0)
            askForNextItems(timer);
        return;
    }
    // Asks for the next items when the time is up. Their arrival leads back to updateTimer(),
    // which gives this controller its new time.
    const auto controller = ZvTimerControllerNode::create(left, askForNextItems, true);
    controller->setName("timer_controller");
    controller->timerFormat = ZvTimerControllerNode::TWO_ELEMENTS;
    timer = controller;
    label->addChild(controller);
}

// Packs

void ShopMainPopup::populateChipsGemsScrollView(engine::Node* panel, ECurrency currency) {
    // The callbacks below capture this list and its size by value, because they can run after the
    // function has returned. The packs belong to InAppItemsManagerV2, and only pointers to them
    // are kept.
    const auto packs = packsFor(currency);
    const int count = static_cast<int>(packs.size());
    auto* list =
        ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel, [&](ZvScrollViewControllerNode* controller) {
            controller->setScrollBarEnabled(false);
            // If there are only a few packs, centre them.
            controller->fitScrollViewToContent = true;
            controller->horizontalMarginCallback = controller->verticalMarginCallback = [] { return tileGap; };
            controller->startXPaddingCallback = controller->endXPaddingCallback = [] { return tilePadding; };
            // As many columns as tiles make a single row: 7 packs give 7 columns.
            controller->numberOfTilesCallback = controller->numberOfColumnsCallback = [count] { return count; };
            controller->createTileCallback = [packs](engine::Widget* sample,
                                                     int index) -> engine::RefPtr<engine::Node> {
                // Each tile gets its own copy, so the sample stays available for the next one. A
                // null pack is passed on as it is, for the tile that invites a friend.
                const engine::RefPtr<engine::Node> copy = sample->clone();
                return PurchasePopupTile2::create(dynamic_cast<engine::ImageView*>(copy.get()),
                                                  packs[static_cast<size_t>(index)]);
            };
            controller->populateTileCallback = [](engine::Node* tile, int) {
                if (auto* pack = dynamic_cast<PurchasePopupTile2*>(tile))
                    pack->refreshUI();
            };
            // Only the chips glide. The condition is tested anew whenever this runs, so the glide
            // also applies once the starter pack has been bought.
            controller->afterRepopulateCallback = [controller, currency] {
                if (currency == ECurrency::COIN && !shouldShowStarterPack())
                    controller->getScrollView()->scrollTo(glideToPercent, glideSeconds);
            };
        });
    if (list)
        list->repopulateTiles();
}

void ShopMainPopup::refreshPacks() {
    // Both panels got their controllers when the popup was built, so no setup is passed here.
    for (const EShopMainPopupTab tab : {CHIPS, GEMS})
        if (auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(
                ZvUI::findNodeWithName(this, getNodeNameForPanel(tab))))
            list->refreshAllExistingTiles();
}

void ShopMainPopup::rebuildChips() {
    populateChipsGemsScrollView(ZvUI::findNodeWithName(this, getNodeNameForPanel(CHIPS)), ECurrency::COIN);
}

bool ShopMainPopup::shouldShowStarterPack() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const InAppItemV2* pack = starterPack();
    // The number of purchases is kept in the local preferences, and a missing entry counts as 0.
    // After the data has been cleared, a bought pack would look new, so didClearData() rules the
    // offer out.
    return pack && !preferences.didClearData() &&
           preferences.getInt64ForKey(InAppItemsManagerV2::getKeyForNumOfTimesItemPurchased(pack), 0) <= 0;
}

void ShopMainPopup::checkAndShowStarterPackPopup() {
    const InAppItemV2* pack = starterPack();
    if (!pack || !shouldShowStarterPack())
        return;
    const auto popup =
        zvui::GenericTwoButtonPopupV2::show({.right = "PURCHASE", .sceneFile = "csd_resources/VIP_info_popup.csb"});
    if (!popup)
        return;
    // Replaces the "PURCHASE" that the popup was opened with, so the button names the price.
    popup->setRightButtonText(pack->getPriceStr());
    // Holds the pack's pointer while the popup is open, so the catalogue must keep the item alive
    // that long. The tag identifies the purchase button, and a tap on another button buys nothing.
    popup->setClaimCallbackType2([pack](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::RIGHT)
            PurchaseHelper::getInstance().payForProductId(pack->getProductId(), pack->getValidatedByServer());
    });
}
