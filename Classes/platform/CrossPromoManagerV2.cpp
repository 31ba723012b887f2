#include "Classes/platform/CrossPromoManagerV2.h"

// The promotion is missing: nothing is offered.

CrossPromoManagerV2& CrossPromoManagerV2::getInstance() {
    static CrossPromoManagerV2 instance;
    return instance;
}
