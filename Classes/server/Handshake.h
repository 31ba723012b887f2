#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

class EncryptedSocket;
class FlatBufferMessageValidator;
class HandShakeMsg;

// What both ends of the handshake use. Reads throw SocketException.
namespace handshake {

// The client proves the agreed key with it.
inline constexpr std::string_view challenge = "HELLO";

// 12 bytes.
std::string versionLine(int major, int minor);
std::string readText(EncryptedSocket& socket, size_t length);
// Null when it is another message, too long or damaged.
std::shared_ptr<HandShakeMsg> readMessage(EncryptedSocket& socket, const FlatBufferMessageValidator& validator);
// When it fails it logs the first text if not even the header went out, else the second.
bool sendMessage(EncryptedSocket& socket, const HandShakeMsg& message, const char* headerFailed = "",
                 const char* bodyFailed = "");

} // namespace handshake
