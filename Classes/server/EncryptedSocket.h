#pragma once

#include "Classes/server/BufferSocket.h"
#include "Classes/server/EncryptionContext.h"

// A socket that encrypts all data once the handshake has agreed on a key.
class EncryptedSocket : public BufferSocket {
public:
    std::shared_ptr<Socket> createNew() const override;
    int sendExact(const void* data, int length) override;
    int readExact(void* buffer, int length) override;

    // True once all data is encrypted. Only changed during the handshake, before other threads use the socket.
    bool encryptionEnabled = false;
    EncryptionContext encryptionContext;
};
