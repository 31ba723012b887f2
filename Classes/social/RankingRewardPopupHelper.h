#pragma once

#include "Classes/social/LeaderboardKey.h"
#include "app_core/wallet/GenericPrize.h"
#include "engine/core/RefPtr.h"
#include "engine/nodes/NodeHandle.h"

#include <cstdint>
#include <string>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// The player's place in a leaderboard whose period has ended, and the reward for it, which is paid once. The first
// period that a player ever sees isn't rewarded, unless they took part in it. Main thread only.
class RankingRewardPopupHelper {
public:
    static RankingRewardPopupHelper& getInstance();

    // Fetches the leaderboards of tournaments that may have a result for the player.
    static void refreshClientRankingInfoForSitngoEvent();
    // Shows the player's result in one of the tournaments' leaderboards, which must have been fetched.
    static void checkAndShowSitngoEventLeaderboardReward();
    // Shows the player's result in this leaderboard, unless they have seen it. If `heading` is empty, the popup keeps
    // the one in its scene file.
    void checkandShowRankingRewardPopup(const LeaderboardKey& board, const std::string& heading);
    // `rank` is the player's rank in the list, counted from 0. Returns null if the popup can't open.
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> showRankingRewardPopup(const LeaderboardKey& board, int64_t rank,
                                                                         const GenericPrize::Prizes& prizes,
                                                                         int64_t rewardedRankCount) const;

private:
    static void claim(const LeaderboardKey& board, int64_t periodStart, int64_t amount);
    bool isAsking() const;

    // The result popup that waits for the player's answer. It may be destroyed with its scene before that.
    engine::NodeHandle result;
};
