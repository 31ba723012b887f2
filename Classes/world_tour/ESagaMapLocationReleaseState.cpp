/*
 * Converts the release state to and from text; only the exact text "RELEASED", in capitals, counts
 * as released.
 */
#include "Classes/world_tour/ESagaMapLocationReleaseState.h"

std::string ESagaMapLocationReleaseState_toString(ESagaMapLocationReleaseState state) {
    return state == ESagaMapLocationReleaseState::RELEASED ? "RELEASED" : "COMING_SOON";
}

ESagaMapLocationReleaseState ESagaMapLocationReleaseState_fromString(const std::string& text) {
    return text == "RELEASED" ? ESagaMapLocationReleaseState::RELEASED : ESagaMapLocationReleaseState::COMING_SOON;
}
