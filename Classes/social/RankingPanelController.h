#pragma once

#include "Classes/social/LeaderboardKey.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

// A leaderboard inside another screen. Add it to a node that has a "scroll_view" with a "sample_tile", and a "timer".
// It shows the current period, and opens the player's result for the last one.
class RankingPanelController : public ZvBaseControllerNode {
public:
    static engine::RefPtr<RankingPanelController> create(EGameId game, int64_t buyIn, EScoreType score,
                                                         EScoreDurationType duration);

    void updateTimer();

    void initUIElements() override;
    std::string getControllerName() const override { return "RankingPanelController"; }

private:
    void checkReward() const;

    LeaderboardKey running;
};
