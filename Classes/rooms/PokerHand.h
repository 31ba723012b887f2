#pragma once

#include "Classes/cards/VADHandClass.h"

struct FBSPokerHand;

// A participant of a poker table. Poker uses only card set 0.
class PokerHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    PokerHand() = default;

    std::shared_ptr<VADHandClass> clone() const override { return std::make_shared<PokerHand>(*this); }
    virtual flatbuffers::Offset<FBSPokerHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSPokerHand* table);

    // The most that this hand can win from the pot: everybody's bets, each up to the size of this hand's own.
    int64_t maxWinAmount = 0;
};
