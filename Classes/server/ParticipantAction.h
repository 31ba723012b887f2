#pragma once

#include "Classes/cards/VadBetActionClass.h"

#include <cstdint>

// An action on one card set of a participant's hand, chosen by a bot or sent by a client.
struct ParticipantAction {
    // A client's SID or a bot's id.
    int64_t participantId = 0;
    int32_t cardSetIndex = 0;
    int64_t amount = 0;
    VadBetActionClass::ActionType action = VadBetActionClass::ActionType::NONE;
};
