/*
 * Agrees on a key by a Diffie-Hellman exchange and XORs the data with it. The order is init(),
 * sending getA() to the peer, setB() with the peer's value, then calculateSecret(). Each direction
 * keeps its own position, from which its next call continues.
 */
#include "Classes/server/EncryptionContext.h"

#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/Utils.h"

void EncryptionContext::init() {
    receivePos = 0;
    sendPos = 0;
    privateValue = static_cast<uint64_t>(EncryptionUtils::randomint64());
    a = EncryptionUtils::powmodp(EncryptionUtils::generator, privateValue);
}

void EncryptionContext::calculateSecret() {
    // The peer raises this side's public value to its own exponent and gets the same number.
    secret = EncryptionUtils::powmodp(b, privateValue);
    key = Utils::uint64ToString(secret);
}

void EncryptionContext::XOREncryptBuffInPlaceOnReceive(void* bytes, size_t count) {
    receivePos = EncryptionUtils::XOREncryptInPlace(static_cast<char*>(bytes), static_cast<int>(count), key.data(),
                                                    static_cast<int>(key.size()), static_cast<int>(receivePos));
}

std::vector<uint8_t> EncryptionContext::XOREncryptMallocToSend(Bytes bytes) {
    std::vector<uint8_t> enciphered(bytes.begin(), bytes.end());
    sendPos = EncryptionUtils::XOREncryptInPlace(reinterpret_cast<char*>(enciphered.data()),
                                                 static_cast<int>(enciphered.size()), key.data(),
                                                 static_cast<int>(key.size()), static_cast<int>(sendPos));
    return enciphered;
}
