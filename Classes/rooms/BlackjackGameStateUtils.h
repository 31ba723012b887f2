#pragma once

#include <memory>

class BlackJackGameState;
class VADHandClass;

// Finds the results and the busted sets of a Blackjack table, on the server and on clients.
class BlackjackGameStateUtils {
public:
    using StatePtr = std::shared_ptr<BlackJackGameState>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    static bool isThereAnyLoser(const StatePtr& state);
    static bool isThereAnyWinner(const StatePtr& state);
    // Returns whether somebody gets their stake back, after a tie or with an insurance.
    static bool isThereAnyPushedState(const StatePtr& state);

    // Return whether all card sets of the hand are busted, or have lost. Return false if `hand` is null, and true if it
    // has no sets.
    static bool areAllSetsBustedForHand(const StatePtr& state, const HandPtr& hand);
    static bool areAllSetsLoseForHand(const StatePtr& state, const HandPtr& hand);

    // Marks the busted sets of the players and the dealer, and removes their bets.
    static void checkAndMarkAllBustSets(const StatePtr& state);
};
