/*
 * Turns a state into the name of an animation, so each string, even the spelling of NOT_VIISBLE,
 * has to match the scene's animation; a number that matches no state gives "LOCKED".
 */
#include "Classes/world_tour/EventLocationNodeState.h"

std::string EventLocationNodeState_toString(EventLocationNodeState state) {
    switch (state) {
    case EventLocationNodeState::NOT_VIISBLE:
        return "NOT_VIISBLE";
    case EventLocationNodeState::UNLOCKED:
        return "UNLOCKED";
    case EventLocationNodeState::ADD_TIME:
        return "ADD_TIME";
    case EventLocationNodeState::COLLECT_PARTICIPATION_PRIZE:
        return "COLLECT_PARTICIPATION_PRIZE";
    case EventLocationNodeState::COLLECT_COMPLETION_PRIZE:
        return "COLLECT_COMPLETION_PRIZE";
    case EventLocationNodeState::PRIZE_COLLECTED:
        return "PRIZE_COLLECTED";
    default:
        return "LOCKED";
    }
}
