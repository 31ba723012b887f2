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
        // No other player could win these chips.
        UNCONTESTED,
        // Chips that are left in the pot after all claims were paid.
        REST,
    };
    int64_t handId;
    int64_t amount;
    EKind kind;
    // The score of the hand. Hands with equal scores are paid together.
    int64_t score;
};

// Divides the pot, the best hand first, and returns the payments. Sorts `claims` in the same order, and reduces each
// maxWinAmount by the chips that were paid. If there are no claims, returns no payments, and the pot is kept for the
// next hand.
std::vector<PotPayment> sharePot(std::vector<PotClaim>& claims, int64_t pot);

// Returns new claims for the other players if one leaves before the pot is paid, and gets their payment immediately.
// With these claims, sharePot() later pays the others the same amounts as if the player had stayed.
std::vector<PotClaim> getClaimsWithout(int64_t leaverId, const std::vector<PotPayment>& payments);
