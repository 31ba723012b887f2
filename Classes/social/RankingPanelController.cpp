/*
 * Runs a leaderboard inside another node: it puts a list in place of the layout's scroll view,
 * counts down to the end of the period and offers the player's result for a finished one. Answers
 * from the server arrive through a signal, which restarts the timer and checks for a result again.
 * When the timer ends, it requests both leaderboards anew, and their answers come in through the
 * same signal.
 */
#include "Classes/social/RankingPanelController.h"

#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/social/RankingScrollView.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/ScrollView.h"

namespace {

// Seconds to wait after the timer has ended, because the last second still belongs to the old period.
constexpr float secondsToNextPeriod = 1;

} // namespace

engine::RefPtr<RankingPanelController> RankingPanelController::create(EGameId game, int64_t buyIn, EScoreType score,
                                                                      EScoreDurationType duration) {
    const auto panel = engine::makeAndInit<RankingPanelController>();
    // The key is only set after makeAndInit() has returned, so code that runs during init still
    // sees the default leaderboard. The last 0 selects the current period.
    panel->running = {game, buyIn, score, duration, 0};
    return panel;
}

void RankingPanelController::initUIElements() {
    if (!parent())
        return;
    // The RefPtr keeps the view alive between its removal from the old parent and its use in the
    // list. That parent has to be read first, since the view has none afterwards.
    if (const engine::RefPtr<engine::ScrollView> view = ZvUI::find<engine::ScrollView>(parent(), "scroll_view")) {
        engine::Node* ground = view->parent();
        view->removeFromParent();
        view->setScrollBar(false);
        if (const auto list = RankingScrollView::create(view, running))
            ground->addChild(list);
    }
    ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(ClientRankingsManagerV2::toBeTold(running));
    // The result may have been fetched already. If not, the signal handler below tries again when
    // rankings arrive.
    checkReward();
    ZvSignalConnectionControllerNode::listen(
        this, SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
            if (state.dataType != RestAPIDataState::RANKINGS || state.didErrorOccur() || !parent())
                return;
            updateTimer();
            checkReward();
        });
    updateTimer();
}

void RankingPanelController::checkReward() const {
    RankingRewardPopupHelper::getInstance().checkandShowRankingRewardPopup(ClientRankingsManagerV2::toBeTold(running),
                                                                           "");
}

void RankingPanelController::updateTimer() {
    const auto answer = ClientRankingsManagerV2::getInstance().getRankingResponse(running);
    // The end of the period is a server timestamp, so it can't be counted down to without the
    // server's time. Until all three are known, the timer gets 0 seconds.
    const bool isKnown = answer && answer->rankings && GameClock::isServerTimeKnown();
    // If the period ends while the list is open, fetch the new period and the player's result for the old one.
    const auto fetchNextPeriod = [board = running](ZvTimerControllerNode* timer) {
        // Works with a copy of the key instead of the panel, and waits on the timer's own node, so
        // it doesn't need the panel to exist any longer.
        timer->engine::Node::run(
            engine::sequence(engine::delay(secondsToNextPeriod), engine::call([board] {
                                 // toBeTold() is evaluated after the wait and not when the timer
                                 // starts, so it takes into account what has changed by then.
                                 for (const LeaderboardKey& asked : {board, ClientRankingsManagerV2::toBeTold(board)})
                                     ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(asked);
                             })));
    };
    ZvTimerControllerNode::run(parent(), "timer", isKnown ? GameClock::secondsUntil(answer->rankings->endTimeStamp) : 0,
                               ZvTimerControllerNode::TWO_ELEMENTS, fetchNextPeriod);
}
