#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <memory>
#include <string>

struct FBSChatMessage;

// A chat message: a typed text or a suggested phrase.
class ChatMessage {
public:
    static std::shared_ptr<ChatMessage> create(const std::string& text, int64_t fromSid, int64_t toSid,
                                               int64_t suggestedChatId);

    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    bool deserializeFromFlatBuffer(const FBSChatMessage& table);

    std::string text;
    int64_t fromSid = -1;
    // -1 if the message is for everybody.
    int64_t toSid = -1;
    // -1 for typed text.
    int64_t suggestedChatId = -1;
};
