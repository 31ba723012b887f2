#pragma once

#include "engine/nodes/Node.h"

enum class EGameId : int32_t;
enum class EScoreDurationType : int32_t;
enum class EScoreType : int32_t;

// One leaderboard within another screen. It fills "scroll_view" and "timer" of the node that it is added to.
class RankingPanelController : public engine::Node {
public:
    static engine::RefPtr<RankingPanelController> create(EGameId game, int64_t buyIn, EScoreType score,
                                                         EScoreDurationType duration);
};
