#pragma once

#include "Classes/cards/VADHandClass.h"

// A participant of a Blackjack table: one card set, or more after a split.
class BlackJackHand : public VADHandClass {
public:
    enum class EInsuranceStatus : int32_t { NONE = 0, INSURED = 1, DECLINED = 2 };

    BlackJackHand() { turnStartTime = -1; }
    BlackJackHand(int64_t handId, bool bot) : VADHandClass(handId, bot) { turnStartTime = -1; }

    void clearAll() override;

    // An ace and a ten-value card. A set that a split made never counts as one.
    bool isBlackjackAtSetIndex(int set) const;
    // Two cards of one rank, and the chips for a second bet.
    bool canSplit(int set) const;
    EInsuranceStatus getInsuranceStatus(int set) const;
    void setInsuranceStatus(EInsuranceStatus status, int set);

    // One for each card set that was asked.
    std::vector<EInsuranceStatus> insuranceStatuses;
};
