#pragma once

#include "Classes/social/LeaderboardKey.h"
#include "app_core/http/RestAPIDataState.h"
#include "engine/core/JsonFwd.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

struct RankingRewardsSpec;
class RankingResponseV2;

// Leaderboards, which are fetched one by one, and their rewards. The result of each request is reported by
// SignalManager::onRestServerDataChange with the type RANKINGS. Main thread only.
class ClientRankingsManagerV2 {
public:
    static ClientRankingsManagerV2& getInstance();

    // Fetches the leaderboard if the last request was more than 20 seconds ago, or if a period has ended since then.
    void refreshDataIfNeeded(const LeaderboardKey& board);
    void fetchRankingFromServer(const LeaderboardKey& board);
    // Returns whether the last request for any leaderboard has failed.
    bool hasFailed() const;
    void refreshFailed();
    // Returns the state of the requests for this leaderboard. Its user data contains "previousIndex": 0 for the current
    // period, 1 for the one before, and so on. The reference stays valid.
    RestAPIDataState& getOrCreateDataStateIfRequired(const LeaderboardKey& board);
    // Returns the latest response, or null if there was none.
    std::shared_ptr<RankingResponseV2> getRankingResponse(const LeaderboardKey& board) const;
    void setRankingResponse(const std::shared_ptr<RankingResponseV2>& response, const LeaderboardKey& board);
    // Reads a leaderboard from the server's response. Throws on a malformed document.
    void onResponseFromServer(const rapidjson::Document& document, bool success, const LeaderboardKey& board);

    // A spec contains the rewards for every period of a leaderboard. If a leaderboard has two specs, the first one
    // counts. The getter returns null if there is none.
    void addRankingRewardsSpec(const std::shared_ptr<RankingRewardsSpec>& spec);
    std::shared_ptr<RankingRewardsSpec> getRankingRewardsSpec(const LeaderboardKey& board) const;

    // Call it when the player takes part in a tournament. They then wait for the result of the current period in each
    // leaderboard that rewards it.
    void awaitResult(EGameId game, int64_t buyIn) const;
    // Finds the oldest finished period with a result that the player is still waiting for. Returns 1 for the last
    // period, 2 for the one before, and so on, or 0 if there is none.
    static int32_t getAwaitedIndex(const LeaderboardKey& board);
    // Returns the key for the result to show next. It's the same leaderboard, but for the period from
    // getAwaitedIndex(). If that returns 0, it's the last finished period.
    static LeaderboardKey toBeTold(const LeaderboardKey& board);
    static bool isAwaited(const LeaderboardKey& board, int64_t periodStart);
    // Marks the result as seen and fetches the next one. Returns false if the player wasn't waiting for it.
    static bool settleAwaited(const LeaderboardKey& board, int64_t periodStart);

    // Preference keys for the end of the last period whose result was shown, and for whether the player needn't see
    // that result any more.
    static std::string getPrefKeyForRankingEndingTimeStamp(const LeaderboardKey& board);
    static std::string getPrefKeyForIsRankingRewardGiven(const LeaderboardKey& board);

private:
    bool isOfEndedPeriod(const LeaderboardKey& board) const;

    std::map<LeaderboardKey, std::shared_ptr<RankingResponseV2>> responses;
    std::map<LeaderboardKey, RestAPIDataState> states;
    // Times of the last requests.
    std::map<LeaderboardKey, int64_t> fetchTimes;
    std::vector<std::shared_ptr<RankingRewardsSpec>> specs;
};
