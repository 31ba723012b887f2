#include "Classes/table/TurnClock.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "engine/core/Core.h"

namespace {

int64_t getSleptMicros() {
    return engine::clock().bootMicros() - engine::clock().awakeMicros();
}

} // namespace

void TurnClock::note(VADGameStateClass& state, int64_t arrivalMicros, bool isBack, bool isServerHere) {
    sleepsWithServer = isServerHere;
    Turn now{.phase = state.phase};
    bool isLaterRound = false;
    if (state.phase == BlackJackPhase::betting || state.phase == BlackJackPhase::insurance) {
        // Everybody bets and decides about insurance at the same time, so it doesn't matter who has the turn. After a
        // lost connection, the state may be from the same phase of a later round.
        isLaterRound = isBack && arrivalMicros - startMicros > state.betTimeout * 1000;
    } else {
        const auto holder = state.getHandById(state.turnHandId);
        now.handId = state.turnHandId;
        now.startTime = holder ? holder->turnStartTime : turn.startTime;
        now.cardSet = state.turnSetIndex;
    }
    if (state.phase == BlackJackPhase::betting)
        if (const auto dealer = state.getHandById(VADHandClass::dealerId))
            now.startTime = dealer->turnStartTime;
    const Turn before = std::exchange(turn, now);
    if (before != now || isLaterRound) {
        startMicros = isServerHere ? arrivalMicros : estimateStart(before, arrivalMicros, isBack);
        sleptBefore = getSleptMicros();
    }
    state.turnHeardMicros = startMicros;
}

int64_t TurnClock::estimateStart(const Turn& before, int64_t arrivalMicros, bool isBack) {
    const int64_t start = turn.startTime * 1000;
    // Older servers don't say when a player was asked for a side show. They leave the time of the asking player's turn.
    if (start <= 0 || (turn.phase == TeenPattiPhase::sideShowAsked && turn.startTime == before.startTime))
        return arrivalMicros;
    // Don't compare the clocks in the first turn of a Teen Patti round, which the server lets begin a little later.
    // A start that was known before says nothing new.
    if (turn.startTime != before.startTime &&
        (turn.phase != TeenPattiPhase::betting || (before.phase == turn.phase && !isBack)))
        clockDifference = std::min(clockDifference.value_or(arrivalMicros - start), arrivalMicros - start);
    return clockDifference ? std::min(arrivalMicros, start + *clockDifference) : arrivalMicros;
}

bool TurnClock::hasSlept() const {
    // Ignore less than a second. The time is the difference between two clocks, which aren't read at exactly the same
    // moment.
    return sleepsWithServer && getSleptMicros() - sleptBefore >= 1'000'000;
}

void TurnClock::skipSleep(const std::vector<StatePtr>& states) {
    const int64_t slept = getSleptMicros() - sleptBefore;
    for (const StatePtr& state : states)
        state->turnHeardMicros += state->turnHeardMicros == startMicros ? slept : 0;
    startMicros += slept;
    sleptBefore += slept;
}
