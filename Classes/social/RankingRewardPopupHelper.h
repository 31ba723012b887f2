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

// Tells the player his place in a leaderboard whose period has ended, and pays for it, once. The first period that he
// ever hears of pays nothing, unless he took part in it. Main thread only.
class RankingRewardPopupHelper {
public:
    static RankingRewardPopupHelper& getInstance();

    // An empty heading leaves that of the scene file.
    void checkandShowRankingRewardPopup(const LeaderboardKey& board, const std::string& heading);
    // The rank is the listed one. Null when nothing can open now.
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> showRankingRewardPopup(const LeaderboardKey& board, int64_t rank,
                                                                         const GenericPrize::Prizes& prizes,
                                                                         int64_t rewardedRankCount) const;

private:
    static void claim(const LeaderboardKey& board, int64_t periodStart, int64_t amount);
    bool isAsking() const;

    // The result that waits for the player. It may leave with its scene, unanswered.
    engine::NodeHandle result;
};
