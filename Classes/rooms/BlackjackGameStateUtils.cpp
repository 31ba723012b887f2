/*
 * Answers which kinds of result a Blackjack table has and whether a hand is busted or has lost.
 * The questions about the whole table share one search through the score hands, while a single
 * hand is judged by its own bet states or by its score. A bust counts only once it is marked in
 * the bet states, which checkAndMarkAllBustSets does from the cards.
 */
#include "Classes/rooms/BlackjackGameStateUtils.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"

namespace {

using ActionType = VADHandClass::ActionType;
using StatusText = VADHandClass::StatusText;

// Returns whether anybody at the table has a set with a result that this phase shows.
bool hasResult(const BlackJackGameState& state, int32_t phase) {
    return std::ranges::any_of(state.hands, [&](const auto& hand) {
        const auto scoreHand = state.getscoreHand(hand->id);
        // The bet states of a score hand hold outcomes instead of actions, hence the cast. Players
        // without a score hand are skipped.
        return scoreHand && std::ranges::any_of(scoreHand->betStates, [phase](ActionType outcome) {
                   return BlackJackHand::getPhaseOfOutcome(static_cast<StatusText>(outcome)) == phase;
               });
    });
}

} // namespace

bool BlackjackGameStateUtils::isThereAnyLoser(const StatePtr& state) {
    return hasResult(*state, BlackJackPhase::losers);
}

bool BlackjackGameStateUtils::isThereAnyWinner(const StatePtr& state) {
    return hasResult(*state, BlackJackPhase::winners);
}

bool BlackjackGameStateUtils::isThereAnyPushedState(const StatePtr& state) {
    return hasResult(*state, BlackJackPhase::pushes);
}

bool BlackjackGameStateUtils::areAllSetsBustedForHand(const StatePtr&, const HandPtr& hand) {
    return hand && std::ranges::all_of(hand->betStates, [](ActionType state) { return state == ActionType::BUST; });
}

bool BlackjackGameStateUtils::areAllSetsLoseForHand(const StatePtr& state, const HandPtr& hand) {
    if (!hand || hand->cardSets.empty())
        return hand != nullptr;
    const auto scoreHand = state->getscoreHand(hand->id);
    // The status covers the whole hand, so the sets aren't compared one by one. Until there is a
    // score, the answer is false.
    return scoreHand && scoreHand->statusText == StatusText::BJ_LOSE;
}

void BlackjackGameStateUtils::checkAndMarkAllBustSets(const StatePtr& state) {
    for (const auto& hand : state->hands) {
        if (hand->id < 1 && hand->id != VADHandClass::dealerId)
            continue;
        for (size_t set = 0; set < hand->cardSets.size(); ++set) {
            if (!static_cast<const BlackJackHand&>(*hand).isBusted(static_cast<int64_t>(set)))
                continue;
            // Both lists are indexed by card set, so they need an entry for each one.
            hand->betStates[set] = ActionType::BUST;
            hand->betAmounts[set] = 0;
        }
    }
}
