#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

class EncryptedSocket;
class FlatBufferMessageValidator;
class HandShakeMsg;

// Functions for both sides of the handshake. Those that read throw SocketException.
namespace handshake {

// The client sends this string encrypted, to prove that it has the right key.
inline constexpr std::string_view challenge = "HELLO";

// Returns the string with which both sides announce their protocol version. It has 12 bytes.
std::string versionLine(int major, int minor);
std::string readText(EncryptedSocket& socket, size_t length);
// Reads the next message. Returns null if it has the wrong type, is too long or is invalid.
std::shared_ptr<HandShakeMsg> readMessage(EncryptedSocket& socket, const FlatBufferMessageValidator& validator);
// Returns false if sending fails. It then logs `headerFailed` if the header wasn't sent completely, otherwise
// `bodyFailed`. An empty string isn't logged.
bool sendMessage(EncryptedSocket& socket, const HandShakeMsg& message, const char* headerFailed = "",
                 const char* bodyFailed = "");

} // namespace handshake
