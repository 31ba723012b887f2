#pragma once

#include "Classes/rooms/PokerPot.h"

#include <map>

class BlackJackGameState;
class PokerGameState;
class SitNGoConfig;
class TeenPattiGameState;
class VADGameStateClass;

// Calculates the chips on the table that a player is certain to get, whatever happens next. If they leave, the room
// pays them these chips in addition to their stack. The player's app calculates the same amount for their wallet, so
// the result depends only on what the app knows. It ignores hidden cards of others and bets of players who have left.
namespace CertainShare {

struct PokerShare {
    int64_t fromPot = 0;
    // The player's part of the bets that aren't in the pot yet, by the id of the hand that made the bet.
    std::map<int64_t, int64_t> fromBets;
    // The claims of the other players after this one has left with their chips. With these, the others get as much as
    // if the player had stayed. Empty unless all cards are open.
    std::vector<PotClaim> claimsOfOthers;

    // True if it's certain who gets what, because all cards are open or nobody else is in the hand.
    bool isDecided = false;

    int64_t total() const;
};

// Returns all bets and the pot if nobody else is in the hand, and the player's winnings once all cards are open. Until
// then, it returns the part of their bets that the others couldn't match with all their chips.
PokerShare inPoker(const PokerGameState& state, int64_t handId);
// Returns the whole pot if nobody else is in the round, and the player's winnings once the cards are open, otherwise 0.
int64_t inTeenPatti(const TeenPattiGameState& state, int64_t handId);
// Returns the bet until the deal, then the least that the player can still get, and their winnings once the dealer has
// played.
int64_t inBlackJack(const BlackJackGameState& state, int64_t handId);
// Returns the prize for the worst place that the player can still reach, or 0 if they are already out. The server
// notifies them of their place then.
int64_t inTournament(const VADGameStateClass& state, int64_t handId, const SitNGoConfig& tournament);

// Returns the place of a player who leaves a tournament now, or 0 if they are already out.
int32_t getPlaceOnLeaving(const VADGameStateClass& state, int64_t handId);

} // namespace CertainShare
