/*
 * Builds chat messages and converts them to and from FlatBuffers, field by field.
 */
#include "Classes/server/ChatMessage.h"

#include "Classes/server/schemas/Messages_generated.h"

std::shared_ptr<ChatMessage> ChatMessage::create(const std::string& text, int64_t fromSid, int64_t toSid,
                                                 int64_t suggestedChatId) {
    auto message = std::make_shared<ChatMessage>();
    message->text = text;
    message->fromSid = fromSid;
    message->toSid = toSid;
    message->suggestedChatId = suggestedChatId;
    return message;
}

void ChatMessage::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // Create the string before the table, since FlatBuffers can't build one object while another
    // is under construction.
    const auto line = builder.CreateString(text);
    builder.Finish(CreateFBSChatMessage(builder, fromSid, toSid, line, suggestedChatId));
}

bool ChatMessage::deserializeFromFlatBuffer(const FBSChatMessage& table) {
    // FlatBuffers returns null for a string that the sender left out, which is treated as empty
    // text.
    text = table.text() ? table.text()->str() : std::string();
    fromSid = table.fromSid();
    toSid = table.toSid();
    suggestedChatId = table.suggestedChatId();
    return true;
}
