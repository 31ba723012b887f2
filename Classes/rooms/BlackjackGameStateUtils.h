#pragma once

#include <memory>

class BlackJackGameState;
class VADHandClass;

// Looks through the results and the busts of a Blackjack table, on the server and on a client.
class BlackjackGameStateUtils {
public:
    using StatePtr = std::shared_ptr<BlackJackGameState>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    static bool isThereAnyLoser(const StatePtr& state);
    static bool isThereAnyWinner(const StatePtr& state);
    // A stake that goes back: a tie, or an insured set.
    static bool isThereAnyPushedState(const StatePtr& state);

    // False without a hand, true for a hand without sets.
    static bool areAllSetsBustedForHand(const StatePtr& state, const HandPtr& hand);
    static bool areAllSetsLoseForHand(const StatePtr& state, const HandPtr& hand);

    // Players and dealer: the bet of a busted set is gone.
    static void checkAndMarkAllBustSets(const StatePtr& state);
};
