/*
 * Runs the game loop that serves all clients and rooms from one thread. Handshake threads put new
 * clients into the client table. Each frame ends the connections that are due, removes clients who
 * are gone, runs the periodic checks and then handles a few messages of each client. serverMutex
 * is held for the whole frame and is also taken by the administrator's calls and by joining
 * clients, so it mustn't be held while waiting for the loop to end. Stopping keeps the client
 * table, while closeDown() also says goodbye and refuses the clients.
 */
#include "Classes/server/BaseGameServer2.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ChatMessage.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/ConnectionCloseMessage.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/HttpManager.h"
#include "Classes/server/ReportAbuseHistoryManager.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerUtils.h"
#include "Classes/server/SocketException.h"
#include "Classes/server/UserServerHistoryManager.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"
#include "engine/core/Core.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

namespace {

// The most messages of one client that are handled in a frame, so that a busy client doesn't delay the others. Its
// further messages wait for the next frame.
constexpr int messagesPerFrame = 5;

// How long a stopping server waits for slow clients to receive its last message.
constexpr std::chrono::milliseconds longestGoodbye{500};

const char* toText(bool value) {
    return value ? "true" : "false";
}

} // namespace

BaseGameServer2::BaseGameServer2(ServerConfig& serverConfig)
    : BaseGameServer(serverConfig), clientTable(std::make_shared<ServerClientInfoManager>()),
      userServerHistory(std::make_shared<UserServerHistoryManager>()) {
    ReportAbuseHistoryManager::getIns().setServerConfig(&config);
}

// Expects the most derived destructor to have stopped the game loop, since the table is walked
// without a lock. Client threads can survive a stop, so the clients are closed here and the
// threads are waited for while the members still exist.
BaseGameServer2::~BaseGameServer2() {
    ReportAbuseHistoryManager::getIns().removeServerConfig(&config);
    for (const auto& [sid, client] : clientTable->getClients())
        client->markClosed(false);
    GameThreads::waitFor(&clientThreads);
}

int BaseGameServer2::startServer() {
    // Tells a fresh start from a call on a running server, which the monitor makes about once a
    // second and which needs no second HTTP server.
    const bool wasRunning = running;
    const int startedPort = BaseGameServer::startServer();
    if (!wasRunning && startedPort != 0 && config.enable_http_server) {
        std::lock_guard lock(httpMutex);
        if (!httpManager) {
            httpManager = std::make_unique<HttpManager>(*this, config.http_listen_port);
            httpManager->startServer();
        }
    }
    return startedPort;
}

void BaseGameServer2::stopServer() {
    std::unique_ptr<HttpManager> endpoints;
    {
        std::lock_guard lock(httpMutex);
        endpoints.swap(httpManager);
    }
    // Ends the HTTP server before the game server, since it was given a reference to this object,
    // and without holding httpMutex.
    endpoints.reset();
    BaseGameServer::stopServer();
}

void BaseGameServer2::closeDown() {
    // Must come before the lock below: this waits for the game loop, whose frames take
    // serverMutex.
    stopForGood();
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    ConnectionCloseMessage(EConnectionCloseReason::SERVER_ENDS).serializeToFlatBuffer(builder);
    const std::vector<uint8_t> goodbye = makeMessage(MsgType::vadConnectionClose, finishedBody(builder));

    std::lock_guard lock(serverMutex);
    const auto clients = getClients();
    for (const auto& client : clients)
        if (client->socket->isConnected)
            client->socket->sendExactSafe(goodbye);
    // One deadline for all clients together. If the first takes 400 ms, 100 ms remain for the
    // rest.
    const auto end = std::chrono::steady_clock::now() + longestGoodbye;
    for (const auto& client : clients) {
        while (client->socket->isWriting() && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        client->refuse();
    }
}

// Runs on the handshake's thread. The lock lets the client join between two frames. It's released
// before wakeLoop(), which takes another mutex and ends the rest of an empty server.
void BaseGameServer2::onHandShakeComplete(const std::shared_ptr<EncryptedSocket>& socket) {
    {
        std::lock_guard lock(serverMutex);
        const auto client = std::make_shared<ClientInfo>(socket->sid, socket);
        socket->startReading();
        socket->startWriting();
        clientTable->addNewClient(client);
    }
    wakeLoop();
}

// The game loop

void BaseGameServer2::readThreadLoop() {
    {
        std::lock_guard lock(serverMutex);
        lastPeriodicCheckTime = static_cast<double>(tableMillis());
        // Pings weren't read while the server was stopped, so don't let the remaining clients time out.
        for (const auto& [sid, client] : clientTable->getClients())
            if (client->socket->sendsPings())
                client->socket->lastPingTime = tableMillis();
    }
    lastFrameTime = engine::clock().awakeMicros();
    while (running) {
        ServerLog::log(LOGLEVEL::TRACE, "readThreadLoop::starting of while in readthreadloop");
        sleepForFPS();
        if (isEmpty())
            rest();
        const SendBatch batch;
        runFrame();
    }
    ServerLog::log(LOGLEVEL::TRACE, "quitting readThreadLoop because !isRunning()");
}

bool BaseGameServer2::isEmpty() {
    std::lock_guard lock(serverMutex);
    // A room without clients also counts, so bots there play on at the full frame rate.
    return clientTable->getClients().empty() && roomManager->getRooms().empty();
}

void BaseGameServer2::sleepForFPS() {
    // In microseconds: 20 frames per second give 50000. The lower bound of 1 avoids a division by
    // zero.
    const int64_t period = 1000000 / std::max<int32_t>(config.main_loop_fps, 1);
    // If the last frame took 12000 of 50000, 38000 remain. The upper bound of one period limits
    // the pause if the time difference is negative.
    const int64_t rest = std::min(period - (engine::clock().awakeMicros() - lastFrameTime), period);
    if (rest <= 0)
        std::this_thread::yield();
    sleepByClock(rest, [](auto nap) {
        std::this_thread::sleep_for(nap);
        return true;
    });
    // Taken after the pause, so time lost in a slow frame isn't made up by shorter ones.
    lastFrameTime = engine::clock().awakeMicros();
}

// The order matters: the first pass may forbid reconnection, the second removes such clients in
// the same frame, and messages are read last, from those who remain.
void BaseGameServer2::runFrame() {
    std::lock_guard lock(serverMutex);
    for (const auto& client : getClients())
        disconnectIfDue(*client);
    for (const auto& client : getClients()) {
        // Remove a disconnected client only after its last messages were handled, such as a bet.
        const EncryptedSocket& socket = *client->socket;
        if (!socket.isConnected && !client->allowReconnect && !socket.isReadytoRead())
            actionOnSocketClose(client);
    }
    try {
        ReportAbuseHistoryManager::getIns().periodicCleanup();
        periodicCheck();
    } catch (const SocketException&) {
        // A client's connection has failed. The next frame removes that client.
    }
    for (const auto& client : getClients()) {
        try {
            readMessagesOf(client);
        } catch (const SocketException& error) {
            ServerLog::log(LOGLEVEL::TRACE, "readThreadLoop*******************Exception:closing socket*************");
            // The exception names the failed socket, which needn't be the current client's. The
            // loop then goes on with the next client.
            error.socket->ignoresPeer = true;
            error.socket->Close();
        }
    }
}

// Copies the list, because removing a client changes the table during a loop over it. The shared
// pointers keep removed clients alive until the loop has ended.
std::vector<std::shared_ptr<ClientInfo>> BaseGameServer2::getClients() const {
    std::vector<std::shared_ptr<ClientInfo>> clients;
    clients.reserve(clientTable->getClients().size());
    for (const auto& [sid, client] : clientTable->getClients())
        clients.push_back(client);
    return clients;
}

// Acts on the first cause that applies, so the order of the cases ranks them. Of the cases that
// disconnect, only the ping timeout may leave the client a chance to reconnect.
void BaseGameServer2::disconnectIfDue(ClientInfo& client) {
    ServerLog::log(LOGLEVEL::TRACE, "readThreadLoop::starting of while in readthreadloop");
    const EncryptedSocket& socket = *client.socket;
    const auto disconnect = [&](const std::string& reason, bool mayReconnect) {
        ServerLog::log(LOGLEVEL::INFO, "readThreadLoop:: disconnecting because " + reason);
        client.markClosed(mayReconnect);
    };
    if (socket.isConnected && config.ping_enabled && socket.sendsPings() &&
        tableMillis() - socket.lastPingTime > config.ping_timeout) {
        disconnect("of high ping time SID: " + std::to_string(client.sid),
                   ServerUtils::clientAllowedReconnect(&client, &config));
    } else if (client.kickReason == EKickReason::BANKRUPT) {
        disconnect("of bankruptcy idel SID: " + std::to_string(client.sid), false);
    } else if (client.kickReason == EKickReason::ADMINISTRATOR) {
        disconnect("admin kicked", false);
    } else if (client.kickReason == EKickReason::IDLE) {
        disconnect("of player being idel SID: " + std::to_string(client.sid), false);
    } else if (socket.didCloseGracefully) {
        disconnect("close message received.", false);
    } else if (!socket.isConnected && client.allowReconnect) {
        endReconnectionWindowIfDue(client);
    }
}

void BaseGameServer2::endReconnectionWindowIfDue(ClientInfo& client) {
    const EncryptedSocket& socket = *client.socket;
    const int64_t now = tableSecs();
    // With a timeout of 30 s, a client who is away for 29 s may still return, and one away for 30
    // s may not.
    const int64_t away = now - socket.disconnectionTime;
    // Newer apps send a message when the player leaves. Older ones only close the connection.
    const bool leftByItself = client.appVersion < ServerConfig::closeMessageMinAppVersion
                                  ? socket.peerClosed()
                                  : socket.didCloseGracefully.load();
    if (!leftByItself && client.appVersion >= config.min_app_version_to_reconnect && !socket.isDoubtFulPeer &&
        away < config.socket_reconnect_timeout_secs)
        return;
    ServerLog::log(LOGLEVEL::INFO,
                   "readThreadLoop:: marking retry=false because of graceful-timeout-or-appversion-or-doubtfulpeer "
                   "sid: " +
                       std::to_string(client.sid) + " , appversion = " + std::to_string(client.appVersion) +
                       ", seconds=" + std::to_string(away) + " , didCloseGracefully = " + toText(leftByItself) +
                       " , isDoubtFulPeer = " + toText(socket.isDoubtFulPeer));
    ServerLog::log(LOGLEVEL::INFO,
                   "readThreadLoop:: configs: minAppVersion: " + std::to_string(config.min_app_version_to_reconnect) +
                       "timeNow = " + std::to_string(now) +
                       ", DisconnectionTimeInSecs = " + std::to_string(socket.disconnectionTime) +
                       ", ReconnectionTime = " + std::to_string(config.socket_reconnect_timeout_secs));
    // Now runFrame() can remove the client, in the same frame if no received message is left to
    // read.
    client.allowReconnect = false;
}

void BaseGameServer2::readMessagesOf(const std::shared_ptr<ClientInfo>& client) {
    std::array<uint8_t, maxBodyLength> buffer;
    for (int i = 0; i < messagesPerFrame; ++i) {
        // Keep the socket alive. If a message says that the client is reconnecting, the socket is moved from this
        // record to the client's earlier one.
        const auto socket = client->socket;
        vadClientToServerMsg header;
        if (!socket->isReadytoRead() || !socket->readExactSafe(&header, sizeof(header)) ||
            !socket->readExactSafe(buffer.data(), header.length))
            return;
        // A view of the buffer, which the next message overwrites. Handlers that keep the body
        // must copy it.
        const Bytes body(buffer.data(), header.length);
        // Looked up for each message, since the one before may have moved the client to another
        // room. A roomId of -1 means none, and the validator then gets null.
        const auto room = client->roomId == -1 ? nullptr : roomManager->getRoomWithId(client->roomId);
        if (!validator->checkMessageValidityForRoom(room.get(), header, body)) {
            ServerLog::log(LOGLEVEL::INFO,
                           "checkMessageValidityForRoom() : Message validation failed, possible attack");
            client->markClosed(false);
            return;
        }
        if (client->history.onAllMsg(config.all_msg_rate_limit_duration, config.all_msg_rate_limit)) {
            ServerLog::log(LOGLEVEL::INFO, "Disconnecting : readThreadLoop:: All msg flooding by client " +
                                               client->getDescriptionForLogs());
            client->markClosed(false);
        }
        try {
            onMessageFromClient(client, room, socket, header, body);
        } catch (const SocketException&) {
            // Pass connection failures on to runFrame(), which closes the socket named in the
            // exception. The handler below would blame the sender.
            throw;
        } catch (const std::exception& error) {
            // Rooms throw exceptions for invalid requests, such as a card set that doesn't exist. Disconnect only the
            // sender.
            ServerLog::log(LOGLEVEL::ERROR, "BaseGameServer2: disconnecting client " + std::to_string(client->sid) +
                                                ", because its message of type " +
                                                std::to_string(static_cast<int>(header.type)) +
                                                " is invalid: " + error.what());
            client->markClosed(false);
        }
    }
}

// Sending

int BaseGameServer2::sendToClientId(int64_t sid, Bytes bytes) {
    // The client may have left meanwhile, so an unknown id isn't an error and returns 0.
    const auto client = clientTable->getClientOfId(sid);
    return client ? client->socket->sendExactSafe(bytes) : 0;
}

// Sends a bare header with length 0, so receivers mustn't expect a body. Takes no lock, so callers
// need to hold serverMutex.
void BaseGameServer2::PingAll() {
    const vadClientToServerMsg ping{MsgType::vadPing, 0};
    for (const auto& [sid, client] : clientTable->getClients())
        if (client->socket->isConnected)
            client->socket->sendExactSafe(asBytes(ping));
}

void BaseGameServer2::sendRoomRankToClient(int64_t sid, int32_t rank, int64_t prizeAmount, int32_t rewardPoints) {
    if (const auto client = clientTable->getClientOfId(sid)) {
        flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
        builder.Finish(CreateFBSRoomRank(builder, client->userId, sid, rank, prizeAmount, rewardPoints));
        sendToClientId(sid, makeMessage(MsgType::vadRoomRank, finishedBody(builder)));
    }
}

void BaseGameServer2::sendRoomSwitchMessages() {
    for (const auto& [sid, client] : clientTable->getClients()) {
        // Clearing the flag makes sure that a switch is logged once.
        if (client->roomSwitched) {
            client->roomSwitched = false;
            ServerLog::log(LOGLEVEL::INFO, "user switched to other room:" + std::to_string(sid));
        }
    }
}

// For the administrator

bool BaseGameServer2::sendChatToSID(const std::string& text, int64_t fromSid, int64_t toSid) {
    // Built before locking, so the game loop waits less.
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    ChatMessage::create(text, fromSid, toSid, -1)->serializeToFlatBuffer(builder);
    std::lock_guard lock(serverMutex);
    if (!clientTable->getClientOfId(toSid))
        return false;
    sendToClientId(toSid, makeMessage(MsgType::vadChatMessage, finishedBody(builder)));
    // True means that the client was known, not that the text has arrived.
    return true;
}

bool BaseGameServer2::kickUserWithSID(int64_t sid) {
    std::lock_guard lock(serverMutex);
    // A disabled kick looks like an unknown client, so both return false. Otherwise the reason is
    // only noted here, and the next frame disconnects the client.
    const auto client = config.admin_kick_enabled ? clientTable->getClientOfId(sid) : nullptr;
    if (client)
        client->kickReason = EKickReason::ADMINISTRATOR;
    return client != nullptr;
}

void BaseGameServer2::reloadConfig() {
    // Keeps a frame from seeing a half-changed configuration. If reload() throws, the guard still
    // unlocks.
    std::lock_guard lock(serverMutex);
    config.reload();
}

void BaseGameServer2::reloadBotDetails_http() {
    std::lock_guard lock(serverMutex);
    // Bot details are loaded with the configuration as it was before the reload below.
    BotDetails::getIns().reloadBotDetails_http(config);
    config.reload();
}
