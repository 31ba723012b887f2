/*
 * Shows the player what they have just collected, in one of three ways: a short text that names
 * the rewards, icons that fly to the balances, or a popup with a card for each prize. The methods
 * don't depend on each other, and the caller chooses one by the kinds of prizes. The text and the
 * cards look up collectables in UserCollectableManagerV2 and allow for entries that it doesn't
 * have.
 */
#include "Classes/quests/BattlePassUIHelper.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"
#include "app_core/ui_core/ZvMultiImageDownloadIndicatorController.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// Messages and animations for collected rewards.

using EType = GenericPrize::EType;
using zvui::GenericTwoButtonPopupV2;

namespace {

const std::string files = "csd_resources/feature_shop/csd/";
constexpr const char* placeholder =
    "csd_resources/feature_pofile_banner/images/collectables/sample_character1_small.png";

constexpr float toastSeconds = 3;
// Positions of the three balances to which rewards fly: their distances from the left edge of the screen, and from the
// top.
constexpr float walletX[] = {45, 170, 295};
// The y axis points up, so this is subtracted from the screen's height: on a screen 720 high, the
// rewards fly to y = 670.
constexpr float walletBelowTop = 50;
constexpr float flightScale = 0.65f;
// Margins around the cards that show collected collectables.
constexpr float verticalMargin = 5;
constexpr float startPadding = 5;

// Returns the prize's name in the player's language, or an empty text if it has none.
std::string nameOf(const GenericPrize& prize) {
    // This stays empty for other kinds of prizes and for collectables that the catalogue doesn't
    // have.
    std::string word;
    if (prize.type == EType::CURRENCY) {
        word = translated(ECurrency_toVisibleText(ECurrency{prize.prizeID}, false, prize.amount > 1));
    } else if (prize.type == EType::COLLECTABLE_V2) {
        if (const auto collectable = UserCollectableManagerV2::getInstance().getCollectableById(prize.prizeID))
            word = translated(ECollectableTypeV2_toDisplayString(collectable->type));
    }
    // The amount is added only to a known word, so the message never contains a bare number.
    return word.empty() ? "" : shortAmount(prize.amount) + " " + word;
}

std::string cardFile(const GenericPrize& prize) {
    // The type is derived from the ID and needs no catalogue entry, so a card's layout can be
    // chosen even if its name is unknown.
    const ECollectableTypeV2 type = prize.type == EType::COLLECTABLE_V2
                                        ? CollectableIDHelper::getInstance().getCollectableType(prize.prizeID)
                                        : ECollectableTypeV2::UNKNOWN;
    // Every type without a layout of its own gets the header card, including UNKNOWN.
    return files + (type == ECollectableTypeV2::PROFILE_BANNER      ? "shop_tile_reward_popup_banner.csb"
                    : type == ECollectableTypeV2::PROFILE_CHARACTER ? "shop_tile_reward_popup_character.csb"
                                                                    : "shop_tile_reward_popup_header.csb");
}

engine::RefPtr<engine::Node> makeCard(const GenericPrize& prize) {
    const std::string file = cardFile(prize);
    const auto card = ZvUI::createNodeFromTessel(file);
    if (!card)
        return nullptr;
    ZvUI::runRepeatOrNonRepeatAnim(card, file, true, true, "enter_anim_owned_delay", "animation0_with_particle");
    card->setAnchor({0.5f, 0.5f});
    // The picture is requested by ID before the catalogue is consulted, so a card without an entry
    // only lacks its texts.
    CollectablePicture::show(ZvUI::find<engine::ImageView>(card, "collectable_image"), prize.prizeID, placeholder);
    ZvUI::findAndSetNodeVisible(card, "owned_panel", true);
    // IDs of other kinds of prizes could equal a collectable's ID, so the prize's type is checked
    // too. Without a match, the card keeps the texts from its file.
    if (const auto collectable = UserCollectableManagerV2::getInstance().getCollectableById(prize.prizeID);
        collectable && prize.type == EType::COLLECTABLE_V2) {
        ZvUI::setuiTextRecursive(card, "collectable_name", collectable->name);
        ZvUI::setuiTextRecursive(card, "collectable_type", ECollectableTypeV2_toDisplayString(collectable->type));
    }
    ZvMultiImageDownloadIndicatorController::createUIAndController(card, files + "shop_panel_download_anim.csb", "",
                                                                   "collectable_image");
    return card;
}

} // namespace

void BattlePassUIHelper::showRewardsAddedToast(const GenericPrize::Prizes& prizes) {
    std::vector<std::string> names;
    // Prizes without a name are left out. If none is left, no message appears.
    for (const auto& prize : prizes)
        if (std::string name = nameOf(*prize); !name.empty())
            names.push_back(std::move(name));
    if (names.empty() || !AppConfig::Ins().battlepass_feature_enabled)
        return;
    // The text " Added" begins with a space that separates it from the last name, and a
    // translation has to keep it. Two names A and B give "A, B Added".
    BaseSceneManager::getInst()->showToastMessage(Utils::join(names, ", ") + translated(" Added"), toastSeconds, 0,
                                                  EToastStyle::NOTICE, true, {}, {}, EToastAnimType::FLOAT_UP);
}

void BattlePassUIHelper::showCurrencyRewardFlyAnim(engine::Node* source, const GenericPrize::Prizes& prizes) {
    if (!source)
        return;
    // The flight starts at the center of the source: for a node of 200 x 100, that is its local
    // point (100, 50), converted to world coordinates.
    const engine::Vec2 start = source->toWorld({source->size().width / 2, source->size().height / 2});
    std::vector<engine::Vec2> targets;
    for (const float x : walletX)
        targets.push_back({x, AppConfig::Ins().screenSize.height - walletBelowTop});
    // The starts, the targets and the list {0, 0.5, 1} have three entries each, like walletX. If
    // the number of balances changes, all of them must change together.
    ZvHUDWalletAnimationHandler::getInstance().showAllRewardsFlyAnim(BaseSceneManager::getInst()->getScene(),
                                                                     {start, start, start}, targets, flightScale,
                                                                     flightScale, {0, 0.5f, 1}, prizes);
}

void BattlePassUIHelper::showCollectablesRewardPopup(const GenericPrize::Prizes& prizes) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(files + "shop_popup_success.csb");
    if (!popup)
        return;
    popup->closeOnBack = false;
    const engine::Size screen = AppConfig::Ins().screenSize;
    ZvUI::alignNodeToFullScreenRight(ZvUI::findNodeWithName(popup, "panel_right_align"), screen);
    ZvUI::alignNodeToFullScreenLeft(ZvUI::findNodeWithName(popup, "panel_left_align"), screen);

    // The set-up function refers to prizes by reference, so it has to run before this method
    // returns. Creating the tiles comes last, since it needs the callbacks that are set here.
    ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(
        popup->getBgNode(),
        [&prizes](ZvScrollViewControllerNode* cards) {
            cards->fitScrollViewToContent = true;
            cards->setScrollBarEnabled(false);
            cards->horizontalMarginCallback = [] { return 0.0f; };
            cards->verticalMarginCallback = [] { return verticalMargin; };
            cards->startXPaddingCallback = [] { return startPadding; };
            // As many columns as tiles put all the cards in a single row: 3 prizes make 3 columns
            // and 1 row.
            cards->numberOfTilesCallback =
                cards->numberOfColumnsCallback = [count = static_cast<int>(prizes.size())] { return count; };
            // This callback keeps its own copy of the list, since it can be called after the
            // caller's list is gone. The index isn't checked here and relies on the number of
            // tiles given above.
            cards->createTileCallback = [prizes](engine::Widget*, int index) {
                return makeCard(*prizes[static_cast<size_t>(index)]);
            };
        })
        ->repopulateTiles();
}
