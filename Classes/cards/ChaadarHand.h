#pragma once

#include "Classes/cards/VADHandClass.h"

#include <map>

struct FBSChaadarHand;

// A hand whose cards have positions: a player's four cards, or the Chaadar board with its cells.
class ChaadarHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    ChaadarHand() = default;
    // Copies the cards, but not their positions.
    ChaadarHand(const ChaadarHand& other) : VADHandClass(other) {}
    ChaadarHand& operator=(const ChaadarHand&) = default;

    // Copies the positions too.
    std::shared_ptr<VADHandClass> clone() const override;
    void removeCard(int cardId, int set) override;

    virtual flatbuffers::Offset<FBSChaadarHand> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    virtual void deserializeFromFlatBuffer(const FBSChaadarHand* table);

    std::shared_ptr<VadCardClass> addCardAtPosition(int cardId, int set, int8_t position);
    // Returns null if there is no card at this position.
    std::shared_ptr<VadCardClass> getCardAtPosition(int8_t position) const;
    // Returns 0 for a card without a position. That's also a valid position: the first cell of the board.
    int8_t getPositionForCard(int cardId) const;

    // Positions by card id.
    std::map<int32_t, int8_t> positions;
};
