/*
 * Passes data through the connection's cipher on its way to and from BufferSocket once
 * encryptionEnabled is set. Until then, the bytes go through unchanged.
 */
#include "Classes/server/EncryptedSocket.h"

std::shared_ptr<Socket> EncryptedSocket::createNew() const {
    return std::make_shared<EncryptedSocket>();
}

int EncryptedSocket::sendExact(const void* data, int length) {
    if (!encryptionEnabled || !data || length < 1)
        return BufferSocket::sendExact(data, length);
    // Encrypts a copy, because the caller's data is const. The length stays the same.
    const std::vector<uint8_t> enciphered =
        encryptionContext.XOREncryptMallocToSend({static_cast<const uint8_t*>(data), static_cast<size_t>(length)});
    return BufferSocket::sendExact(enciphered.data(), length);
}

int EncryptedSocket::readExact(void* buffer, int length) {
    BufferSocket::readExact(buffer, length);
    if (encryptionEnabled)
        encryptionContext.XOREncryptBuffInPlaceOnReceive(buffer, static_cast<size_t>(length));
    return length;
}
