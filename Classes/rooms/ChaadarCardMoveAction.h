#pragma once

#include "Classes/rooms/CardMoveAction.h"

// Places a player's card on the Chaadar board.
class ChaadarCardMoveAction : public CardMoveAction {
public:
    using CardMoveAction::CardMoveAction;

    // Checks only the form of the move. The room decides whether it is allowed.
    bool isValid() const override;
    // Finishes the buffer with the move as its root.
    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const override;
    void deserializeFromFlatBuffer(const FBSChaadarCardMoveAction* table) override;

    // The start of the newest turn that the player had seen, for GameRoom::isUpToDate.
    int64_t newestTurn = 0;
};
