#pragma once

#include "Classes/server/MessageBody.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// The key exchange and stream cipher of one connection. Each direction is a continuous stream, independent of the
// messages in it. One thread may send while another receives.
class EncryptionContext {
public:
    // Starts a key exchange with a new secret exponent.
    void init();
    // Returns the public value of this side.
    uint64_t getA() const { return a; }
    // Sets the peer's public value.
    void setB(uint64_t value) { b = value; }
    void calculateSecret();

    void XOREncryptBuffInPlaceOnReceive(void* bytes, size_t count);
    std::vector<uint8_t> XOREncryptMallocToSend(Bytes bytes);

private:
    uint64_t privateValue = 0;
    uint64_t a = 0;
    uint64_t b = 0;
    uint64_t secret = 0;
    // The secret that both sides have agreed on, as a decimal string. It encrypts the data.
    std::string key;
    int64_t receivePos = 0;
    int64_t sendPos = 0;
};
