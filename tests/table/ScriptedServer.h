#pragma once

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/ServerHandShaker.h"
#include "Classes/server/SocketException.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"

#include <deque>
#include <thread>

// A game server that sends what the test wants, and records what the client sends. It sends only to the client that
// connected last. Thread-safe.
class ScriptedServer {
public:
    // How the server treats a client. SILENT accepts the connection and never sends anything, SHAKES_HANDS only
    // completes the handshake, and ANSWERS also responds when the client identifies itself.
    enum class EManners { SILENT, SHAKES_HANDS, ANSWERS };
    // The id that the client gets from the server. It's higher than the temporary ids that clients choose themselves.
    static constexpr int64_t clientSid = 9001;

    struct Message {
        MsgType type{};
        std::vector<uint8_t> body;

        template <typename Table>
        const Table& as() const {
            EXPECT_TRUE(isValidBody<Table>(body)) << static_cast<int>(type);
            return readBody<Table>(body.data());
        }
    };

    ScriptedServer() {
        listener->Create();
        listener->setServerSocketOptions();
        listener->Bind(0, true);
        listener->Listen();
        port = listener->GetSockBindPort();
        accepting = std::thread([this] { acceptClients(); });
    }
    ScriptedServer(const ScriptedServer&) = delete;
    ScriptedServer& operator=(const ScriptedServer&) = delete;
    ~ScriptedServer() { stop(); }

    // Closes the port and all connections.
    void stop() {
        listener->CloseListeningSock();
        if (accepting.joinable())
            accepting.join();
        for (const auto& socket : sockets)
            socket->markToClose(false);
        for (std::thread& thread : readers)
            thread.join();
        readers.clear();
    }

    // Returns false if the client has disconnected.
    bool send(MsgType type, Bytes body = {}) {
        const auto socket = current();
        return socket && sendTo(*socket, type, body);
    }
    bool send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) { return send(type, finishedBody(builder)); }
    bool send(VADGameStateClass& state) {
        flatbuffers::FlatBufferBuilder builder;
        state.serializeToFlatBufferFinal(builder);
        return send(MsgType::vadGameState, builder);
    }
    bool send(const VADClientListClass& clients) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(clients.serializeToFlatBuffer(builder));
        return send(MsgType::vadClientList, builder);
    }

    // Interrupts the connection. The client may reconnect.
    void breakOff() {
        if (const auto socket = current())
            socket->markToClose(false);
    }

    // Returns the messages since the last call of forget(). They live as long as the server.
    std::vector<const Message*> received() const {
        std::lock_guard lock(mutex);
        std::vector<const Message*> latest;
        for (size_t i = forgotten; i < messages.size(); ++i)
            latest.push_back(&messages[i]);
        return latest;
    }
    std::vector<int> receivedTypes() const {
        std::vector<int> types;
        for (const Message* message : received())
            types.push_back(static_cast<int>(message->type));
        return types;
    }
    void forget() {
        std::lock_guard lock(mutex);
        forgotten = messages.size();
    }
    // The number of connections so far.
    int clients() const {
        std::lock_guard lock(mutex);
        return static_cast<int>(sockets.size());
    }

    // New clients have to wait while the test holds this lock.
    std::mutex door;
    std::atomic<EManners> manners{EManners::ANSWERS};
    // The id that the server assigns to the client.
    std::atomic<int64_t> sid{clientSid};
    int port = 0;

private:
    using SocketPtr = std::shared_ptr<EncryptedSocket>;

    SocketPtr current() const {
        std::lock_guard lock(mutex);
        return sockets.empty() ? nullptr : sockets.back();
    }

    bool sendTo(EncryptedSocket& socket, MsgType type, Bytes body) {
        const auto message = makeMessage(type, body);
        std::lock_guard whole(sendMutex);
        return socket.sendExact(message.data(), static_cast<int>(message.size())) == static_cast<int>(message.size());
    }

    void acceptClients() {
        while (!listener->listeningFailed()) {
            const auto socket = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
            if (!socket)
                continue;
            const std::lock_guard open(door);
            const std::lock_guard lock(mutex);
            sockets.push_back(socket);
            readers.emplace_back([this, socket] { serve(socket); });
        }
    }

    void serve(const SocketPtr& socket) {
        try {
            if (manners == EManners::SILENT) {
                char ignored = 0;
                while (true)
                    socket->readExact(&ignored, 1);
            }
            if (ServerHandShaker(socket, true, FlatBufferMessageValidator()).shakeHands())
                while (true)
                    receive(*socket);
        } catch (const SocketException&) {
            // The client has left.
        }
    }

    void receive(EncryptedSocket& socket) {
        vadClientToServerMsg header;
        socket.readExact(&header, sizeof(header));
        Message message{header.type, std::vector<uint8_t>(header.length)};
        if (header.length > 0)
            socket.readExact(message.body.data(), header.length);
        if (header.type == MsgType::vadPing) {
            sendTo(socket, MsgType::vadPing, {});
            return;
        }
        if (header.type == MsgType::rfbclientidentity && manners == EManners::ANSWERS) {
            ClientInfo client;
            client.deserializeFromBuffer(message.as<FBSClientInfo>());
            client.sid = sid;
            flatbuffers::FlatBufferBuilder answer;
            answer.Finish(client.serializeToFlatBuffer(answer, false));
            sendTo(socket, MsgType::rfbclientidentity, finishedBody(answer));
        }
        // Disconnect a client that leaves, as a real server does.
        if (header.type == MsgType::vadConnectionClose)
            socket.Close();
        std::lock_guard lock(mutex);
        messages.push_back(std::move(message));
    }

    std::shared_ptr<EncryptedSocket> listener = std::make_shared<EncryptedSocket>();
    std::thread accepting;

    // Several threads may send. This keeps each message in one piece.
    std::mutex sendMutex;
    // Guards sockets, readers, messages and forgotten.
    mutable std::mutex mutex;
    std::vector<SocketPtr> sockets;
    std::vector<std::thread> readers;
    std::deque<Message> messages;
    size_t forgotten = 0;
};
