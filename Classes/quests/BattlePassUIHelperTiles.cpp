/*
 * Fills the tile of a tier and handles taps on it. fillTile() passes each half that has rewards to
 * fillTilePart(), which turns the manager's data and the progress bar's position into pictures,
 * marks and buttons. The collect button leads to collect(), which takes the rewards, chooses how
 * to present them and has the list build the tile again from the new state. A tier's number is
 * also its index in the list of milestones and in the scroll view.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "Classes/shaders/ShaderTesting.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvMultiImageDownloadIndicatorController.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

// The tile of a tier: the free reward, the reward for owners of the pass, and the buttons that collect them.

using EType = GenericPrize::EType;

namespace {

const std::string images = "csd_resources/feature_battle_pass/images/";
constexpr const char* noPicture = "csd_resources/ui/common/fill_transperant.png";
constexpr const char* downloadFile = "csd_resources/feature_shop/csd/shop_panel_download_anim.csb";

// Image nodes for a reward. Only one of them is visible.
constexpr const char* pictureNames[] = {
    "currency_image",          "banner_image", "header_image", "character_image", "treasure_box_open_image",
    "treasure_box_close_image"};

BattlePassDataManager& pass() {
    return BattlePassDataManager::getInstance();
}

// Returns the tier that the animated progress bar has reached.
int shownTier() {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Points that are still to be animated don't count yet: with a balance of 500 and 120 of them
    // pending, the tier is the one for 380 points. A tile thus doesn't light up before the bar
    // gets there.
    return pass().getMileStoneIndex(wallet.getUserBalance(ECurrency::BATTLE_PASS_POINTS) -
                                    wallet.getPendingDeltaCurrencyToAnimate(ECurrency::BATTLE_PASS_POINTS));
}

void shade(engine::Node* root, const char* name, bool isReached) {
    // The plain shader is applied too, since a tile that was grey needs its colors back once its
    // tier is reached.
    ShaderTesting::getInstance().applyShaderToImages(
        root, name, isReached ? ShaderTesting::EShader::PLAIN : ShaderTesting::EShader::GREY_SCALE, true);
}

// The size is tested first, so an empty list is allowed and gives false.
bool isSingle(const GenericPrize::Prizes& prizes, EType type) {
    return prizes.size() == 1 && prizes.front()->type == type;
}

// Shows the collectable's picture in one of the image nodes, and returns that node's name. Returns an empty string if
// the catalogue doesn't have the collectable.
std::string showCollectable(engine::Node* part, int32_t id) {
    const auto collectable = UserCollectableManagerV2::getInstance().getCollectableById(id);
    if (!collectable)
        return "";
    // Collectables of other types have no image node of their own and borrow the one for
    // currencies.
    const std::string name = collectable->type == ECollectableTypeV2::PROFILE_TAG         ? "header_image"
                             : collectable->type == ECollectableTypeV2::PROFILE_CHARACTER ? "character_image"
                             : collectable->type == ECollectableTypeV2::PROFILE_BANNER    ? "banner_image"
                                                                                          : "currency_image";
    CollectablePicture::show(ZvUI::find<engine::ImageView>(part, name), id, noPicture);
    ZvMultiImageDownloadIndicatorController::createUIAndController(part, downloadFile, "", name);
    return name;
}

} // namespace

std::string BattlePassUIHelper::getLocalPathForLowerTileBg() const {
    return images + "tile_blue.png";
}

std::string BattlePassUIHelper::getLocalPathForUpperTileBg() const {
    return images + "tile_yellow.png";
}

void BattlePassUIHelper::fillTile(engine::Node* tile, ZvScrollViewControllerNode* list, int tier) {
    // A tier outside the list of milestones leaves the tile unchanged.
    if (!tile || tier < 0 || tier >= std::ssize(pass().getBattlePassMileStones()))
        return;
    ZvUI::setuiTextRecursive(tile, "mile_stone_level_text", std::to_string(tier));
    // If the bar has reached tier 3, the numbers of tiles 0 to 3 are in color and that of tile 4
    // is grey.
    shade(tile, "mile_stone_level", shownTier() >= tier);
    // Level 0 is the free reward in the lower half, and level 1 the reward for owners of the pass
    // in the upper half.
    for (const auto& [name, level] : {std::pair{"lower_part", 0}, {"upper_part", 1}}) {
        engine::Node* part = ZvUI::findNodeWithName(tile, name);
        if (!part)
            continue;
        part->setVisible(!pass().getMileStoneRewards(tier, level).empty());
        if (part->visible())
            fillTilePart(part, list, tier, level);
    }
}

void BattlePassUIHelper::fillTilePart(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level) {
    if (!part || !AppConfig::Ins().battlepass_feature_enabled)
        return;
    const GenericPrize::Prizes prizes = pass().getMileStoneRewards(tier, level);
    const int userLevel = pass().getUserBattlePassLevel();
    const int reachedTier = shownTier();
    // This is the manager's answer, while isReached follows the animated bar. The collect button
    // needs both, so a reward that can be claimed has no button until the bar arrives.
    const bool isClaimable = pass().isMileStoneRewardsClaimable(tier, level);
    const bool isReached = reachedTier >= tier;
    // The free half has level 0 and is open to a player of level 0. The other half has level 1 and
    // stays locked for them.
    const bool isLocked = userLevel < level;
    const bool isOwned = doesUserHaveCollectable(prizes);

    ZvUI::setuiTextRecursive(part, "reward_text", translated(pass().getTileText(tier, level)));
    const std::string background = pass().getTileBackgroundImagePath(tier, level);
    // An image set for this tile takes precedence. The local images are used only if there is
    // none.
    ZvUI::setuiImageTextureRecursive(part, "tile_bg",
                                     !background.empty() ? background
                                     : level == 0        ? getLocalPathForLowerTileBg()
                                                         : getLocalPathForUpperTileBg());
    setRewardUiImageTextureAndApplyShader(part, prizes, pass().getTileRewardImagePath(tier, level), tier, reachedTier,
                                          isClaimable, userLevel, level);

    // Take the upper half of a reached tier with a claimable reward. At user level 0, it shows the
    // lock and the purchase button. At level 1, both give way to the collect button, and once the
    // reward is no longer claimable, the check appears. A collectable that the player already owns
    // shows only the check in all these cases.
    ZvUI::findAndSetNodeVisible(part, "collect_button", isReached && !isLocked && isClaimable && !isOwned);
    // An owned collectable gets its check even before its tier is reached. The check is then grey,
    // like the background.
    ZvUI::findAndSetNodeVisible(part, "check", isOwned || (isReached && !isLocked && !isClaimable));
    ZvUI::findAndSetNodeVisible(part, "lock", isLocked && !isOwned);
    // The lock is also shown on tiers ahead of the bar, but the offer to buy appears only where a
    // reward is waiting.
    ZvUI::findAndSetNodeVisible(part, "purchase_button_on_tile", isReached && isLocked && !isOwned);
    shade(part, "tile_bg", isReached);
    shade(part, "check", isReached);

    // The handlers keep plain pointers and run long after this method. The button is inside the
    // part, but the list has to outlive the tile.
    ZvUI::findAndAttachTesselButton(
        part, "collect_button", [this, part, list, tier, level](engine::Widget*) { collect(part, list, tier, level); });
    // The prizes are captured by value because the local list is gone when the player taps. The
    // button does nothing unless the reward is exactly one treasure box.
    ZvUI::findAndAttachTesselButton(part, "treasure_box_info_button", [prizes](engine::Widget*) {
        if (isSingle(prizes, EType::TREASURE_BOX))
            TreasureBoxUIHelper::getInstance().showTreasureBoxInfoPopup(prizes.front()->prizeID);
    });
    ZvUI::findAndAttachTesselButton(part, "purchase_button_on_tile", [this, part](engine::Widget*) {
        // showPurchasePopup() expects world coordinates, so the center of this half is converted.
        showPurchasePopup(part->toWorld({part->size().width / 2, part->size().height / 2}));
    });
}

void BattlePassUIHelper::collect(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level) {
    // What is presented below is what the manager returned, not what the tile showed before. An
    // empty list means that nothing was collected, and the tile stays as it is.
    const GenericPrize::Prizes prizes = pass().collectMileStoneRewards(tier, level);
    // A treasure box shows its contents itself, and the panel's listener of onTreasureBoxOpen updates the tile.
    if (prizes.empty() || isSingle(prizes, EType::TREASURE_BOX))
        return;

    // Only the toast can present currencies and collectables together. The branches below look
    // just at the first prize and rely on this check for the others being of the same type.
    if (GenericPrize::hasMixedRewardTypes(prizes)) {
        showRewardsAddedToast(prizes);
    } else if (prizes.front()->type == EType::COLLECTABLE_V2) {
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
        showCollectablesRewardPopup(prizes);
    } else if (prizes.front()->type == EType::CURRENCY) {
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
        showCurrencyRewardFlyAnim(part, prizes);
    }
    // This comes last, since building the tile again may replace the part from which the flight
    // takes its start.
    if (list)
        list->repopulateTile(tier);
}

bool BattlePassUIHelper::doesUserHaveCollectable(const GenericPrize::Prizes& prizes) const {
    return BattlePassDataManager::isOwnedCollectable(prizes);
}

void BattlePassUIHelper::setRewardUiImageTextureAndApplyShader(engine::Node* part, const GenericPrize::Prizes& prizes,
                                                               const std::string& image, int tier, int reachedTier,
                                                               bool isClaimable, int userLevel, int level) {
    if (prizes.empty())
        return;
    // Hide every image first, so that a tile filled for the second time doesn't keep its former
    // picture next to the new one.
    for (const char* name : pictureNames)
        ZvUI::findAndSetNodeVisible(part, name, false);

    // The first prize represents the whole list: a reward with several prizes shows only its
    // picture.
    const GenericPrize& prize = *prizes.front();
    const bool isReached = reachedTier >= tier;
    std::string name = "currency_image";
    if (prize.type == EType::TREASURE_BOX) {
        // A box is shown open only if its tier is reached, the player's level is high enough and
        // there is nothing left to claim. So a box of level 1 stays closed for a player of level
        // 0, even on a reached tier.
        const bool isClosed = !isReached || isClaimable || userLevel < level;
        name = isClosed ? "treasure_box_close_image" : "treasure_box_open_image";
        ZvUI::setuiImageTextureRecursive(part, name,
                                         isClosed ? AssetPathHelper::getClosedTreasureBoxImagePath(prize.prizeID)
                                                  : AssetPathHelper::getOpenTreasureBoxImagePath(prize.prizeID));
    } else if (prize.type == EType::COLLECTABLE_V2) {
        // If the catalogue doesn't have the collectable, the name remains "currency_image".
        if (const std::string own = showCollectable(part, prize.prizeID); !own.empty())
            name = own;
    } else if (prize.type == EType::CURRENCY) {
        // An image set for the tile replaces only the picture of a currency. Boxes and
        // collectables use their own.
        ZvUI::setuiImageTextureRecursive(
            part, name, image.empty() ? AssetPathHelper::getImagePathForRewards(ECurrency{prize.prizeID}) : image);
    }
    ZvUI::findAndSetNodeVisible(part, name, true);
    shade(part, name.c_str(), isReached);
    shade(part, "treasure_box_info_button_image", isReached);
}
