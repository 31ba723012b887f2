#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <memory>
#include <vector>

class SitNGoConfig;
enum class EGameId : int32_t;
enum class EScoreDurationType : int32_t;
enum class EScoreType : int32_t;
namespace engine {
class Node;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Lets the player choose and join a tournament, or offers the chips and gems that they lack. Main thread only.
class SitNGoAndChaadarSelectionPopupHelper {
public:
    using TournamentPtr = std::shared_ptr<SitNGoConfig>;
    using LeaderboardFn = engine::RefPtr<engine::Node> (*)(EGameId, int64_t buyIn, EScoreType, EScoreDurationType);

    // Creates the leaderboard. Set by Classes/shell, since this folder can't include the leaderboards.
    static inline LeaderboardFn createLeaderboard = nullptr;

    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showSelectionPopup(EGameId game);
    // Shows the leaderboard next to the tournaments, in the editions that have one. A buy-in of -1 means all.
    static void initializeRankingPanel(EGameId game, int64_t buyIn, EScoreType score, EScoreDurationType duration,
                                       engine::Node* popup, bool animate);
    static void initializeTileUI(EGameId game, const std::vector<TournamentPtr>& tournaments, engine::Node* tile,
                                 int index);
    static void updateTrophyProgress(EGameId game, const TournamentPtr& tournament, engine::Node* tile, int index);
    static void handleClickOnTile(const TournamentPtr& tournament);
};
