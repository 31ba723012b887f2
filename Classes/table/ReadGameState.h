#pragma once

#include "Classes/server/MessageBody.h"

#include <memory>

// Reads a game state from the body of a state message. `numbers` are arguments that the state's constructor requires.
// Their values don't matter, since the message overwrites them.
template <typename State, typename Table, typename... Numbers>
std::shared_ptr<State> readGameState(const uint8_t* body, Numbers... numbers) {
    const auto state = std::make_shared<State>(numbers...);
    state->deserializeFromFlatBuffer(&readBody<Table>(body));
    return state;
}
