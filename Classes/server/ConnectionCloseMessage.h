#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>

struct FBSConnectionCloseMessage;

enum class EConnectionCloseReason : int32_t {
    NONE = 0,
    // The player left the table.
    USER_LEFT = 1,
    // The server's program exits, so the game can't continue. Players get back all bets that aren't decided yet.
    SERVER_ENDS = 2,
};

// Sent by either side before it closes the connection.
class ConnectionCloseMessage {
public:
    explicit ConnectionCloseMessage(EConnectionCloseReason closeReason) : reason(closeReason) {}

    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    bool deserializeFromFlatBuffer(const FBSConnectionCloseMessage& table);

    EConnectionCloseReason reason;
};
