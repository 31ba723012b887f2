#pragma once

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADHandClass.h"
#include "Classes/rooms/EInsuranceStatus.h"

struct FBSBlackJackHand;

// A participant of a Blackjack table, or its dealer. After a split the hand has several card sets, each with its own
// bet. The state's scoreHands, which show the results of a round, use the same class: their bet states are the outcomes
// (StatusText), and their bet amounts the chips paid.
class BlackJackHand : public VADHandClass {
public:
    BlackJackHand() { turnStartTime = -1; }
    BlackJackHand(int64_t handId, bool bot) : VADHandClass(handId, bot) { turnStartTime = -1; }

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<BlackJackHand>(*this); }
    void clearAll() override;

    virtual flatbuffers::Offset<FBSBlackJackHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSBlackJackHand* table);

    // Returns whether the set is an ace with a ten or a face card, as dealt. After a split there are no blackjacks.
    bool isBlackjackAtSetIndex(int64_t set) const;
    bool canSplit(int64_t set) const;
    // Returns the highest total up to 21, or the lowest total if the set is busted.
    int getBestSum(int64_t set) const;
    bool isBusted(int64_t set) const { return getBestSum(set) > 21; }
    // What a set gets back, including its stake, and why.
    struct Result {
        StatusText outcome;
        int64_t amount;
    };
    // Compares the set with the dealer's final cards. This decides the payment for players who stay and for those who
    // leave.
    Result getResult(int64_t set, int dealerSum, bool isDealersBlackjack) const;
    // Returns the phase that shows sets with this outcome and pays them at its end. Returns -1 for busted sets, which
    // were shown before.
    static int32_t getPhaseOfOutcome(StatusText outcome);
    // Returns whether the player still has to decide about insurance, once the dealer shows an ace. With a blackjack
    // they aren't asked, since they could only lose: their bet comes back in any case.
    bool isAskedForInsurance() const;
    EInsuranceStatus getInsuranceStatus(int64_t set) const;
    void setInsuranceStatus(EInsuranceStatus status, int64_t set);

    // The decisions for the card sets. The list may be shorter than that of the sets. The rest are undecided.
    std::vector<EInsuranceStatus> insuranceStatuses;
};
