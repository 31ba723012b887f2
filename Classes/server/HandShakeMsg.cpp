/*
 * Converts handshake messages to and from FlatBuffers tables, field by field.
 */
#include "Classes/server/HandShakeMsg.h"

#include "Classes/server/schemas/Messages_generated.h"

// The other fields keep their defaults until the setters are called.
std::shared_ptr<HandShakeMsg> HandShakeMsg::create(uint64_t publicValue) {
    auto message = std::make_shared<HandShakeMsg>();
    message->publicValue = publicValue;
    return message;
}

void HandShakeMsg::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    builder.Finish(CreateFBSHandshakeMsg(builder, publicValue, appVersion, serverId, platformType, encryptionEnabled));
}

// Always succeeds. The table must have been validated before, since FlatBuffers accessors don't
// check bounds.
bool HandShakeMsg::deserializeFromFlatBuffer(const FBSHandshakeMsg& table) {
    publicValue = table.publicValue();
    appVersion = table.appVersion();
    serverId = table.serverId();
    platformType = table.platformType();
    encryptionEnabled = table.encryptionEnabled();
    return true;
}
