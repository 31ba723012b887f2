#include "Classes/social/RankingPanelController.h"

// Leaderboards are missing: the panel keeps what its scene file says.

engine::RefPtr<RankingPanelController> RankingPanelController::create(EGameId, int64_t, EScoreType,
                                                                      EScoreDurationType) {
    return engine::makeAndInit<RankingPanelController>();
}
