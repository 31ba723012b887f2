#pragma once

#include "Classes/cards/VADHandClass.h"

struct FBSTeenPattiHand;

// A participant of a Teen Patti table, who bets blind until he has looked at his cards. Only card set 0 is used.
class TeenPattiHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    TeenPattiHand() = default;

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<TeenPattiHand>(*this); }
    // By packing, or by losing a side show.
    bool hasFolded() const override;
    // Turns the cards up to their owner; what the others see of them stays.
    void markSeenAndFlipCards();

    virtual flatbuffers::Offset<FBSTeenPattiHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSTeenPattiHand* table);

    bool cardsSeen = false;
    // Blind bets in this round.
    int32_t blindCount = 0;
};
