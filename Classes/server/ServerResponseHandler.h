#pragma once

#include "Classes/server/MsgType.h"

#include <cstdint>

// Gets what a connection receives.
class ServerResponseHandler {
public:
    virtual ~ServerResponseHandler() = default;
    // Runs on a network thread. The body can be read as the table of its type (null when the type has none) and is
    // gone after the call.
    virtual void OnServerResponse(MsgType type, const uint8_t* body) = 0;
};
