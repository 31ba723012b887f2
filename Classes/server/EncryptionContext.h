#pragma once

#include "Classes/server/MessageBody.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// One connection's key agreement and the stream cipher that the agreed key drives. Each direction is one stream over
// all bytes, whatever the message borders; one thread may send while another receives.
class EncryptionContext {
public:
    // Starts an agreement with a new secret exponent.
    void init();
    // This end's public value.
    uint64_t getA() const { return a; }
    // The peer's public value.
    void setB(uint64_t value) { b = value; }
    void calculateSecret();

    void XOREncryptBuffInPlaceOnReceive(void* bytes, size_t count);
    std::vector<uint8_t> XOREncryptMallocToSend(Bytes bytes);

private:
    uint64_t privateValue = 0;
    uint64_t a = 0;
    uint64_t b = 0;
    uint64_t secret = 0;
    // The secret as decimal text.
    std::string key;
    int64_t receivePos = 0;
    int64_t sendPos = 0;
};
