#pragma once

#include "Classes/server/Handshake.h"
#include "tests/server/ServerRig.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

// A client that can send any bytes. It doesn't encrypt them, which protocol 1.1 allows.
class RawPeer {
public:
    // Opens a socket, for connect().
    RawPeer() = default;
    explicit RawPeer(int port) { connect(port); }
    void connect(int port) {
        // With a small buffer, the connection is soon full if the client doesn't read.
        const int smallBuffer = 4096;
        ::setsockopt(descriptor, SOL_SOCKET, SO_RCVBUF, &smallBuffer, sizeof(smallBuffer));
        const timeval readTime{5, 0};
        ::setsockopt(descriptor, SOL_SOCKET, SO_RCVTIMEO, &readTime, sizeof(readTime));
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ::connect(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof(address));
    }
    RawPeer(const RawPeer&) = delete;
    RawPeer& operator=(const RawPeer&) = delete;
    ~RawPeer() { ::close(descriptor); }

    // Returns whether all bytes could be sent.
    bool send(Bytes bytes) {
        return ::send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(bytes.size());
    }
    bool send(const std::string& text) {
        return send(Bytes(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
    }
    bool send(int type, size_t length) {
        const vadClientToServerMsg header{static_cast<MsgType>(type), static_cast<uint16_t>(length)};
        return send(asBytes(header));
    }
    bool send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        return send(makeMessage(type, finishedBody(builder)));
    }
    void endSending() { ::shutdown(descriptor, SHUT_WR); }
    // Closes the connection, either cleanly or with a reset.
    void end(bool withReset) {
        // Read the rest first, since unread bytes would turn a clean close into a reset.
        char bytes[4096];
        while (::recv(descriptor, bytes, sizeof(bytes), MSG_DONTWAIT) > 0) {
        }
        const linger reset{withReset ? 1 : 0, 0};
        ::setsockopt(descriptor, SOL_SOCKET, SO_LINGER, &reset, sizeof(reset));
        ::close(std::exchange(descriptor, -1));
    }

    bool shakeHands() { return send(handshake::versionLine(1, 1)); }

    void sendInfo(const ClientInfo& info) {
        shakeHands();
        flatbuffers::FlatBufferBuilder identity;
        identity.Finish(info.serializeToFlatBuffer(identity, true));
        send(MsgType::rfbclientidentity, identity);
    }

    // Signs in with 50,000 chips and, if takesSeat is set, asks for a seat.
    void join(ClientInfo info = {}, bool takesSeat = true) {
        info.money = 50000;
        info.gameId = EGameId::POKER;
        sendInfo(info);
        if (takesSeat)
            askForSeat();
    }
    void askForSeat(int64_t friendUserId = -1) {
        flatbuffers::FlatBufferBuilder request;
        request.Finish(CreateFBSJoinRoomRequstReply(request, -1, 2, true, true, false, friendUserId));
        send(MsgType::vadJoinRoomRequestReply, request);
    }

    // Returns the type of the first message after the server's version line, or -1 if none arrives.
    int readType() {
        char start[12 + sizeof(vadClientToServerMsg)] = {};
        const bool isWhole =
            ::recv(descriptor, start, sizeof(start), MSG_WAITALL) == static_cast<ssize_t>(sizeof(start));
        return isWhole ? static_cast<uint8_t>(start[12]) : -1;
    }

    std::string readAll() {
        std::string all;
        char bytes[4096];
        for (ssize_t count = 0; (count = ::recv(descriptor, bytes, sizeof(bytes), 0)) > 0;)
            all.append(bytes, static_cast<size_t>(count));
        return all;
    }

    enum class EEnd { CLEAN, RESET, NONE };

    // Waits until the server ends the connection. Returns NONE if nothing happens for five seconds.
    EEnd waitForEnd() {
        char bytes[4096];
        while (true) {
            const ssize_t count = ::recv(descriptor, bytes, sizeof(bytes), 0);
            if (count <= 0)
                return count == 0 ? EEnd::CLEAN : errno == ECONNRESET ? EEnd::RESET : EEnd::NONE;
        }
    }

private:
    int descriptor = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};
