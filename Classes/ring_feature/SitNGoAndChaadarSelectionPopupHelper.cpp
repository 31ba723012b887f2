/*
 * Builds the popup in which the player picks a tournament, with a leaderboard beside the tiles in
 * some editions. showSelectionPopup() loads the scene, makes room for the leaderboard and hands
 * callbacks to a scroll view controller, which fills each tile through initializeTileUI(). A tap
 * on a tile goes to handleClickOnTile(), which compares the wallet with both prices and either
 * offers the missing currency or sends the player to the table. The chosen tournament becomes the
 * store's current one only in the callback given to sitDown().
 */
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"

#include "Classes/buy_in/WayToTable.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

using TournamentPtr = SitNGoAndChaadarSelectionPopupHelper::TournamentPtr;

constexpr const char* sitNGoChoice = "csd_resources/SitNGoSelectionPopup.csb";
constexpr const char* chaadarChoice = "csd_resources/ChaadarSelectionScrollViewPopup.csb";
constexpr const char* rankingPanel = "csd_resources/ranking_panel_chaadar.csb";

// The width kept free at the left of the list for the leaderboard, see layOutList().
constexpr float rankingWidth = 400;
// Draws the leaderboard above the tiles.
constexpr int rankingZ = 10000;
constexpr float startPadding = 65;
constexpr float sitNGoMargin = -10;
constexpr float chaadarMargin = 50;
constexpr float fadeInSeconds = 1;
constexpr float tileZoom = -0.03f;
constexpr float albumZoom = 0.05f;
constexpr uint8_t opaque = 255;
constexpr int amountDigits = 3;

// Only these two editions show the leaderboard. The list's layout and the ranking panel both ask
// this method, so space is reserved exactly when the panel is filled.
bool hasRankings() {
    const int32_t edition = AppConfig::Ins().app_id;
    return edition == Editions::poker || edition == Editions::poker2;
}

std::string shortIfRound(int64_t amount) {
    return Utils::int64ToShortStringIfRoundedOff(amount, amountDigits, AppConfig::Ins().numericSystem);
}

// Offers exactly the missing amount. If there is no such offer, tells the player what is missing.
void offer(ECurrency currency, int64_t missing, const char* title, const char* question) {
    const auto need =
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, static_cast<int32_t>(currency), missing);
    // A `missing` of 0 skips the exact offer and goes straight to the general popup.
    // handleClickOnTile() uses this when two currencies are short, since one offer covers only one
    // of them.
    if (missing > 0 && AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
                           need, AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::TOURNAMENT_TILE))
        return;
    const auto popup = InsufficientFundToJoinPopup::show(0, 0);
    if (!popup)
        return;
    popup->setTitle(translated(title));
    popup->setDescription(translated(question));
    // The popup's own picture stays for chips, and only a lack of gems replaces it.
    if (currency == ECurrency::GEMS)
        ZvUI::setuiImageTextureRecursive(popup, "picture", "csd_resources/ui/moments/no_gems.png");
}

// Makes the list of tiles reach from the leaderboard to the right edge of the screen.
void layOutList(engine::Node* popup) {
    auto* list = ZvUI::find<engine::ScrollView>(popup, "scroll_view");
    if (!list)
        return;
    const float screen = AppConfig::Ins().screenSize.width;
    const float margin = hasRankings() ? rankingWidth : 0;
    const float width = screen - margin;
    list->setSize({width, list->size().height});
    // x is the list's centre, measured from the middle of the screen. On a screen 1280 wide with
    // the leaderboard, the width is 880 and x is 400 + 440 - 640 = 200. Without the leaderboard
    // the list is 1280 wide and x is 0.
    list->setPositionX(margin + width / 2 - screen / 2);
}

} // namespace

// Returns null only if the scene can't be shown. Without a config store the popup still opens, but
// with no tiles.
engine::RefPtr<zvui::GenericTwoButtonPopupV2> SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(EGameId game) {
    const auto store = SitNGoConfigManager::getInstance();
    const auto tournaments = store ? store->getAllConfigs(game, 0) : SitNGoConfigManager::ConfigList{};
    auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(game == EGameId::CHAADAR ? chaadarChoice : sitNGoChoice,
                                                              "", PopupIDs::CHAADAR_SELECTION_POPUP);
    if (!popup)
        return nullptr;
    popup->setBGLayerOpacity(opaque);
    // Puts the button's right edge on the edge of the screen, with x measured from the middle. A
    // button 80 wide at scale 1 on a screen 1280 wide gets x = 600, so it ends at 640.
    if (auto* close = ZvUI::find<engine::Button>(popup, "close_button"))
        close->setPositionX((AppConfig::Ins().screenSize.width - close->scaleX() * close->size().width) / 2);
    ZvUI::findAndAttachTesselButton(
        ZvUI::findNodeWithName(popup, "my_trophies_icon"), "collections_button",
        [game](engine::Widget*) { SitNGoAndChaadarUIHelper::getInstance().showAllRingsPopup(game); }, albumZoom);
    initializeRankingPanel(game, -1, EScoreType::POINTS, EScoreDurationType::DAILY, popup, true);

    // The list gets its final width before repopulateTiles() fills it below.
    layOutList(popup);
    const auto count = [number = static_cast<int>(tournaments.size())] { return number; };
    engine::Node* list = ZvUI::findNodeWithName(popup, "scroll_view");
    if (!list)
        return popup;
    ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(list->parent(), [&](ZvScrollViewControllerNode* tiles) {
        // With as many columns as tiles, all the tiles stand in a single row.
        tiles->numberOfTilesCallback = tiles->numberOfColumnsCallback = count;
        tiles->horizontalMarginCallback = [game] { return game == EGameId::SITNGO ? sitNGoMargin : chaadarMargin; };
        tiles->startXPaddingCallback = [] { return startPadding; };
        // The callback outlives this method, so it holds its own copy of the list. This also keeps
        // each index tied to the same tournament while the popup is open.
        tiles->populateTileCallback = [game, tournaments](engine::Node* tile, int index) {
            initializeTileUI(game, tournaments, tile, index);
        };
    })->repopulateTiles();
    return popup;
}

// Does nothing in editions without rankings or in a scene without the panel. If
// `createLeaderboard` isn't set, the panel is still placed, only without a leaderboard in it.
void SitNGoAndChaadarSelectionPopupHelper::initializeRankingPanel(EGameId game, int64_t buyIn, EScoreType score,
                                                                  EScoreDurationType duration, engine::Node* popup,
                                                                  bool animate) {
    engine::Node* panel = hasRankings() ? ZvUI::findNodeWithName(popup, "ranking_panel") : nullptr;
    if (!panel)
        return;
    if (createLeaderboard)
        panel->addChild(createLeaderboard(game, buyIn, score, duration));
    panel->parent()->setZ(rankingZ);
    if (!animate)
        return;
    ZvUI::runRepeatOrNonRepeatAnim(panel, rankingPanel, true, false, "move_in_animation", "");
    const engine::Size screen = AppConfig::Ins().screenSize;
    // Moves the panel's parent to the lower left corner, counted from the middle of the screen:
    // (-640, -360) at 1280 x 720. Without `animate` the parent keeps its place.
    panel->parent()->setPosition(-screen.width / 2, -screen.height / 2);
}

// Fills one tile and fades it in. An index outside the list leaves the tile with the contents it
// has in the scene.
void SitNGoAndChaadarSelectionPopupHelper::initializeTileUI(EGameId game, const std::vector<TournamentPtr>& tournaments,
                                                            engine::Node* tile, int index) {
    tile->setOpacity(0);
    tile->run(engine::fadeIn(fadeInSeconds));
    if (index < 0 || index >= std::ssize(tournaments))
        return;
    const TournamentPtr& tournament = tournaments[static_cast<size_t>(index)];
    // The buy-in is part of the file name, so each buy-in needs its own picture: a SITNGO buy-in
    // of 5000 loads "sitngo_panel_5000.png".
    const std::string picture = (game == EGameId::SITNGO ? "csd_resources/ui/sitngo/sitngo_panel_"
                                                         : "csd_resources/ui/chaadar/match3_panels_crop_") +
                                std::to_string(tournament->buyInAmount) + ".png";

    // Players get no battle pass points for Chaadar tournaments.
    const int64_t points =
        game == EGameId::SITNGO
            ? BattlePassDataManager::getInstance().getBppRewardForSitngoBuyIn(tournament->buyInAmount)
            : 0;
    if (engine::Node* reward = ZvUI::findNodeWithName(tile, "bpp_reward_panel")) {
        reward->setVisible(points > 0);
        ZvUI::setuiTextRecursive(reward, "bpp_amount", shortIfRound(points));
        ZvUI::setuiImageTextureRecursive(
            reward, "bpp_icon", AssetPathHelper::getIconPathForCurrency(ECurrency::BATTLE_PASS_POINTS, points));
    }
    // The handler holds a shared pointer, so the tournament stays alive as long as the button can
    // be tapped.
    if (auto* play = ZvUI::findAndAttachTesselButton(
            tile, "play_button", [tournament](engine::Widget*) { handleClickOnTile(tournament); }, tileZoom)) {
        play->setImage(picture);
        play->setPressedImage(picture);
    }
    updateTrophyProgress(game, tournament, tile, index);
}

// The tile's scene holds a panel for each of several buy-ins, and the one whose name ends in this
// buy-in is shown. If there is none, all of them stay hidden and no progress is written.
void SitNGoAndChaadarSelectionPopupHelper::updateTrophyProgress(EGameId game, const TournamentPtr& tournament,
                                                                engine::Node* tile, int index) {
    engine::Node* panels = ZvUI::findNodeWithName(tile, "individual_panel");
    if (!panels)
        return;
    // Hide them all first, so that just the matching panel is visible afterwards.
    for (const auto& panel : panels->children())
        panel->setVisible(false);
    engine::Node* panel =
        ZvUI::findOptional(panels, "individual_panel_" + std::to_string(tournament->buyInAmount), false);
    if (!panel)
        return;
    panel->setVisible(true);
    ZvUI::setuiTextRecursive(panel, "entry_amount", shortIfRound(tournament->buyInAmount));
    ZvUI::setuiTextRecursive(panel, "first_prize",
                             shortIfRound(tournament->prizeAmounts.empty() ? 0 : tournament->prizeAmounts.front()));

    // The trophy is looked up by the tile's position, not by the buy-in. The order of the
    // tournaments must therefore match the order that the data manager assumes.
    const int ring = SitNGoAndChaadarCollectableDataManager::getInstance().getCollectableIDForTileIndex(game, index);
    // The manager returns -1 for a tournament without a trophy. Its prices are already written,
    // and only the crown progress is left out.
    if (ring < 1)
        return;
    const SitNGoAndChaadarUIHelper& widgets = SitNGoAndChaadarUIHelper::getInstance();
    widgets.updateCollectableProgressHolder(game, panel, ring);
    widgets.updateCollectableProgressBar(game, tile, ring);
}

void SitNGoAndChaadarSelectionPopupHelper::handleClickOnTile(const TournamentPtr& tournament) {
    if (!tournament)
        return;
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Zero or less means that the player can pay. With a price of 5000, a balance of 5000 gives 0
    // and a balance of 3800 gives 1200 missing.
    const int64_t missingChips = tournament->buyInAmount - wallet.getUserBalance(ECurrency::COIN);
    const int64_t missingGems = tournament->gemsBuyInAmount - wallet.getUserBalance(ECurrency::GEMS);
    // This case must come first, or the player would be told about just one of the two missing
    // currencies.
    if (missingChips > 0 && missingGems > 0) {
        offer(ECurrency::COIN, 0, "Not Enough Chips & Gems!", "Would you like to buy some Chips & Gems?");
        return;
    }
    if (missingGems > 0) {
        offer(ECurrency::GEMS, missingGems, "Not Enough Gems!", "Would you like to buy some Gems?");
        return;
    }
    if (missingChips > 0) {
        offer(ECurrency::COIN, missingChips, "Not Enough Chips!", "Would you like to buy some Chips?");
        return;
    }
    // The context and the current tournament are set in the callback, so a tap that ends in an
    // offer leaves them unchanged. The captured pointer keeps the tournament alive until sitDown()
    // has finished with the callback.
    WayToTable::sitDown(tournament->buyInAmount, tournament->gemsBuyInAmount, [tournament] {
        BaseSceneManager::getInst()->setContextVariables(tournament->gameId, EGameVariation::NONE,
                                                         EConnectionMode::ONLINE);
        if (const auto store = SitNGoConfigManager::getInstance())
            store->currentConfig = tournament;
    });
}
