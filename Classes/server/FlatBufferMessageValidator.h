#pragma once

#include "Classes/server/MessageBody.h"

class IGameRoom;

// Decides whether a server may act on a message from a client: its type is one that clients send, it is not one that
// needs a room while the client has none, and its body can be read. Values are the handlers' business.
// It keeps no state; any thread may ask.
class FlatBufferMessageValidator {
public:
    virtual ~FlatBufferMessageValidator() = default;
    virtual bool checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                             Bytes body) const;
};
