#pragma once

#include "Classes/cards/VADHandClass.h"

#include <map>

struct FBSChaadarHand;

// A hand whose cards lie at places: a player's four cards, or the cells of the Chaadar board.
class ChaadarHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    ChaadarHand() = default;
    // A copy starts without positions.
    ChaadarHand(const ChaadarHand& other) : VADHandClass(other) {}
    ChaadarHand& operator=(const ChaadarHand&) = default;

    // With its positions.
    std::shared_ptr<VADHandClass> clone() const override;
    void removeCard(int cardId, int set) override;

    virtual flatbuffers::Offset<FBSChaadarHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSChaadarHand* table);

    std::shared_ptr<VadCardClass> addCardAtPosition(int cardId, int set, int8_t position);
    // Null when no card lies there.
    std::shared_ptr<VadCardClass> getCardAtPosition(int8_t position) const;
    // 0 for a card without a position.
    int8_t getPositionForCard(int cardId) const;

    // By card id.
    std::map<int32_t, int8_t> positions;
};
