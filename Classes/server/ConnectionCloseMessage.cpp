/*
 * Writes the reason for closing a connection as a 32-bit integer into a finished FlatBuffers
 * buffer, and reads it back from such a table.
 */
#include "Classes/server/ConnectionCloseMessage.h"

#include "Classes/server/schemas/Messages_generated.h"

void ConnectionCloseMessage::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    builder.Finish(CreateFBSConnectionCloseMessage(builder, static_cast<int32_t>(reason)));
}

bool ConnectionCloseMessage::deserializeFromFlatBuffer(const FBSConnectionCloseMessage& table) {
    reason = static_cast<EConnectionCloseReason>(table.reason());
    return true;
}
