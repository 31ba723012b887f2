#include "Classes/rooms/PokerPot.h"

#include "Classes/cards/ScoreCalculator.h"
#include "Classes/rooms/PokerHand.h"

#include <algorithm>
#include <functional>
#include <utility>

std::optional<PotClaim> getPotClaim(const PokerHand& hand, const VADHandClass& board) {
    // Put the player's own cards first, so that they are preferred to board cards of the same rank.
    VADHandClass::CardSet cards = hand.cardSets[0];
    cards.insert(cards.end(), board.cardSets[0].begin(), board.cardSets[0].end());
    const auto best = ScoreCalculator::getScoreForCardList(cards);
    if (!best)
        return std::nullopt;
    return PotClaim{hand.id, best->scores[0], hand.maxWinAmount, hand.totalBet, best};
}

std::vector<PotPayment> sharePot(std::vector<PotClaim>& claims, int64_t pot) {
    using EKind = PotPayment::EKind;
    std::ranges::stable_sort(claims, std::ranges::less(),
                             [](const PotClaim& claim) { return std::pair(-claim.score, claim.maxWinAmount); });
    std::vector<PotPayment> payments;
    for (auto first = claims.begin(); first != claims.end();) {
        // Equal hands share what they can win. The one that can win least is paid first.
        const auto last =
            std::find_if(first, claims.end(), [&](const PotClaim& claim) { return claim.score != first->score; });
        const bool isUncontested = last - first == 1 && std::none_of(last, claims.end(), [](const auto& claim) {
                                       return claim.maxWinAmount >= 1;
                                   });
        for (auto member = first; member != last; ++member) {
            const int64_t share = member->maxWinAmount / (last - member);
            payments.push_back(
                {member->handId, share, isUncontested ? EKind::UNCONTESTED : EKind::CONTESTED, member->score});
            pot -= share;
            for (PotClaim& claim : claims)
                claim.maxWinAmount = std::max<int64_t>(claim.maxWinAmount - share, 0);
        }
        first = last;
    }

    // Chips that are still in the pot come from high bets that only players who have folded or left had matched. They
    // go to the best hand among those who have put in most, since the others didn't pay for them.
    const auto best =
        std::ranges::max_element(claims.rbegin(), claims.rend(), std::ranges::less(),
                                 [](const auto& claim) { return std::pair(claim.totalBet, claim.score); });
    if (best != claims.rend() && pot > 0)
        payments.push_back({best->handId, pot, EKind::REST, best->score});
    return payments;
}

std::vector<PotClaim> getClaimsWithout(int64_t leaverId, const std::vector<PotPayment>& payments) {
    const auto stays = [leaverId](const PotPayment& payment) {
        return payment.handId != leaverId && payment.kind != PotPayment::EKind::REST;
    };
    std::vector<PotClaim> claims;
    int64_t paidBefore = 0;
    for (auto payment = payments.begin(); payment != payments.end(); ++payment) {
        if (!stays(*payment))
            continue;
        // What is left for a group of equal hands is divided among those that haven't been paid yet.
        const auto members = std::count_if(payment, payments.end(), [&](const PotPayment& other) {
            return stays(other) && other.score == payment->score;
        });
        claims.push_back({.handId = payment->handId, .maxWinAmount = paidBefore + payment->amount * members});
        paidBefore += payment->amount;
    }
    return claims;
}
