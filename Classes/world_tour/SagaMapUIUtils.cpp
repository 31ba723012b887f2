#include "Classes/world_tour/SagaMapUIUtils.h"

// The world tour is missing: screens stay as they are.

void SagaMapUIUtils::updateUIOnDashboardTile(engine::Node*) {}

void SagaMapUIUtils::replaceTravelPointIconRecursive(engine::Node*, int64_t) {}
