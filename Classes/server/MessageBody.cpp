/*
 * Builds one contiguous message, the four header bytes followed by the body, whose size must fit
 * the header's 16-bit length field.
 */
#include "Classes/server/MessageBody.h"

std::vector<uint8_t> makeMessage(MsgType type, Bytes body) {
    const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
    const Bytes start = asBytes(header);
    std::vector<uint8_t> message;
    message.reserve(start.size() + body.size());
    message.insert(message.end(), start.begin(), start.end());
    message.insert(message.end(), body.begin(), body.end());
    return message;
}
