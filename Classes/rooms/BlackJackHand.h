#pragma once

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADHandClass.h"
#include "Classes/rooms/EInsuranceStatus.h"

struct FBSBlackJackHand;

// A participant of a Blackjack table, or its dealer. After a split the hand plays several card sets, each for its own
// bet. The hands of the results hold a StatusText in the place of each bet state, and what was paid in that of the bet.
class BlackJackHand : public VADHandClass {
public:
    BlackJackHand() { turnStartTime = -1; }
    BlackJackHand(int64_t handId, bool bot) : VADHandClass(handId, bot) { turnStartTime = -1; }

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<BlackJackHand>(*this); }
    void clearAll() override;

    virtual flatbuffers::Offset<FBSBlackJackHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSBlackJackHand* table);

    // An ace with a ten or a face, dealt: what a split leads to is none.
    bool isBlackjackAtSetIndex(int64_t set) const;
    bool canSplit(int64_t set) const;
    // The total nearest to 21; the lowest one when the set is busted.
    int getBestSum(int64_t set) const;
    bool isBusted(int64_t set) const { return getBestSum(set) > 21; }
    // What a set gets back, its stake included, and why.
    struct Result {
        StatusText outcome;
        int64_t amount;
    };
    // Against what the dealer has in the end. Who stays and who leaves get what this says.
    Result getResult(int64_t set, int dealerSum, bool isDealersBlackjack) const;
    // The phase that shows sets with this outcome, and pays them at its end. -1 for busted ones, which were shown
    // before.
    static int32_t getPhaseOfOutcome(StatusText outcome);
    // Whether he has to say if he insures his bet, once the dealer shows an ace. With a blackjack he could only lose:
    // his bet comes back in any case.
    bool isAskedForInsurance() const;
    EInsuranceStatus getInsuranceStatus(int64_t set) const;
    void setInsuranceStatus(EInsuranceStatus status, int64_t set);

    // One for each set that was asked.
    std::vector<EInsuranceStatus> insuranceStatuses;
};
