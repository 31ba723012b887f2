#pragma once

#include "Classes/cards/VADHandClass.h"

struct FBSPokerHand;

// A participant of a poker table. Poker plays card set 0 only.
class PokerHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    PokerHand() = default;

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<PokerHand>(*this); }
    virtual flatbuffers::Offset<FBSPokerHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSPokerHand* table);

    // The most that this hand can take out of the pot: what everybody put in, as far as this hand matched it.
    int64_t maxWinAmount = 0;
};
