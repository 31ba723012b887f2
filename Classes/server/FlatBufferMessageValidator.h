#pragma once

#include "Classes/server/MessageBody.h"

class IGameRoom;

// Checks whether a server can handle a client's message: clients may send this type, the client is in a room if the
// type requires it, and the body can be read. The message handlers check the values. Thread-safe.
class FlatBufferMessageValidator {
public:
    virtual ~FlatBufferMessageValidator() = default;
    virtual bool checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                             Bytes body) const;
};
