/*
 * Fills popups and panels from scene files with the state of the player's collectables. The
 * showcase popup is the centre: it updates one page per main collectable, each page shows its
 * parts, and a tap on a claim button claims the part and redraws the tiles. Progress and pending
 * claims come from the track() manager and ownership from the user collectable manager, so the
 * helper keeps no state and each update asks them anew. The profile panel leads to the same
 * showcase popup through its button.
 */
#include "Classes/ring_feature/unused/LinearProgUIHelper.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/unused/LinearProgressionCollectableDataManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SimpleScrollViewWithCallbacks.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/PageView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

const std::string files = "csd_resources/feature_rings/csd/linearprog/";
constexpr float tileGap = 10;
// The opacity of those parts of a collectable that the player hasn't earned yet.
constexpr uint8_t missingOpacity = 100;

LinearProgressionCollectableDataManager& track() {
    return LinearProgressionCollectableDataManager::getInstance();
}

// Common way to open the popups here. Returns null if the scene can't be shown, so callers must
// check the result before they attach buttons or set texts.
engine::RefPtr<GenericTwoButtonPopupV2> showPopup(const std::string& file, const std::string& button) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(files + file, button);
    if (!popup)
        return nullptr;
    popup->closeOnBack = false;
    return popup;
}

// A record alone isn't enough: one with a count of 0 means that the player doesn't own the
// collectable.
bool owns(int64_t userId, int32_t collectableId) {
    const auto owned = UserCollectableManagerV2::getInstance().getUserCollectableById(userId, collectableId);
    return owned && owned->count > 0;
}

// If the file doesn't exist, the node keeps the picture it has from the scene file.
void showPicture(engine::Node* node, const std::string& name, const std::string& path) {
    if (engine::files::exists(path))
        ZvUI::setuiImageTextureRecursive(node, name, path);
}

std::string wholeAmount(int64_t amount) {
    return Utils::int64ToCommaFormattedV2(amount, AppConfig::Ins().numericSystem);
}

// Searches below the current page only, because other pages can hold a node with the same name.
void bouncePage(engine::PageView* pages) {
    ZvUI::runRepeatOrNonRepeatAnim(ZvUI::findNodeWithName(pages->page(pages->currentPage()), "FileNode_tile"),
                                   files + "linear_tile_showcasepopup.csb", true, false, "bouce_chunks", "");
}

} // namespace

LinearProgUIHelper& LinearProgUIHelper::getInstance() {
    static LinearProgUIHelper instance;
    return instance;
}

void LinearProgUIHelper::showShowcasePopup() {
    const auto popup = showPopup("linear_popup_showcase.csb", "OK");
    if (!popup)
        return;
    ZvUI::findAndAttachTesselButton(popup, "info_button", [this](engine::Widget*) { showMainInfoPopup(); });
    if (auto* pages = ZvUI::find<engine::PageView>(popup, "pageview")) {
        pages->setIndicator(true);
        pages->onEvent([pages](engine::Widget*, int event) {
            if (event == engine::PageView::TURNED)
                bouncePage(pages);
        });
    }
    // Pages are matched by ID and not by position: the collectable with ID 12 fills "Panel_12".
    // updateShowcasePage ignores a collectable that has no such panel.
    for (const auto& main : track().getMainCollectables())
        updateShowcasePage(ZvUI::findNodeWithName(popup, "Panel_" + std::to_string(main->collectableId)), main);
    // Asked each time the showcase opens, so a reward that wasn't collected is offered again the
    // next time.
    if (track().anyClaimPendingForMainCollectable())
        showMainCollectableRewardPopup();
}

void LinearProgUIHelper::showMainInfoPopup() {
    showPopup("linear_popup_info.csb", "OK");
}

void LinearProgUIHelper::showMainCollectableRewardPopup() {
    const auto main = UserCollectableManagerV2::getInstance().getCollectableById(track().getCurrentMainCollectableID());
    // Without a current main collectable there's no reward to name, so no popup opens.
    const auto popup = main ? showPopup("linear_popup_maincollectable_reward.csb", "Collect") : nullptr;
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(popup, "chip_reward_amount", wholeAmount(main->rewardAmount));
    // Only the centre button claims. If the popup reports another button, the claim stays pending.
    popup->setClaimCallbackType2([](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            track().claimCurrentMainCollectable();
    });
}

// Puts a page into one of three states. An owned collectable shows its own picture, the current
// one shows progress and reward, and one that is neither shows the hint to clear the previous one.
// The parts are drawn in the last two states.
void LinearProgUIHelper::updateShowcasePage(engine::Node* page, const std::shared_ptr<CollectableV2>& main) {
    if (!page || !main)
        return;
    const int32_t id = main->collectableId;
    const int64_t userId = UserDetailManager::localUserId();
    const bool isOwned = owns(userId, id);
    // Owned wins over current: if the manager still names a collectable that the player already
    // owns, its page shows the collected state.
    const bool isCurrent = !isOwned && id == track().getCurrentMainCollectableID();
    ZvUI::findAndSetNodeVisible(page, "collected_state", isOwned);
    ZvUI::findAndSetNodeVisible(page, "not_collected_state", !isOwned);
    ZvUI::findAndSetNodeVisible(page, "FileNode_progress", isCurrent);
    ZvUI::findAndSetNodeVisible(page, "clear_previous_text", !isOwned && !isCurrent);
    if (isOwned) {
        showPicture(page, "collectable_image", AssetPathHelper::getPathForLinearMainCollectable(id));
        // An owned page needs no parts or progress, and those nodes aren't updated.
        return;
    }
    const auto chunkIds = track().getChunkCollectableIDs(id);
    if (isCurrent) {
        updateNumOfChunksCollectedText(chunkIds, main, page);
        updateMainCollectableRewardAmount(page, main);
        updateChunkPointsText(page, track().getCurrentChunkID());
    }
    updateChunkUIInShowCasePopup(chunkIds, userId, page);
}

// Redraws the tiles of one page from the current data. It can be called repeatedly, and calls
// itself after a claim.
void LinearProgUIHelper::updateChunkUIInShowCasePopup(const std::vector<int32_t>& chunkIds, int64_t userId,
                                                      engine::Node* page) {
    for (size_t i = 0; i < chunkIds.size(); ++i) {
        // Tiles are numbered from 0 in the order of chunkIds: the IDs 101 and 102 go to
        // "panel_CHUNK_0" and "panel_CHUNK_1". An ID without a panel is skipped.
        engine::Node* tile = ZvUI::findNodeWithName(page, "panel_CHUNK_" + std::to_string(i));
        if (!tile)
            continue;
        const int32_t id = chunkIds[i];
        // At most the current part can be claimed, so a pending claim doesn't show buttons on the
        // other tiles.
        const bool isClaimable = id == track().getCurrentChunkID() && track().anyClaimPendingForChunkCollectable();
        ZvUI::findAndSetNodeVisible(tile, "claim_button", isClaimable);
        // Captures the list by value, because the reference passed to this method may be gone when
        // the button is tapped.
        ZvUI::findAndAttachTesselButton(tile, "claim_button", [this, chunkIds, userId, page](engine::Widget*) {
            track().claimCurrentChunk();
            // Redraws all tiles and not just this one, since the claim can change which part is
            // current.
            updateChunkUIInShowCasePopup(chunkIds, userId, page);
        });
        // A part that waits for its claim is already drawn at full opacity, although the player
        // doesn't own it yet.
        tile->setOpacity(owns(userId, id) || isClaimable ? 255 : missingOpacity);
        showPicture(tile, "chunk_" + std::to_string(i), AssetPathHelper::getPathForLinearChunkCollectable(id));
    }
}

// Shows collected and total parts, such as "3/8" for three collected IDs out of a list of eight.
void LinearProgUIHelper::updateNumOfChunksCollectedText(const std::vector<int32_t>& chunkIds,
                                                        const std::shared_ptr<CollectableV2>& main,
                                                        engine::Node* page) {
    if (main)
        ZvUI::setuiTextRecursive(page, "chunk_collected_text",
                                 std::to_string(track().getChunkIDsAlreadyCollected(main->collectableId).size()) + "/" +
                                     std::to_string(chunkIds.size()),
                                 false, true);
}

// Shows points as progress and requirement in short form, while the rewards are written out in
// full by wholeAmount.
void LinearProgUIHelper::updateChunkPointsText(engine::Node* page, int32_t chunkId) {
    ZvUI::setuiTextRecursive(page, "chunk_points",
                             shortAmount(track().getProgressForChunk(chunkId)) + " / " +
                                 shortAmount(track().getPointsRequiredForChunk(chunkId)));
}

void LinearProgUIHelper::updateMainCollectableRewardAmount(engine::Node* page,
                                                           const std::shared_ptr<CollectableV2>& main) {
    if (main)
        ZvUI::setuiTextRecursive(page, "reward_amount", wholeAmount(main->rewardAmount));
}

void LinearProgUIHelper::updateCollectableUIInSocialUserInfoPopup(engine::Node* popup, int64_t userId) {
    engine::Node* panel = ZvUI::findNodeWithName(popup, "linear_collectables_panel");
    ZvUI::findAndSetNodeVisible(panel, "notif_button", track().anyClaimPendingForChunkCollectable());
    ZvUI::findAndAttachTesselButton(panel, "notif_button", [this](engine::Widget*) { showShowcasePopup(); });

    // Put the list into a grid only once. It's renamed then, so the next call doesn't find it.
    const engine::RefPtr<engine::ScrollView> list = ZvUI::findOptional<engine::ScrollView>(panel, "scroll_view");
    if (!list || !list->parent())
        return;
    list->setName("scroll_view1");
    // Fetched before the list is removed, since a removed node has no parent. The RefPtr on the
    // list keeps it alive until the grid has taken it over.
    const engine::RefPtr<engine::Node> holder = list->parent();
    list->removeFromParentAndCleanup(false);
    const auto grid = SimpleScrollViewWithCallbacks::create(list);
    if (!grid)
        return;
    holder->addChild(grid);

    const auto owned =
        UserCollectableManagerV2::getInstance().getUserCollectablesOfType(userId, ECollectableTypeV2::LINEAR_MAIN);
    grid->isTileCallback = [](engine::Node*) { return true; };
    grid->horizontalMarginCallback = [] { return tileGap; };
    grid->verticalMarginCallback = [] { return 0.0f; };
    grid->numberOfRowsCallback = [] { return 1; };
    // Both callbacks return the same count. With one row, five owned collectables give five
    // columns and five tiles, and none gives an empty grid.
    grid->numberOfColumnsCallback =
        grid->numberOfTilesCallback = [count = static_cast<int>(owned.size())] { return count; };
    // Keeps its own copy of the list, because the grid can call this after the method has
    // returned. The index stays below the count taken from the same list.
    grid->tileSetUpCallback = [owned](engine::Widget* tile, int index) {
        showPicture(tile, "collectable_image",
                    AssetPathHelper::getPathForLinearMainCollectable(owned[static_cast<size_t>(index)]->collectableId));
    };
    // Must come last, as the grid needs its callbacks to build the tiles.
    grid->checkDataAndRefreshUI(false);
}
