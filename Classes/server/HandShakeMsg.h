#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <memory>

struct FBSHandshakeMsg;

// A message of the handshake, in which the client and the server agree on an encryption key.
class HandShakeMsg {
public:
    // A body of this length or more is refused.
    static constexpr uint16_t bodyLimit = 250;

    static std::shared_ptr<HandShakeMsg> create(uint64_t publicValue);

    void setAppVersion(int32_t version) { appVersion = version; }
    void setServerId(int32_t id) { serverId = id; }
    void setPlatformType(int32_t type) { platformType = type; }
    void setEncryptionEnabled(bool enabled) { encryptionEnabled = enabled; }

    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    bool deserializeFromFlatBuffer(const FBSHandshakeMsg& table);

    uint64_t publicValue = 0;
    int32_t appVersion = 0;
    int32_t serverId = 0;
    int32_t platformType = 0;
    bool encryptionEnabled = false;
};
