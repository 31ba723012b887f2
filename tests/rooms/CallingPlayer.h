#pragma once

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "tests/rooms/TablePlayer.h"

// A poker player who always checks or calls.
struct CallingPlay {
    using State = PokerGameState;

    static std::shared_ptr<State> read(const uint8_t* body) {
        auto state = std::make_shared<State>(0, 0, 0, 0, 0);
        state->deserializeFromFlatBuffer(&readBody<FBSPokerGameState>(body));
        return state;
    }
    static bool isDue(const State& state, int64_t sid) {
        return state.phase == PokerPhase::betting && state.turnHandId == sid;
    }
    static MsgType answer(const std::shared_ptr<State>& state, int64_t sid, flatbuffers::FlatBufferBuilder& builder) {
        using ActionType = VadBetActionClass::ActionType;
        const int64_t missing = state->currentBet - state->getHandById(sid)->getBetAmount(0);
        return writeBet(builder, missing > 0 ? ActionType::CALL : ActionType::CHECK, missing);
    }

    // Notes the player's final place in a tournament. A player without chips ranks behind everybody who has some, and
    // behind those who bet more in the same hand.
    void look(const State& state, int64_t sid) {
        const auto own = state.getHandById(sid);
        if (!own || state.phase != PokerPhase::result || place != 0)
            return;
        const auto players = state.getPlayerHandList();
        const auto better = std::ranges::count_if(
            players, [&](const auto& hand) { return hand->balance > 0 || hand->totalBet > own->totalBet; });
        if (own->balance == 0)
            place = static_cast<int32_t>(better) + 1;
        else if (better == 1)
            place = 1;
    }

    // The place according to the results at the table, or 0 while the player is in the game.
    int32_t place = 0;
};

using CallingPlayer = TablePlayer<CallingPlay>;
