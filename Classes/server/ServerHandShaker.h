#pragma once

#include <memory>
#include <utility>

class EncryptedSocket;
class FlatBufferMessageValidator;

// The server's side of the handshake, which precedes all messages: first the protocol versions, then the key.
class ServerHandShaker {
public:
    ServerHandShaker(std::shared_ptr<EncryptedSocket> clientSocket, bool encryptionWanted,
                     const FlatBufferMessageValidator& messageValidator)
        : socket(std::move(clientSocket)), enableEncryption(encryptionWanted), validator(messageValidator) {}

    // Returns whether the handshake succeeded. Blocks until then. The handshake fails if a single read takes longer
    // than readSeconds.
    bool shakeHands();

    double readSeconds = 15;

private:
    bool agreeOnKey();

    std::shared_ptr<EncryptedSocket> socket;
    bool enableEncryption;
    const FlatBufferMessageValidator& validator;
};
