#include "Classes/platform/CrossPromoUIHelper.h"

// The promotion is missing: nothing is offered.

void CrossPromoUIHelper::checkAndShowCrossPromoPopup() {}

void CrossPromoUIHelper::checkAndShowCrossPromoRewardPopup() {}
