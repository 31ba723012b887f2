#pragma once

#include "app_core/GenericFeatureConfig.h"

// The event with the small games: when it is on, and what its trophy costs.
class MetaGameSystemConfig : public GenericFeatureConfig {
public:
    // The trophy.
    int32_t collectableID = 0;
    int64_t trophyPointsForTrophy = 0;
};
