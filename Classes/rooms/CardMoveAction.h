#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace flatbuffers {
class FlatBufferBuilder;
class Table;
} // namespace flatbuffers

// Cards that a player moves from one hand to another. Each game says which moves there are and how they travel.
class CardMoveAction {
public:
    using MoveType = int32_t;

    CardMoveAction() = default;
    CardMoveAction(MoveType type, std::vector<int16_t> movedCards, std::vector<int16_t> targetCards, int64_t fromHand,
                   int64_t toHand, std::vector<int8_t> from, std::vector<int8_t> to)
        : moveType(type), cards(std::move(movedCards)), targets(std::move(targetCards)), fromHandId(fromHand),
          toHandId(toHand), fromPositions(std::move(from)), toPositions(std::move(to)) {}
    CardMoveAction(const CardMoveAction&) = default;
    CardMoveAction& operator=(const CardMoveAction&) = default;

    virtual bool isValid() const = 0;
    // Finishes the builder: a whole body.
    virtual void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const = 0;
    virtual void deserializeFromFlatBuffer(const flatbuffers::Table* table) = 0;
    virtual ~CardMoveAction() = default;

    MoveType moveType = 0;
    std::vector<int16_t> cards;
    std::vector<int16_t> targets;
    int64_t fromHandId = -1;
    int64_t toHandId = -1;
    std::vector<int8_t> fromPositions;
    // One for each card.
    std::vector<int8_t> toPositions;
};
