#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <vector>

struct FBSChaadarCardMoveAction;

// Cards that a participant moves from one hand of the table to another.
class CardMoveAction {
public:
    // What happens to the cards. So far there is only one type, but a received message can contain any number.
    enum class MoveType : int32_t {
        PLACE = 0,
    };

    CardMoveAction() = default;
    CardMoveAction(MoveType type, std::vector<int16_t> cardIds, std::vector<int16_t> targetIds, int64_t fromHand,
                   int64_t toHand, std::vector<int8_t> positionsBefore, std::vector<int8_t> positionsAfter)
        : moveType(type), cards(std::move(cardIds)), targets(std::move(targetIds)), fromHandId(fromHand),
          toHandId(toHand), fromPositions(std::move(positionsBefore)), toPositions(std::move(positionsAfter)) {}
    CardMoveAction(const CardMoveAction&) = default;
    CardMoveAction& operator=(const CardMoveAction&) = default;
    virtual ~CardMoveAction() = default;

    virtual bool isValid() const = 0;
    virtual void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const = 0;
    virtual void deserializeFromFlatBuffer(const FBSChaadarCardMoveAction* table) = 0;

    MoveType moveType{0};
    std::vector<int16_t> cards;
    // Ids of what the cards are aimed at. Chaadar, the only game with such moves, doesn't use them.
    std::vector<int16_t> targets;
    int64_t fromHandId = -1;
    int64_t toHandId = -1;
    std::vector<int8_t> fromPositions;
    // The new positions, one for each card.
    std::vector<int8_t> toPositions;
};
