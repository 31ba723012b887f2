#pragma once

#include "Classes/rooms/PokerPot.h"

#include <map>

class BlackJackGameState;
class PokerGameState;
class SitNGoConfig;
class TeenPattiGameState;
class VADGameStateClass;

// What nobody can take from a player any more, besides the chips of his stack. The room pays it to who leaves, and his
// wallet counts on it: both ask here, so it follows from what the player is sent. Closed cards of others are not among
// it, nor what those have bet who have left.
namespace CertainShare {

struct PokerShare {
    int64_t fromPot = 0;
    // From the chips that lie in front of the hands, by their ids.
    std::map<int64_t, int64_t> fromBets;
    // Where all cards lie open: what the others can win afterwards, so that they get as much as with him.
    std::vector<PotClaim> claimsOfOthers;

    int64_t total() const;
    // The cards have said who gets what.
    bool isDecided() const { return !claimsOfOthers.empty(); }
};

// Everything when nobody else is in the hand, his winnings once all cards lie open, and until then what the others
// could not even match with all they have.
PokerShare inPoker(const PokerGameState& state, int64_t handId);
// Everything when nobody else is in the round, and his winnings once the cards lie open.
int64_t inTeenPatti(const TeenPattiGameState& state, int64_t handId);
// His bet until the deal, what a blackjack pays, and what he wins once the dealer has played.
int64_t inBlackJack(const BlackJackGameState& state, int64_t handId);
// What the worst place pays that he can still come to. Nothing for who is out: he is told his place.
int64_t inTournament(const VADGameStateClass& state, int64_t handId, const SitNGoConfig& tournament);

// The place of who leaves a tournament now; 0 when he is out already.
int32_t getPlaceOnLeaving(const VADGameStateClass& state, int64_t handId);

} // namespace CertainShare
