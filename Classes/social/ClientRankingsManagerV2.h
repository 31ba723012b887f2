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

// Leaderboards, each fetched on its own, and what their places pay. Every outcome of a fetch goes out as
// SignalManager::onRestServerDataChange with the type RANKINGS. Main thread only.
class ClientRankingsManagerV2 {
public:
    static ClientRankingsManagerV2& getInstance();

    // Every 20 seconds, and at once when a period has ended since.
    void refreshDataIfNeeded(const LeaderboardKey& board);
    void fetchRankingFromServer(const LeaderboardKey& board);
    // The listed state has the entry "previousIndex". It stays where it is.
    RestAPIDataState& getOrCreateDataStateIfRequired(const LeaderboardKey& board);
    // The last one that came; null before.
    std::shared_ptr<RankingResponseV2> getRankingResponse(const LeaderboardKey& board) const;
    void setRankingResponse(const std::shared_ptr<RankingResponseV2>& response, const LeaderboardKey& board);
    // Throws on a malformed document.
    void onResponseFromServer(const rapidjson::Document& document, bool success, const LeaderboardKey& board);

    // A table pays for each period of its leaderboard. Of two for the same one the first holds; null for none.
    void addRankingRewardsSpec(const std::shared_ptr<RankingRewardsSpec>& spec);
    std::shared_ptr<RankingRewardsSpec> getRankingRewardsSpec(const LeaderboardKey& board) const;

    // He takes part in a tournament. In each leaderboard that pays for it he awaits the end of the running period.
    void awaitResult(EGameId game, int64_t buyIn) const;
    // How many periods ago the first one of those was that have ended; 0 when he awaits none.
    static int32_t getAwaitedIndex(const LeaderboardKey& board);
    // The period of which he is to hear next, whatever the board's own is: that one, or else the last one.
    static LeaderboardKey toBeTold(const LeaderboardKey& board);
    static bool isAwaited(const LeaderboardKey& board, int64_t periodStart);
    // He has heard of it, and the next one is fetched. False when he did not await it.
    static bool settleAwaited(const LeaderboardKey& board, int64_t periodStart);

    // Where the preferences keep when the last period ended that the player has heard of, and whether it is settled.
    static std::string getPrefKeyForRankingEndingTimeStamp(const LeaderboardKey& board);
    static std::string getPrefKeyForIsRankingRewardGiven(const LeaderboardKey& board);

private:
    bool isOfEndedPeriod(const LeaderboardKey& board) const;

    std::map<LeaderboardKey, std::shared_ptr<RankingResponseV2>> responses;
    std::map<LeaderboardKey, RestAPIDataState> states;
    // When each was last asked for.
    std::map<LeaderboardKey, int64_t> fetchTimes;
    std::vector<std::shared_ptr<RankingRewardsSpec>> specs;
};
