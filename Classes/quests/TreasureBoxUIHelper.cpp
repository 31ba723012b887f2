/*
 * Opens treasure boxes for the player and shows what was in them. showTreasureBoxPopup() draws the
 * prizes once, claims them, and passes the same list to the reward animation and the toast, so the
 * player sees what was claimed. After the popup has slid in, the rewards become list items that
 * fly out of the box one after another. A separate info popup shows only the range of amounts that
 * a box can hold, and draws nothing.
 */
#include "Classes/quests/TreasureBoxUIHelper.h"

#include "Classes/quests/TreasureBoxDataManager.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/actions/Actions.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr float toastSeconds = 3;

// The code finds nodes and animations in these scenes by name, so renaming one there needs the
// same change here.
constexpr const char* boxFile = "csd_resources/feature_treasure_box/csd/treasurebox_popup_1.csb";
constexpr const char* infoFile = "csd_resources/feature_treasure_box/csd/treasurebox_info_popup.csb";
constexpr const char* rewardFile = "csd_resources/feature_treasure_box/csd/treasure_box_reward_node.csb";

// The last frame of the animation in which an item is still in the box.
constexpr int lastFrameInBox = 46;
constexpr float flareTurnSeconds = 40;

// setRewardImageAndText() hides these before it shows one. A panel that panelFor() can return must
// be listed here, or it isn't hidden for other prizes.
constexpr const char* rewardPanels[] = {"panel_currency", "panel_profile_tag", "panel_profile_character",
                                        "panel_profile_banner", "panel_treasure_box"};

// Returns the name of the panel that shows this kind of prize, or "" if there is none. For a
// collectable, the name comes from its type: "PROFILE_TAG" would give "panel_profile_tag". An
// unknown collectable gives "".
std::string panelFor(const GenericPrize& prize) {
    if (prize.type == GenericPrize::EType::CURRENCY)
        return "panel_currency";
    if (prize.type == GenericPrize::EType::TREASURE_BOX)
        return "panel_treasure_box";
    const auto collectable = prize.type == GenericPrize::EType::COLLECTABLE_V2
                                 ? UserCollectableManagerV2::getInstance().getCollectableById(prize.prizeID)
                                 : nullptr;
    return collectable ? "panel_" + Utils::toLowerCase(ECollectableTypeV2_toString(collectable->type)) : "";
}

std::string wordFor(ECurrency currency, bool upperCase, bool plural) {
    return translated(ECurrency_toVisibleText(currency, upperCase, plural));
}

void fillList(engine::ListView* list, const GenericPrize::Prizes& prizes) {
    for (const auto& prize : prizes) {
        const auto tree = ZvUI::createNodeFromTessel(rewardFile);
        // The RefPtr keeps the item alive between its removal from the loaded tree and its
        // insertion into the list.
        const engine::RefPtr<engine::Node> item = ZvUI::findNodeWithName(tree, "reward_panel");
        if (!item)
            continue;
        TreasureBoxUIHelper::getInstance().setRewardImageAndText(item, prize);
        item->removeFromParent();
        list->push(engine::as<engine::Widget>(item.get()));
    }
    // Comes after the loop because the size depends on the items that were added.
    ZvUI::adjustListViewSizeToFitChildren(list);
}

// Runs once the popup has slid in. The popup's own "bg_visible" animation waits until the last
// reward has come out.
void showRewards(GenericTwoButtonPopupV2* popup, const GenericPrize::Prizes& prizes) {
    if (auto* button = ZvUI::find<engine::Button>(popup, "open_box_button"))
        button->setEnabled(false);
    auto* list = ZvUI::find<engine::ListView>(popup, "list_view_rewards");
    if (!list)
        return;
    list->setScrollBar(false);
    fillList(list, prizes);
    TreasureBoxUIHelper::getInstance().runRewardFlyAnimRecursive(
        ZvUI::findNodeWithName(popup, "reward_start_pos_node"), list, 0,
        [popup] { ZvUI::runRepeatOrNonRepeatAnim(popup, boxFile, true, false, "bg_visible", ""); });
}

} // namespace

TreasureBoxUIHelper& TreasureBoxUIHelper::getInstance() {
    static TreasureBoxUIHelper instance;
    return instance;
}

// Each call draws and claims new prizes, so call this once per opened box.
void TreasureBoxUIHelper::showTreasureBoxPopup(int boxId, ECurrencySource source,
                                               const std::map<std::string, std::string>& analytics) {
    const GenericPrize::Prizes prizes = TreasureBoxDataManager::getInstance().getRandomRewardVecOfATreasureBox(boxId);
    // Claiming comes before the popup is created, so the claim doesn't depend on the scene file
    // loading.
    GenericPrizeClaimHelper::claimPrizeMultiple(prizes, source);
    SignalManager::onTreasureBoxOpen(boxId, static_cast<int>(source), analytics);

    const auto popup = GenericTwoButtonPopupV2::showSceneFile(boxFile, "Collect", PopupIDs::TREASURE_BOX_POPOP);
    if (!popup)
        return;
    popup->closeOnBack = false;
    ZvUI::setuiImageTextureRecursive(popup, "treasure_box_image_open",
                                     AssetPathHelper::getOpenTreasureBoxImagePath(boxId));
    ZvUI::setuiImageTextureRecursive(popup, "treasure_box_image_close",
                                     AssetPathHelper::getClosedTreasureBoxImagePath(boxId));
    // The callback is stored in the popup, so it captures a plain pointer. An owning one would
    // make the popup keep itself alive. The prizes are copied because the callback runs after this
    // function has returned.
    popup->slidInCallback = [popup = popup.get(), prizes] { showRewards(popup, prizes); };
    // Only the center button shows the toast. The prizes were claimed above, so this callback just
    // reports them.
    popup->setClaimCallbackType2([prizes](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            BaseSceneManager::getInst()->showToastMessage(getInstance().getToastStr(prizes), toastSeconds, 0,
                                                          EToastStyle::NOTICE, true, {}, {}, EToastAnimType::FLOAT_UP);
    });
}

// Plays the animation of the item at `index`, then moves on to the next one. With two items, the
// order is item 0, item 1, onEnd. `box` marks the point where the items start. `box` and `list`
// are captured as plain pointers, so they must outlive the animations.
void TreasureBoxUIHelper::runRewardFlyAnimRecursive(engine::Node* box, engine::ListView* list, int index,
                                                    const std::function<void()>& onEnd) {
    engine::Widget* item = list ? list->item(index) : nullptr;
    if (!item)
        return;
    // Looks one item ahead, so that onEnd runs after the last item. onEnd is captured by value
    // because the caller's function object may be gone by then.
    const auto goOn = [this, box, list, index, onEnd] {
        if (list->item(index + 1))
            runRewardFlyAnimRecursive(box, list, index + 1, onEnd);
        else if (onEnd)
            onEnd();
    };
    // If the animation can't start, its callback can't be relied on to continue the chain, so the
    // next item is started directly.
    if (!ZvUI::runRepeatOrNonRepeatAnim(item, rewardFile, true, false, "reward_coming_out_anim", "", goOn)) {
        goOn();
        return;
    }
    // Holds the item at the box from frame 0 to 46. The box's position is relative to its parent,
    // so it is converted to world coordinates and from there to the item's own.
    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(item);
    if (box && box->parent() && timeline)
        ZvUI::setPositionInTimeline(timeline, 0, lastFrameInBox,
                                    item->toLocal(box->parent()->toWorld(box->position())));
    if (engine::Node* flare = ZvUI::findNodeWithName(item, "blue_flare"))
        flare->run(engine::forever(engine::rotateBy(flareTurnSeconds, 360)));
}

// Hides all panels first, so that only the one for this prize shows. A null prize leaves them all
// hidden and the text as it was.
void TreasureBoxUIHelper::setRewardImageAndText(engine::Node* item, const std::shared_ptr<GenericPrize>& prize) const {
    for (const char* panel : rewardPanels)
        ZvUI::findAndSetNodeVisible(item, panel, false);
    if (!prize)
        return;
    if (const std::string name = panelFor(*prize); !name.empty()) {
        if (engine::Node* panel = ZvUI::findNodeWithName(item, name)) {
            panel->setVisible(true);
            ZvUI::setuiImageTextureRecursive(panel, "reward_image", getRewardImagePath(prize));
        }
    }
    ZvUI::setuiTextRecursive(item, "amount_text", getRewardText(prize));
}

// For a currency prize, prizeID is the currency and the text has the amount. For a collectable, it
// is the collectable's id and the text is just its type. Other prizes give "".
std::string TreasureBoxUIHelper::getRewardText(const std::shared_ptr<GenericPrize>& prize) const {
    if (!prize)
        return "";
    // Only an amount of exactly 1 takes the singular; 0 takes the plural.
    if (prize->type == GenericPrize::EType::CURRENCY)
        return shortAmount(prize->amount) + " " + wordFor(ECurrency{prize->prizeID}, false, prize->amount != 1);
    const auto collectable = prize->type == GenericPrize::EType::COLLECTABLE_V2
                                 ? UserCollectableManagerV2::getInstance().getCollectableById(prize->prizeID)
                                 : nullptr;
    return collectable ? ECollectableTypeV2_toDisplayString(collectable->type) : "";
}

// Joins the prizes' texts with commas and adds one " Added" at the end. The space before the word
// is part of the text that is looked up for translation. An empty list gives "".
std::string TreasureBoxUIHelper::getToastStr(const GenericPrize::Prizes& prizes) const {
    std::vector<std::string> texts;
    for (const auto& prize : prizes)
        texts.push_back(getRewardText(prize));
    return texts.empty() ? "" : Utils::join(texts, ", ") + translated(" Added");
}

// Returns "" for a null prize and for prizes that are neither a currency nor a collectable.
std::string TreasureBoxUIHelper::getRewardImagePath(const std::shared_ptr<GenericPrize>& prize) const {
    if (prize && prize->type == GenericPrize::EType::CURRENCY)
        return AssetPathHelper::getImagePathForRewards(ECurrency{prize->prizeID});
    if (prize && prize->type == GenericPrize::EType::COLLECTABLE_V2)
        return AssetPathHelper::getPathForCollectableV2Main(prize->prizeID);
    return "";
}

// The prize doesn't matter here, since one scene holds the panels for all kinds of prizes.
std::string TreasureBoxUIHelper::getCSBPathForRewardType(const std::shared_ptr<GenericPrize>&) const {
    return rewardFile;
}

// Shows the box's name and its range of chips and gems. For box 0, the chips run from 50'000 to
// 250'000 and the gems from 6 to 10. If the box is unknown, the name isn't set and both ranges are
// 0 to 0.
void TreasureBoxUIHelper::showTreasureBoxInfoPopup(int boxId) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(infoFile, "OK", PopupIDs::TREASURE_BOX_INFO_POPOP);
    if (!popup)
        return;
    ZvUI::setuiImageTextureRecursive(popup, "treasure_box_image", AssetPathHelper::getOpenTreasureBoxImagePath(boxId));
    const TreasureBoxDataManager& boxes = TreasureBoxDataManager::getInstance();
    if (const auto box = boxes.getTreasureBoxInfo(boxId))
        ZvUI::setuiTextRecursive(popup, "treasure_box_name", box->name + " BRIEFCASE");
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS}) {
        // The pair has the maximum first, but the text shows the minimum first.
        const auto [most, least] = boxes.getMaxAndMinAmountUserCanWinInTreasureBox(boxId, currency);
        ZvUI::setuiTextRecursive(
            ZvUI::findNodeWithName(popup, Utils::toLowerCase(ECurrency_toString(currency)) + "_panel"), "amount_text",
            shortAmount(least, 3) + " - " + shortAmount(most, 3) + " " + wordFor(currency, true, true));
    }
    // Comes last, so that it also covers the texts set above.
    ZvUI::translateAndFit(popup);
}
