#pragma once

#include "Classes/server/MessageBody.h"

#include <array>
#include <cstdint>
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

// The server's messages that the table hasn't handled yet. Finds out which of them the network has held back for some
// seconds, for example in a tunnel. Thread-safe.
class MessageInbox {
public:
    struct Message {
        MsgType type;
        std::vector<uint8_t> body;
        // When the message arrived, as a time of Clock::bootMicros.
        int64_t arrivalMicros;
        bool isHeldBack;
    };

    // Returns whether there is something to handle. Pings only show that the connection is alive.
    bool put(MsgType type, Bytes body);
    // Removes the oldest message and returns it, or nothing if none is waiting.
    std::optional<Message> takeNext();
    // Returns whether messages that the network has held back are still arriving.
    bool isInBurst() const;

private:
    // Guards all other fields.
    mutable std::mutex mutex;
    std::deque<Message> waiting;
    // When the last message arrived, or 0 if the server doesn't send pings.
    int64_t lastArrivalMicros = 0;
    // When the last three pings arrived, beginning with the newest.
    std::array<int64_t, 3> pingMicros{};
    // Messages that arrive between these times were held back together.
    int64_t burstStartMicros = 0;
    int64_t burstEndMicros = 0;
};
