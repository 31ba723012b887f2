/*
 * Reads and writes the parts of the handshake over an EncryptedSocket: fixed-length text, and
 * messages that consist of a header and a FlatBuffers body. A received message passes the length
 * check and then the validator before its fields are read.
 */
#include "Classes/server/Handshake.h"

#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/HandShakeMsg.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

#include <array>

namespace handshake {

// Versions 3 and 8 give "PRO 003.008" and a line break. Both numbers must be from 0 to 999 to keep
// the length at 12 bytes.
std::string versionLine(int major, int minor) {
    return Utils::string_format("PRO %03d.%03d\n", major, minor);
}

std::string readText(EncryptedSocket& socket, size_t length) {
    std::string text(length, '\0');
    socket.readExact(text.data(), static_cast<int>(length));
    return text;
}

std::shared_ptr<HandShakeMsg> readMessage(EncryptedSocket& socket, const FlatBufferMessageValidator& validator) {
    vadClientToServerMsg header;
    socket.readExact(&header, sizeof(header));
    // Check the length before reading the body, so that at most 249 bytes go into the buffer of
    // 250.
    if (header.type != MsgType::vadHandshake || header.length >= HandShakeMsg::bodyLimit)
        return nullptr;
    std::array<uint8_t, HandShakeMsg::bodyLimit> buffer{};
    socket.readExact(buffer.data(), header.length);
    // The validator gets null since no room is involved yet.
    if (!validator.checkMessageValidityForRoom(nullptr, header, {buffer.data(), header.length}))
        return nullptr;
    auto message = std::make_shared<HandShakeMsg>();
    message->deserializeFromFlatBuffer(readBody<FBSHandshakeMsg>(buffer.data()));
    return message;
}

bool sendMessage(EncryptedSocket& socket, const HandShakeMsg& message, const char* headerFailed,
                 const char* bodyFailed) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    message.serializeToFlatBuffer(builder);
    const std::vector<uint8_t> bytes = makeMessage(MsgType::vadHandshake, finishedBody(builder));
    const int sent = socket.sendExact(bytes.data(), static_cast<int>(bytes.size()));
    if (sent == static_cast<int>(bytes.size()))
        return true;
    // The cast to int matters: if the result is negative, an unsigned comparison would take it for
    // a large number and choose bodyFailed.
    const char* complaint = sent < static_cast<int>(sizeof(vadClientToServerMsg)) ? headerFailed : bodyFailed;
    if (*complaint)
        engine::log("%s", complaint);
    return false;
}

} // namespace handshake
