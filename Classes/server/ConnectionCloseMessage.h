#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>

struct FBSConnectionCloseMessage;

enum class EConnectionCloseReason : int32_t {
    NONE = 0,
    // The player left the table.
    USER_LEFT = 1,
    // The server's program ends: nobody plays on, and nobody has lost what he bet.
    SERVER_ENDS = 2,
};

// What either side says before it ends the connection.
class ConnectionCloseMessage {
public:
    explicit ConnectionCloseMessage(EConnectionCloseReason closeReason) : reason(closeReason) {}

    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    bool deserializeFromFlatBuffer(const FBSConnectionCloseMessage& table);

    EConnectionCloseReason reason;
};
