#pragma once

#include "Classes/social/LeaderboardKey.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"

// One leaderboard within another screen: add it to a node that has a "scroll_view" with a "sample_tile", and a "timer".
// It shows the running period, and tells the player what the last one brought him.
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
