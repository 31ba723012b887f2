/*
 * Turns a location's state into its name, where a number that matches no state gives "LOCKED",
 * just as LOCKED does.
 */
#include "Classes/world_tour/ESagaMapUserLocationState.h"

std::string ESagaMapUserLocationState_toString(ESagaMapUserLocationState state) {
    switch (state) {
    case ESagaMapUserLocationState::UNLOCKED:
        return "UNLOCKED";
    case ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED:
        return "COMPLETE_REWARD_NOT_COLLECTED";
    case ESagaMapUserLocationState::COMPLETE_REWARD_COLLECTED:
        return "COMPLETE_REWARD_COLLECTED";
    default:
        return "LOCKED";
    }
}
