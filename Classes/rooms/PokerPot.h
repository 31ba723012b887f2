#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class PokerHand;
class VADHandClass;

// What a player can say to the pot of a poker hand.
struct PotClaim {
    int64_t handId = 0;
    int64_t score = 0;
    // The most that he can take out.
    int64_t maxWinAmount = 0;
    // All that he has put in.
    int64_t totalBet = 0;
    // The five cards that make the score, and their name.
    std::shared_ptr<VADHandClass> best;
};

// Of a hand that has not folded. Nothing without cards.
std::optional<PotClaim> getPotClaim(const PokerHand& hand, const VADHandClass& board);

struct PotPayment {
    enum class EKind {
        CONTESTED,
        // Nobody else has a claim left.
        UNCONTESTED,
        // What no claim reaches.
        REST,
    };
    int64_t handId;
    int64_t amount;
    EKind kind;
    // Of the hand: equal hands are paid together.
    int64_t score;
};

// Pays the claims in the order of the hands, best first, and leaves them in that order with what they did not get.
// Without claims the pot waits for the next hand.
std::vector<PotPayment> sharePot(std::vector<PotClaim>& claims, int64_t pot);

// The claims with which the others get the same payments when one of them leaves and takes his along.
std::vector<PotClaim> getClaimsWithout(int64_t leaverId, const std::vector<PotPayment>& payments);
