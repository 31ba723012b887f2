/*
 * Sells the pass in two steps: a small popup beside a tile leads to the full offer, whose center
 * button starts the payment. The full offer opens only if findOffer() returns an item and
 * isTooLate() allows it, and the time is checked again when the button is pressed. The payment's
 * result isn't awaited here: the new level arrives through the signal onBattlePassLevelChange,
 * which closes the popup.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/store/EndingOffer.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The popups that sell level 1 of the pass.

using enum EBattlePassLevelBenefits;
using zvui::GenericTwoButtonPopupV2;

namespace {

const std::string files = "csd_resources/feature_battle_pass/csd/";
// This is also an index into getBattlePassLevels(), so that list needs at least two entries before
// the level can be sold. findOffer() checks this.
constexpr int soldLevel = 1;
constexpr float rewardGap = 40;
// Distance between the small popup and the screen's edge.
constexpr float edgeGap = 10;

// Text nodes of the popup, each with the benefit whose percentage it shows. A new row in the popup
// only needs a new pair here.
constexpr std::pair<const char*, EBattlePassLevelBenefits> benefitLabels[] = {
    {"daily_bonus_percent_label", dailyBonusExtraPercent},
    {"secret_gift_percent_label", secretGiftExtraPercent},
    {"spin_wheel_percent_label", wheelExtraPercent},
    {"store_bonus_percent_label", storeDiscount},
};

// Notifies the player and returns true if the season ends too soon for a purchase.
bool isTooLate() {
    // A remaining time of exactly EndingOffer::closed still allows the purchase.
    if (BattlePassDataManager::getInstance().getSeasonRemainingSeconds() >= EndingOffer::closed)
        return false;
    BaseSceneManager::notify("The next season starts soon.");
    return true;
}

// Returns null and tells the player why if the pass can't be bought, or if it isn't known yet whether they have it.
const InAppItemV2* findOffer() {
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    // A disabled feature is the one case that returns null without a message.
    if (!AppConfig::Ins().battlepass_feature_enabled)
        return nullptr;
    if (AppConfig::isPurchaseBannedInLocale()) {
        BaseSceneManager::notify("Purchases are not available in your country.");
        return nullptr;
    }
    // Until both collectable states have come, a user level of 0 could just mean that the player's
    // data is missing, and an owner would be offered the pass again. The list size is checked so
    // that the caller can use soldLevel as an index.
    const bool isKnown = collectables.getDSForUserCollectables(UserDetailManager::localUserId()).hasCome() &&
                         collectables.getCollectableDataState().hasCome() &&
                         pass.getBattlePassLevels().size() > soldLevel;
    const InAppItemV2* offer = isKnown ? pass.getInAppItemForBattlePassLevelPurchase(soldLevel) : nullptr;
    // Data that hasn't come and an item that can't be found lead to the same message.
    if (!offer)
        BaseSceneManager::notify("Couldn't connect to the server!");
    return offer;
}

GenericPrize::Prizes currenciesOf(const std::shared_ptr<BattlePassLevel>& level) {
    // This is a copy of the list, so erasing prizes below doesn't take them from the level itself.
    // A null level gives an empty list.
    GenericPrize::Prizes prizes = level ? level->getBattlePassLevelReward() : GenericPrize::Prizes{};
    std::erase_if(prizes, [](const auto& prize) { return prize->type != GenericPrize::EType::CURRENCY; });
    return prizes;
}

std::string wordFor(ECurrency currency, bool upperCase, bool plural) {
    return translated(ECurrency_toVisibleText(currency, upperCase, plural));
}

void listRewards(engine::Node* panel, const GenericPrize::Prizes& prizes) {
    auto* list = ZvUI::find<engine::ListView>(panel, "reward_list_view");
    // The reference keeps the sample alive when it is taken out of its parent below. If the list
    // or the sample is missing, the panel stays as it was loaded.
    const engine::RefPtr<engine::Widget> sample = ZvUI::find<engine::Widget>(panel, "sample_reward");
    if (!list || !sample)
        return;
    for (const auto& prize : prizes) {
        // The ID is converted without a check, so the prizes must all be currencies.
        // currenciesOf() has removed the others.
        const ECurrency currency{prize->prizeID};
        const auto row = sample->clone();
        ZvUI::setuiTextRecursive(row, "reward_chips_amount_label", shortAmount(prize->amount));
        ZvUI::setuiTextRecursive(row, "currency_type", wordFor(currency, true, true));
        ZvUI::setuiImageTextureRecursive(row, "currency_icon",
                                         AssetPathHelper::getIconPathForCurrency(currency, prize->amount));
        list->push(row);
    }
    // The sample is only a pattern for the rows. Left in place, it would show up as a reward that
    // doesn't exist.
    sample->removeFromParent();

    // Make the list exactly as long as its rows.
    list->setMargin(rewardGap);
    // Set the height to 0 first, so that the inner size follows from the rows and not from the
    // list's former height. The layout has to run before innerSize() is read.
    list->setSize({list->size().width, 0});
    list->layoutNow();
    list->setSize(list->innerSize());
}

} // namespace

void BattlePassUIHelper::showBattlePassPurchasePopup() {
    const InAppItemV2* item = findOffer();
    // The offer is checked before the time, so the player gets at most one message.
    const auto popup = item && !isTooLate()
                           ? GenericTwoButtonPopupV2::showSceneFile(files + "battle_pass_popup_purchase.csb")
                           : nullptr;
    if (!popup)
        return;
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    // The button's text and its callback both use this value. It can't become outdated while the
    // popup is in use, since a change of level closes the popup.
    const int level = pass.getUserBattlePassLevel();
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->closeOnBack = false;
    // The index is valid because findOffer() returned an item, which it does only for a list
    // longer than soldLevel.
    const GenericPrize::Prizes prizes = currenciesOf(pass.getBattlePassLevels()[soldLevel]);
    for (const auto& prize : prizes) {
        // The currency's name is part of the node's name, so each currency has its own text node.
        // An amount of 1 takes the singular, 2 the plural.
        const ECurrency currency{prize->prizeID};
        ZvUI::setuiTextRecursive(popup, "amount_str_currency_" + ECurrency_toString(currency),
                                 Utils::int64ToCommaFormattedV2(prize->amount, AppConfig::Ins().numericSystem) + " " +
                                     wordFor(currency, false, prize->amount > 1));
    }
    listRewards(ZvUI::findNodeWithName(popup, "reward_panel"), prizes);
    // These are the percentages of the level on sale, not those of the player's current level, so
    // they are the same for owners and buyers.
    for (const auto& [name, benefit] : benefitLabels)
        ZvUI::setuiTextRecursive(
            popup, name, std::to_string(pass.getBattlePassExtraPercenet(benefit, soldLevel, 0)) + "%", false, true);
    popup->setCenterButtonText(level > 0 ? "OWNED" : item->getPriceStr());
    // Read the time once, so that the two panels and the timer agree. At exactly
    // EndingOffer::countdown seconds, the end text is shown and the rows are hidden.
    const int64_t secondsLeft = pass.getSeasonRemainingSeconds();
    ZvUI::findAndSetNodeVisible(popup, "rows", secondsLeft > EndingOffer::countdown);
    ZvUI::findAndSetNodeVisible(popup, "text_listview_end", secondsLeft <= EndingOffer::countdown);
    ZvTimerControllerNode::run(popup, "season_end_timer", secondsLeft, ZvTimerControllerNode::TWO_ELEMENTS);
    // Call this after setting all texts, since their fonts determine the sizes.
    ZvUI::adjustAllListViewsSizeWithPrefix(popup, "text_listview.*");
    // The popup may have been open for a while, so the time is checked again before paying. Owners
    // can press the button, but it starts no payment. The item is kept as a plain pointer and has
    // to outlive the popup.
    popup->setClaimCallbackType2([level, item](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER && level <= 0 && !isTooLate())
            PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
    });
    // The store may respond late. Close the popup once the player has the pass, so that they can't pay for it again.
    ZvSignalConnectionControllerNode::listen(popup, SignalManager::onBattlePassLevelChange,
                                             [shown = popup.get()](int, int) { shown->slideOut(); });
}

// The place is in world coordinates. It is converted below, since a node's position is relative to
// its parent.
void BattlePassUIHelper::showPurchasePopup(engine::Vec2 place) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(files + "battle_pass_popup_purchase_on_tile.csb");
    if (!popup)
        return;
    popup->closeOnBackgroundTouch = true;
    if (engine::Node* sign = ZvUI::findNodeWithName(popup, "info_panel"); sign && sign->parent()) {
        // Keep the popup on the screen, even if its tile is partly outside.
        const float half = sign->size().width / 2 + edgeGap;
        // For example, a panel 300 wide gives half = 160, so on a screen 1000 wide, x stays
        // between 160 and 840. A tile at x = 50 moves the panel to 160, which leaves a gap of 10
        // at the left. The screen must be at least as wide as the panel plus both gaps, or the
        // limits of std::clamp would be reversed.
        place.x = std::clamp(place.x, half, AppConfig::Ins().screenSize.width - half);
        const engine::Vec2 spot = sign->parent()->toLocal(place);
        sign->setPosition(spot);
        // The button is placed half the panel's width and height away from the panel's position.
        // The same local point is used for both, so their parents must share one coordinate
        // system.
        ZvUI::findNodeWithName(popup, "close_button")
            ->setPosition(spot + engine::Vec2{sign->size().width, sign->size().height} * 0.5f);
    }
    // Ignore further taps, which would open a second offer.
    ZvUI::findAndAttachTesselButton(popup, "purchase_button", [this, popup = popup.get()](engine::Widget*) {
        if (popup->markedToClose())
            return;
        // The small popup closes even if no offer can be made. The player then sees only the
        // message from findOffer() or isTooLate().
        popup->slideOut();
        showBattlePassPurchasePopup();
    });
}
