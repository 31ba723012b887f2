/*
 * Shows one leaderboard in a scroll view and keeps it current. Creation requests the data and runs
 * a first refresh, and a later signal about rankings runs the same refresh again. The refresh
 * takes the answer and the rewards, works out the rows and rebuilds the tiles, which createNewTile
 * fills from all three. The rows are indexes into the answer, so the two must stay in step.
 */
#include "Classes/social/RankingScrollView.h"

#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingRewardsSpec.h"
#include "Classes/social/RankingRows.h"
#include "Classes/social/RankingTileV3.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/HeldTiles.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

constexpr float spinnerLift = 40;

} // namespace

engine::RefPtr<RankingScrollView> RankingScrollView::create(const engine::RefPtr<engine::ScrollView>& scrollView,
                                                            const LeaderboardKey& board) {
    const auto list = engine::make<RankingScrollView>();
    if (!list->init(scrollView))
        return nullptr;
    // Has to be set before the first refresh, which looks up its data by this key.
    list->board = board;
    const engine::Vec2 middle{list->size().width / 2, list->size().height / 2};
    if (list->spinner && list->spinnerText) {
        list->spinnerText->setPosition(middle);
        list->spinner->setPosition({middle.x, middle.y + spinnerLift});
    }
    ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(board);
    list->checkDataAndRefreshUI(true);
    ZvSignalConnectionControllerNode::listen(
        list.get(), SignalManager::onRestServerDataChange, [view = list.get()](const RestAPIDataState& state) {
            // Answers with another previousIndex cause no rebuild here, so they don't move the
            // list either.
            if (state.dataType == RestAPIDataState::RANKINGS && state.getUserData("previousIndex") == "0")
                view->checkDataAndRefreshUI(true);
        });
    return list;
}

void RankingScrollView::checkDataAndRefreshUI(bool force) {
    // A rebuild replaces the tiles and scrolls, so it is put off while a finger is on the list.
    // The callback then runs the refresh again.
    if (!force || mustWaitForFinger(this, innerScrollView, [this] { checkDataAndRefreshUI(true); }))
        return;
    ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    const RestAPIDataState& state = leaderboards.getOrCreateDataStateIfRequired(board);
    answer = leaderboards.getRankingResponse(board);
    rewards = leaderboards.getRankingRewardsSpec(board);
    // An old answer isn't shown while its state isn't ready. If there is neither a fetch nor an
    // error, the view stays as it is.
    if (answer && state.isDataReady()) {
        if (!answer->rankings || !rewards)
            return;
        rows = RankingRows::of(*answer->rankings);
        hideSpinner();
        repopulateTiles();
        autoScrollToUserTile();
        // The rows are no use for this test, as an empty ranking still has the gap at the end.
        if (answer->rankings->userIdList.empty() && spinnerText) {
            spinnerText->setVisible(true);
            spinnerText->setString("Nobody has points yet.\nBe the first!");
            ZvUI::translateAndFit(spinnerText);
        }
    } else if (state.isFetching) {
        showSpinner();
    } else if (state.didErrorOccur()) {
        showError();
    }
}

engine::RefPtr<engine::Widget> RankingScrollView::createNewTile(int index) {
    const auto tile = RankingTileV3::create(sampleTile->clone());
    const int row = rows[static_cast<size_t>(index)];
    if (row == RankingRows::gap) {
        tile->showNothing();
        return tile;
    }
    const Rankings& rankings = *answer->rankings;
    const auto entry = static_cast<size_t>(row);
    const int64_t player = rankings.userIdList[entry];
    // Players with the same score get the same prize.
    const GenericPrize::Prizes prizes = rewards->getReward(rankings.getEffectiveRank(player));
    // The rank shown is the listed one, while the prize above goes by the effective rank. Only the
    // amount of the first prize is displayed.
    tile->show({.userId = player,
                .rank = rankings.rankList[entry],
                .score = rankings.scoreList[entry],
                .reward = prizes.empty() ? 0 : prizes.front()->amount,
                .user = answer->getUserDetails(player)});
    return tile;
}

bool RankingScrollView::isTile(engine::Node* node) {
    return dynamic_cast<RankingTileV3*>(node);
}

// Finds the tile by the name that RankingTileV3::show gives to the player's own row, so the tiles
// must exist already. Positions count from the bottom but scrolling from the top, in percent: at a
// height of 1000, a tile at 750 scrolls to 25.
void RankingScrollView::autoScrollToUserTile() {
    const engine::Node* own = innerScrollView->inner()->child("userTile");
    const float height = innerScrollView->innerSize().height;
    if (own && height > 0)
        innerScrollView->scrollTo((height - own->position().y) * 100 / height);
}
