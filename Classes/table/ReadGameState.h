#pragma once

#include "Classes/server/MessageBody.h"

#include <memory>

// Reads a game state from the body of a state message. The numbers are only needed by its constructor: the message
// overwrites them.
template <typename State, typename Table, typename... Numbers>
std::shared_ptr<State> readGameState(const uint8_t* body, Numbers... numbers) {
    const auto state = std::make_shared<State>(numbers...);
    state->deserializeFromFlatBuffer(&readBody<Table>(body));
    return state;
}
