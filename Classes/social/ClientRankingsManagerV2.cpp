#include "Classes/social/ClientRankingsManagerV2.h"

#include "Classes/social/RankingRewardsSpec.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/ScorePeriod.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t refreshInterval = 20'000;

// Preference with the start times of the periods whose results the player is waiting for, per leaderboard. If there are
// more than the maximum, the oldest are dropped.
constexpr const char* awaitedPrefix = "AWAITED_RANKINGS";
constexpr size_t mostAwaited = 10;

// Returns the preference key for a value of this leaderboard. Don't change the format, even though there is no
// separator before the buy-in: stored preferences use it.
std::string keyOf(const char* prefix, const LeaderboardKey& board) {
    return std::string(prefix) + "_" + EGameId_toString(board.gameId) + "_" +
           EScoreDurationType_toString(board.durationType) + "_" + EScoreType_toString(board.scoreType) +
           std::to_string(board.buyInAmount);
}

std::vector<int64_t> awaitedStarts(const LeaderboardKey& board) {
    return GameUserPreferences::Inst().getint64VectorForKey(keyOf(awaitedPrefix, board), {});
}

} // namespace

ClientRankingsManagerV2& ClientRankingsManagerV2::getInstance() {
    static ClientRankingsManagerV2 instance;
    return instance;
}

RestAPIDataState& ClientRankingsManagerV2::getOrCreateDataStateIfRequired(const LeaderboardKey& board) {
    const auto [state, isNew] = states.try_emplace(board, RestAPIDataState::RANKINGS, refreshInterval);
    if (isNew)
        state->second.setUserData("previousIndex", std::to_string(board.previousIndex));
    return state->second;
}

void ClientRankingsManagerV2::refreshDataIfNeeded(const LeaderboardKey& board) {
    if (getOrCreateDataStateIfRequired(board).refreshNeeded() || isOfEndedPeriod(board))
        fetchRankingFromServer(board);
}

bool ClientRankingsManagerV2::isOfEndedPeriod(const LeaderboardKey& board) const {
    LeaderboardKey running = board;
    running.previousIndex = 0;
    const auto answer = getRankingResponse(running);
    const auto asked = fetchTimes.find(board);
    const int64_t end = answer && answer->rankings ? answer->rankings->endTimeStamp : -1;
    return (asked == fetchTimes.end() ? 0 : asked->second) < end && GameClock::isOver(end);
}

void ClientRankingsManagerV2::fetchRankingFromServer(const LeaderboardKey& board) {
    getOrCreateDataStateIfRequired(board).onDataFetchStart();
    fetchTimes[board] = GameClock::now();
    URLParams params;
    params.addParam("userId", std::to_string(UserDetailManager::localUserId()));
    params.addParam("gameId", EGameId_toString(board.gameId));
    params.addParam("scoreType", EScoreType_toString(board.scoreType));
    params.addParam("durationType", EScoreDurationType_toString(board.durationType));
    params.addParam("previousIndex", std::to_string(board.previousIndex));
    params.addParam("buyInAmount", std::to_string(board.buyInAmount));
    restGet("fetchRankingFromServer", "/stats/rankings/getallV2", params,
            [this, board](const rapidjson::Document& document, bool success) {
                onResponseFromServer(document, success, board);
            });
}

bool ClientRankingsManagerV2::hasFailed() const {
    return std::ranges::any_of(states, [](const auto& entry) { return entry.second.didErrorOccur(); });
}

void ClientRankingsManagerV2::refreshFailed() {
    for (const auto& [board, state] : states)
        if (state.didErrorOccur())
            fetchRankingFromServer(board);
}

void ClientRankingsManagerV2::onResponseFromServer(const rapidjson::Document& document, bool success,
                                                   const LeaderboardKey& board) {
    RestAPIDataState& state = getOrCreateDataStateIfRequired(board);
    if (!success) {
        state.errorOccurred();
        return;
    }
    setRankingResponse(RankingResponseV2::createFromJsonObject(document), board);
    state.successFullyFetched();
}

std::shared_ptr<RankingResponseV2> ClientRankingsManagerV2::getRankingResponse(const LeaderboardKey& board) const {
    const auto found = responses.find(board);
    return found == responses.end() ? nullptr : found->second;
}

void ClientRankingsManagerV2::setRankingResponse(const std::shared_ptr<RankingResponseV2>& response,
                                                 const LeaderboardKey& board) {
    responses[board] = response;
}

void ClientRankingsManagerV2::addRankingRewardsSpec(const std::shared_ptr<RankingRewardsSpec>& spec) {
    specs.push_back(spec);
}

std::shared_ptr<RankingRewardsSpec> ClientRankingsManagerV2::getRankingRewardsSpec(const LeaderboardKey& board) const {
    const auto found = std::ranges::find_if(specs, [&board](const auto& spec) {
        return LeaderboardKey{spec->gameId, spec->buyInAmount, spec->scoreType, spec->durationType,
                              board.previousIndex} == board;
    });
    return found == specs.end() ? nullptr : *found;
}

void ClientRankingsManagerV2::awaitResult(EGameId game, int64_t buyIn) const {
    for (const auto& spec : specs) {
        if (spec->gameId != game || (spec->buyInAmount != -1 && spec->buyInAmount != buyIn))
            continue;
        const LeaderboardKey board{game, spec->buyInAmount, spec->scoreType, spec->durationType, 0};
        const int64_t start = ScorePeriod::at(board.durationType, GameClock::now()).start;
        std::vector<int64_t> starts = awaitedStarts(board);
        if (std::ranges::find(starts, start) != starts.end())
            continue;
        starts.push_back(start);
        if (starts.size() > mostAwaited)
            starts.erase(starts.begin());
        GameUserPreferences::Inst().setint64VectorForKey(keyOf(awaitedPrefix, board), starts);
    }
}

int32_t ClientRankingsManagerV2::getAwaitedIndex(const LeaderboardKey& board) {
    const ScorePeriod running = ScorePeriod::at(board.durationType, GameClock::now());
    for (const int64_t start : awaitedStarts(board))
        if (start < running.start)
            return static_cast<int32_t>((running.start - start) / (running.end - running.start));
    return 0;
}

LeaderboardKey ClientRankingsManagerV2::toBeTold(const LeaderboardKey& board) {
    LeaderboardKey ended = board;
    ended.previousIndex = std::max(1, getAwaitedIndex(board));
    return ended;
}

bool ClientRankingsManagerV2::isAwaited(const LeaderboardKey& board, int64_t periodStart) {
    const std::vector<int64_t> starts = awaitedStarts(board);
    return std::ranges::find(starts, periodStart) != starts.end();
}

bool ClientRankingsManagerV2::settleAwaited(const LeaderboardKey& board, int64_t periodStart) {
    std::vector<int64_t> starts = awaitedStarts(board);
    if (std::erase(starts, periodStart) == 0)
        return false;
    GameUserPreferences::Inst().setint64VectorForKey(keyOf(awaitedPrefix, board), starts);
    // There may be another result, for instance if the player played past midnight.
    if (getAwaitedIndex(board) > 0)
        getInstance().refreshDataIfNeeded(toBeTold(board));
    return true;
}

std::string ClientRankingsManagerV2::getPrefKeyForRankingEndingTimeStamp(const LeaderboardKey& board) {
    return keyOf(GameUserPreferencesKeys::RANKING_ENDING_TIME_STAMP, board);
}

std::string ClientRankingsManagerV2::getPrefKeyForIsRankingRewardGiven(const LeaderboardKey& board) {
    return keyOf(GameUserPreferencesKeys::IS_RANKING_REWARD_GIVEN, board);
}
