#pragma once

#include "Classes/cards/VADHandClass.h"

struct FBSTeenPattiHand;

// A participant of a Teen Patti table, who bets blind until they have looked at their cards. Only card set 0 is used.
class TeenPattiHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    TeenPattiHand() = default;

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<TeenPattiHand>(*this); }
    // Returns true after the player has packed, which means folded, or lost a side show.
    bool hasFolded() const override;
    // Shows the cards to their owner. For other players nothing changes.
    void markSeenAndFlipCards();

    virtual flatbuffers::Offset<FBSTeenPattiHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSTeenPattiHand* table);

    bool cardsSeen = false;
    // Number of blind bets in this round.
    int32_t blindCount = 0;
};
