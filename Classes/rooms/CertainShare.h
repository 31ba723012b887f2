#pragma once

#include "Classes/rooms/PokerPot.h"

#include <map>

class BlackJackGameState;
class PokerGameState;
class SitNGoConfig;
class TeenPattiGameState;
class VADGameStateClass;

// The chips that nobody can take from a player any more, in addition to their stack. The room pays them to a player who
// leaves, and the player's wallet relies on it. Both use these functions, so the result depends only on what the player
// is sent: hidden cards of others don't count, nor do bets of players who have left.
namespace CertainShare {

struct PokerShare {
    int64_t fromPot = 0;
    // The player's part of the bets that aren't in the pot yet, by the id of the hand that made the bet.
    std::map<int64_t, int64_t> fromBets;
    // If all cards are open: what the others can win after this player has left. They get as much as if the player had
    // stayed.
    std::vector<PotClaim> claimsOfOthers;

    // True if it's certain who gets what, because all cards are open or nobody else is in the hand.
    bool isDecided = false;

    int64_t total() const;
};

// Returns everything if nobody else is in the hand, and the player's winnings once all cards are open. Until then, it
// returns the part of their bets that the others couldn't match with all their chips.
PokerShare inPoker(const PokerGameState& state, int64_t handId);
// Returns everything if nobody else is in the round, and the player's winnings once the cards are open, otherwise 0.
int64_t inTeenPatti(const TeenPattiGameState& state, int64_t handId);
// Returns the bet until the deal, then the least that the player can still get, and their winnings once the dealer has
// played.
int64_t inBlackJack(const BlackJackGameState& state, int64_t handId);
// Returns the prize for the worst place that the player can still reach, or 0 if they are out, since then they are told
// their place.
int64_t inTournament(const VADGameStateClass& state, int64_t handId, const SitNGoConfig& tournament);

// Returns the place of a player who leaves a tournament now, or 0 if they are already out.
int32_t getPlaceOnLeaving(const VADGameStateClass& state, int64_t handId);

} // namespace CertainShare
