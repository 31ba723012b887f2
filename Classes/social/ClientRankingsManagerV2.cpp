#include "Classes/social/ClientRankingsManagerV2.h"

#include "Classes/social/RankingRewardsSpec.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t refreshInterval = 20'000;

// Stored preferences rely on this form: nothing stands before the buy-in.
std::string keyOf(const char* prefix, const LeaderboardKey& board) {
    return std::string(prefix) + "_" + EGameId_toString(board.gameId) + "_" +
           EScoreDurationType_toString(board.durationType) + "_" + EScoreType_toString(board.scoreType) +
           std::to_string(board.buyInAmount);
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

std::string ClientRankingsManagerV2::getPrefKeyForRankingEndingTimeStamp(const LeaderboardKey& board) {
    return keyOf(GameUserPreferencesKeys::RANKING_ENDING_TIME_STAMP, board);
}

std::string ClientRankingsManagerV2::getPrefKeyForIsRankingRewardGiven(const LeaderboardKey& board) {
    return keyOf(GameUserPreferencesKeys::IS_RANKING_REWARD_GIVEN, board);
}
