#pragma once

#include "Classes/world_tour/ESagaMapLocationType.h"
#include "app_core/GenericPrize.h"

#include <cstdint>
#include <string>
#include <vector>

// One place of the world tour, as the configuration has it.
class SagaMapLocationInfo {
public:
    int64_t locationId = -1;
    ESagaMapLocationType locationType = ESagaMapLocationType::PATH;
    std::string displayNameCaps;
    // Travel points.
    int64_t pointsRequiredToComplete = 100;
    std::vector<GenericPrize> completionRewards;
};
