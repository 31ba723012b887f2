/*
 * Tells players how they did in finished ranking periods and pays their reward. One method
 * requests the results of the awaited leaderboards and another shows them; both go through the
 * same list, and a result can only appear once its answer has come. The popup's claim callback
 * then settles the period and hands over the prize. What has been seen and settled is kept in the
 * preferences for each leaderboard, beside the awaited periods that ClientRankingsManagerV2
 * tracks, and either record can make a result due.
 */
#include "Classes/social/RankingRewardPopupHelper.h"

#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingRewardsSpec.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/ListView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr uint8_t dimmerOpacity = 155;

// Writes "The first 20 places win a prize", centred in its parent. The number is a separate text, with its own colour.
void writeRewardedPlaces(engine::Node* popup, int64_t count) {
    auto* line = ZvUI::findOptional<engine::ListView>(popup, "listView_3");
    if (!line)
        return;
    // The order matters: the number changes the width of the line, and the position below is
    // worked out from the fitted width.
    ZvUI::setuiTextRecursive(line, "text_1", std::to_string(count));
    ZvUI::adjustListViewSizeToFitChildren(line);
    line->setPositionX(line->parent()->size().width / 2 +
                       (line->anchor().x - 0.5f) * line->size().width * line->scaleX());
}

// Returns whether the player needn't see the result of this period. Either they have already confirmed it, or it's the
// first period that they ever see, or they have seen a later one, which is possible if a clock was set back.
bool isSettled(const LeaderboardKey& board, const Rankings& rankings) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::string endKey = ClientRankingsManagerV2::getPrefKeyForRankingEndingTimeStamp(board);
    const std::string settledKey = ClientRankingsManagerV2::getPrefKeyForIsRankingRewardGiven(board);
    const int64_t lastEnd =
        GameClock::getLastPeriod(endKey, rankings.endTimeStamp, rankings.endTimeStamp - rankings.startTimeStamp);
    if (lastEnd > rankings.endTimeStamp)
        return true;
    // A newer period replaces the saved one. With a saved end of 2000 and an answer that ends at
    // 3000, the flag becomes false and the result is due. If nothing was saved, lastEnd is -1 and
    // the flag becomes true. Later calls for the same period skip this block and read the flag.
    if (lastEnd < rankings.endTimeStamp) {
        // The flag belongs to the saved end. If the new end were stored with the old flag, a
        // settled old period would hide the new result.
        const GameUserPreferences::OneWrite together;
        preferences.setBoolForKey(settledKey, lastEnd == -1);
        preferences.setInt64ForKey(endKey, rankings.endTimeStamp);
    }
    return preferences.getBoolForKey(settledKey, false);
}

// Calls `fn` for each leaderboard that may have a result for the player: those for all tournaments, if the player has
// taken part, and those of events. `fn` gets the key of the result to show next, and the leaderboard's name, which is
// empty for those of all tournaments.
void forEachAwaitedRanking(const std::function<void(const LeaderboardKey&, const std::string& name)>& fn) {
    // Index 0 is the current period, which has no final result, so only a higher index is worth
    // passing on.
    for (const EGameId game : {EGameId::SITNGO, EGameId::CHAADAR})
        if (const LeaderboardKey board{.gameId = game}; ClientRankingsManagerV2::getAwaitedIndex(board) > 0)
            fn(ClientRankingsManagerV2::toBeTold(board), "");
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::sitNGoEvent)) {
        const int64_t buyIn = event->getIntegerFromMap(FutureEventKeys::BUY_IN_AMOUNT, 0);
        const std::string daily = EScoreDurationType_toString(EScoreDurationType::DAILY);
        const auto period =
            EScoreDurationType_fromString(event->getStringFromMap(FutureEventKeys::SCORE_DURATION_TYPE, daily));
        // An event without a buy-in in its data reads as 0 and is left out.
        if (buyIn != 0)
            fn(ClientRankingsManagerV2::toBeTold({EGameId::SITNGO, buyIn, EScoreType::POINTS, period, 0}),
               event->getStringFromMap(FutureEventKeys::LEADERBOARD_NAME, ""));
    }
}

} // namespace

RankingRewardPopupHelper& RankingRewardPopupHelper::getInstance() {
    static RankingRewardPopupHelper instance;
    return instance;
}

void RankingRewardPopupHelper::refreshClientRankingInfoForSitngoEvent() {
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string&) {
        ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(board);
    });
}

void RankingRewardPopupHelper::checkAndShowSitngoEventLeaderboardReward() {
    // Only one result is shown at a time.
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string& name) {
        // An empty heading leaves the popup's own heading as it is.
        getInstance().checkandShowRankingRewardPopup(
            board, name.empty()
                       ? ""
                       : Utils::fillPlaceholders(translated("%s SIT-N-GO LEADERBOARD RESULTS"), {translated(name)}));
    });
}

bool RankingRewardPopupHelper::isAsking() const {
    // The cast gives null if there is no popup, which counts as not asking. A popup that is
    // sliding out doesn't count either, so the next result needn't wait for its animation.
    const auto* popup = dynamic_cast<const GenericTwoButtonPopupV2*>(result.get());
    return popup && popup->isRunning() && !popup->slidingOut;
}

void RankingRewardPopupHelper::checkandShowRankingRewardPopup(const LeaderboardKey& board, const std::string& heading) {
    const ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    const auto answer = leaderboards.getRankingResponse(board);
    // Nothing has been saved at this point, so a result that is held back by another popup can
    // still be shown by a later call.
    if (isAsking() || !answer || !answer->rankings)
        return;
    const Rankings& rankings = *answer->rankings;

    const int64_t start = rankings.startTimeStamp;
    // isSettled() has to stay on the left, because it also records a new period and would be
    // skipped for awaited ones otherwise. An awaited period is shown even if isSettled() returns
    // true, as it does for the first period ever seen.
    if (isSettled(board, rankings) && !ClientRankingsManagerV2::isAwaited(board, start))
        return;

    const int64_t me = UserDetailManager::localUserId();
    // The two ranks serve different ends: the listed one is written in the popup, while the
    // effective one selects the prizes.
    const int64_t listedRank = rankings.getRank(me);
    const int64_t sharedRank = rankings.getEffectiveRank(me);
    const auto spec = leaderboards.getRankingRewardsSpec(board);
    // There is no result to show without a rank or the reward rules, so the period is settled
    // without a popup and is no longer awaited.
    if (listedRank == -1 || sharedRank == -1 || !spec) {
        ClientRankingsManagerV2::settleAwaited(board, start);
        return;
    }
    const auto popup = showRankingRewardPopup(board, listedRank, spec->getReward(sharedRank),
                                              spec->getNumOfTopUsersWhoWillGetReward());
    // Stored before the early return, since isAsking() also has to notice popups without a
    // heading.
    result = engine::NodeHandle(popup.get());
    if (!popup || heading.empty())
        return;
    for (const char* name : {"leaderboard_heading", "leaderboard_heading_1"})
        ZvUI::setuiTextRecursive(popup, name, heading, false, true);
    ZvUI::translateAndFit(popup);
}

engine::RefPtr<GenericTwoButtonPopupV2>
RankingRewardPopupHelper::showRankingRewardPopup(const LeaderboardKey& board, int64_t rank,
                                                 const GenericPrize::Prizes& prizes, int64_t rewardedRankCount) const {
    // Each game that reaches this needs two layouts, one with a prize and one without.
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/RankingResultPopup" + EGameId_toString(board.gameId) +
                                                       (prizes.empty() ? "_nowin.csb" : "_win.csb"),
                                                   PopupIDs::RANKING_REWARD_POPUP);
    if (!popup)
        return nullptr;
    // If a place has several prizes, only the amount of the first one counts. It's always paid in chips.
    const int64_t amount = prizes.empty() ? 0 : prizes.front()->amount;
    const auto write = [&popup](const char* name, const std::string& text) {
        ZvUI::setuiTextRecursive(popup, name, text, false, true);
    };
    // Ranks count from 0, so rank 0 is written as the ordinal of 1.
    write("rank_label", LocalizationManager::getInstance().getOrdinal(rank + 1));
    if (!prizes.empty())
        write("reward_amount_label", shortAmount(amount));
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    // A prize with an amount of 0 still uses the winning layout, but its button says OK because
    // there is nothing to collect.
    popup->setCenterButtonText(amount > 0 ? "Collect" : "OK");
    writeRewardedPlaces(popup, rewardedRankCount);
    popup->setBGLayerOpacity(dimmerOpacity);
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    // Closing the popup also collects the reward, but the back key would close it without that.
    popup->closeOnBack = false;
    const auto answer = ClientRankingsManagerV2::getInstance().getRankingResponse(board);
    const int64_t start = answer && answer->rankings ? answer->rankings->startTimeStamp : -1;
    // The callback keeps copies of the key, the start and the amount, so rankings that arrive
    // while the popup is open don't change what is claimed. The start is -1 if no answer was
    // stored.
    popup->setClaimCallbackType2([board, start, amount](engine::Widget*) { claim(board, start, amount); });
    return popup;
}

void RankingRewardPopupHelper::claim(const LeaderboardKey& board, int64_t periodStart, int64_t amount) {
    const bool isChaadar = board.gameId == EGameId::CHAADAR;
    GenericPrize::Prizes prizes;
    // Other games get an empty list, so their period is settled without a payment.
    if (amount > 0 && (isChaadar || board.gameId == EGameId::SITNGO))
        prizes.push_back(GenericPrize::of(ECurrency::COIN, amount));
    const auto settle = [&] {
        const auto settleLast =
            GenericPrizeClaimHelper::flag(ClientRankingsManagerV2::getPrefKeyForIsRankingRewardGiven(board));
        // Kept in a statement of its own so that it runs whatever settleLast() returns. Within the
        // || it could be skipped, and the period would remain awaited.
        const bool wasAwaited = ClientRankingsManagerV2::settleAwaited(board, periodStart);
        // A period that was awaited counts as newly settled even if settleLast() returns false.
        return settleLast() || wasAwaited;
    };
    // settle refers to this method's parameters, so it may only be called before claim() returns.
    GenericPrizeClaimHelper::claimOnce(
        settle, prizes, isChaadar ? ECurrencySource::RANKING_REWARD_CHAADAR : ECurrencySource::RANKING_REWARD_SITNGO);
}
