#pragma once

#include "Classes/server/BufferSocket.h"
#include "Classes/server/EncryptionContext.h"

// A socket that enciphers what it sends and deciphers what it receives, once the handshake agreed on a key.
class EncryptedSocket : public BufferSocket {
public:
    std::shared_ptr<Socket> createNew() const override;
    int sendExact(const void* data, int length) override;
    int readExact(void* buffer, int length) override;

    // Changed by the handshake only, before other threads use the socket.
    bool encryptionEnabled = false;
    EncryptionContext encryptionContext;
};
