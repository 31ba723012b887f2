#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class PokerHand;
class VADHandClass;

// A player's claim to the pot of a poker hand.
struct PotClaim {
    int64_t handId = 0;
    int64_t score = 0;
    // The most that the player can win.
    int64_t maxWinAmount = 0;
    // All chips that the player has put in.
    int64_t totalBet = 0;
    // The five cards that make the score, and their category.
    std::shared_ptr<VADHandClass> best;
};

// Returns the claim of a hand that hasn't folded, or nothing if it has no cards.
std::optional<PotClaim> getPotClaim(const PokerHand& hand, const VADHandClass& board);

struct PotPayment {
    enum class EKind {
        CONTESTED,
        // Nobody else has a claim left.
        UNCONTESTED,
        // The rest of the pot, which no claim covers.
        REST,
    };
    int64_t handId;
    int64_t amount;
    EKind kind;
    // The score of the hand. Hands with equal scores are paid together.
    int64_t score;
};

// Pays the claims, the best hand first. Afterwards `claims` is in this order, and each maxWinAmount is what's left of
// it. Without claims, the pot is kept for the next hand.
std::vector<PotPayment> sharePot(std::vector<PotClaim>& claims, int64_t pot);

// Returns claims that give the others the same payments if this player leaves and takes theirs along.
std::vector<PotClaim> getClaimsWithout(int64_t leaverId, const std::vector<PotPayment>& payments);
