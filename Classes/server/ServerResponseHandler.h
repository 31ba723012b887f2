#pragma once

#include "Classes/server/MessageBody.h"

// Receives messages from a ServerConnection.
class ServerResponseHandler {
public:
    virtual ~ServerResponseHandler() = default;
    // Called on a network thread. The body has been validated for this type, and is only valid during the call.
    virtual void OnServerResponse(MsgType type, Bytes body) = 0;
};
