#pragma once

#include "Classes/server/MessageBody.h"

#include <memory>

// A state from the body of a state message. Its constructor wants some numbers, which the message overwrites.
template <typename State, typename Table, typename... Numbers>
std::shared_ptr<State> readGameState(const uint8_t* body, Numbers... numbers) {
    const auto state = std::make_shared<State>(numbers...);
    state->deserializeFromFlatBuffer(&readBody<Table>(body));
    return state;
}
