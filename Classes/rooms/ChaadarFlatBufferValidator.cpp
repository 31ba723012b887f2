/*
 * Checks the body of a card move as a Chaadar move, which also requires a room, and leaves all
 * other message types to the base class.
 */
#include "Classes/rooms/ChaadarFlatBufferValidator.h"

#include "Classes/cards/ChaadarGameState_generated.h"

bool ChaadarFlatBufferValidator::checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                                             Bytes body) const {
    if (header.type == MsgType::vadCardMoveAction)
        return room && isValidBody<FBSChaadarCardMoveAction>(body);
    return FlatBufferMessageValidator::checkMessageValidityForRoom(room, header, body);
}
