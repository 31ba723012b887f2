#include "Classes/server/ServerConnection.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/TableTime.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/server/ConnectionCloseMessage.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/HandShakeMsg.h"
#include "Classes/server/Handshake.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/server/SocketException.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "app_core/settings/AppConfig.h"
#include "engine/core/Core.h"

#include <algorithm>
#include <chrono>
#include <iterator>

namespace {

// How often a failed handshake is repeated.
constexpr int handshakeRetries = 3;

int64_t awakeMillis() {
    return engine::clock().awakeMicros() / 1000;
}

int64_t bootMillis() {
    return engine::clock().bootMicros() / 1000;
}

const char* toText(bool value) {
    return value ? "true" : "false";
}

} // namespace

ServerConnection::ServerConnection(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode,
                                   const std::string& customHost, int customPort) {
    configure(gameId, gameVariation, mode, customHost, customPort);
}

ServerConnection::ServerConnection(const ServerConnection& earlier)
    : std::enable_shared_from_this<ServerConnection>(earlier), waits(earlier.waits), settings(earlier.settings),
      receivedCount(earlier.receivedCount.load()), seatKeptUntil(earlier.seatKeptUntil.load()) {
    {
        std::lock_guard lock(earlier.socketMutex);
        lastAddress = earlier.lastAddress;
        lastAttemptTime = earlier.lastAttemptTime;
    }
    if (seatKeptUntil == 0) {
        seatKeptUntil = bootMillis() + getReConnectTimeout() * 1000;
    }
}

ServerConnection::~ServerConnection() {
    closeSocket();
}

void ServerConnection::configure(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode,
                                 const std::string& customHost, int customPort) {
    const AppConfig& app = AppConfig::Ins();
    settings.gameId = gameId;
    settings.gameVariation = gameVariation;
    settings.mode = mode;
    settings.custom = {customHost, customPort};
    settings.pingEnabled = app.ping_enabled;
    settings.protocolMajor = app.protocol_major_version;
    settings.protocolMinor = app.protocol_minor_version;
    settings.appVersion = app.appVersionCode;

    switch (gameId) {
    case EGameId::POKER:
        settings.local = {app.local_poker_server_ip, app.local_poker_server_port};
        settings.remote = {{{app.remote_poker_server_ip, app.remote_poker_server_port},
                            {app.remote_poker_server_ip2, app.remote_poker_server_port2},
                            {app.remote_poker_server_ip3, app.remote_poker_server_port3}}};
        break;
    case EGameId::SITNGO:
        settings.local = {app.local_sitngo_server_ip, app.local_sitngo_server_port};
        settings.remote = {{{app.remote_sitngo_server_ip, app.remote_sitngo_server_port},
                            {app.remote_sitngo_server_ip2, app.remote_sitngo_server_port2},
                            {app.remote_sitngo_server_ip3, app.remote_sitngo_server_port3}}};
        break;
    case EGameId::BLACKJACK:
        settings.local = {app.local_blackjack_server_ip, app.local_blackjack_server_port};
        settings.remote = {{{app.remote_blackjack_server_ip, app.remote_blackjack_server_port}, {}, {}}};
        break;
    case EGameId::TEENPATTI:
        if (EGameVariation_isValid(static_cast<int>(gameVariation))) {
            settings.local = {app.local_variations_server_ip, app.local_variations_server_port};
            settings.remote = {{{app.remote_variations_server_ip, app.remote_variations_server_port}, {}, {}}};
        } else {
            settings.local = {app.local_teenpatti_server_ip, app.local_teenpatti_server_port};
            settings.remote = {{{app.remote_teenpatti_server_ip, app.remote_teenpatti_server_port}, {}, {}}};
        }
        break;
    case EGameId::CHAADAR:
        settings.local = {app.local_chaadar_server_ip, app.local_chaadar_server_port};
        settings.remote = {{{app.remote_chaadar_server_ip, app.remote_chaadar_server_port}, {}, {}}};
        break;
    default:
        break;
    }
    if (mode == EConnectionMode::OFFLINE) {
        settings.remote[0] = settings.local;
    }
}

int ServerConnection::getReConnectTimeout(EGameId game) {
    return game == EGameId::SITNGO || game == EGameId::CHAADAR ? 100 : 40;
}

bool ServerConnection::isOnline() const {
    return settings.mode == EConnectionMode::ONLINE ||
           (settings.mode == EConnectionMode::ONLINE_OR_LOCAL && lastAddress != settings.local);
}

// Handlers

void ServerConnection::registerForOnServerResponse(MsgType type, ServerResponseHandler* handler) {
    std::lock_guard lock(handlerMutex);
    handlers[type] = handler;
}

void ServerConnection::unregisterAllOnServerResponse() {
    std::lock_guard lock(handlerMutex);
    handlers.clear();
}

void ServerConnection::triggerCallbacksForServerResponse(MsgType type, Bytes body) {
    std::lock_guard lock(handlerMutex);
    const auto found = handlers.find(type);
    if (found != handlers.end() && found->second) {
        found->second->OnServerResponse(type, body);
    }
}

// Connecting

void ServerConnection::connectAndShakeHands(bool reconnecting) {
    connectionState = EServerConnectionState::NOT_CONNECTED;
    // Wait until the threads of an earlier call have ended.
    for (std::mutex* mutex : {&disconnectMutex, &pingThreadMutex, &readThreadMutex, &sendMutex}) {
        std::lock_guard ended(*mutex);
    }
    {
        std::lock_guard handling(disconnectMutex);
        disconnectHandled = false;
    }
    disconnectStarted = false;
    engine::log("ServerConnection.cpp:: conecting");

    bool connected = attemptConnectionToAll(reconnecting);
    if (!connected) {
        engine::log("Not able to connect to any of server1, server2, server3");
        connected = settings.mode == EConnectionMode::ONLINE_OR_LOCAL && attemptConnection(settings.local);
    }
    EServerConnectionState result = EServerConnectionState::FAILED;
    if (connected) {
        result = shakeHandsWithServer(*currentSocket());
        while (reconnecting && result == EServerConnectionState::FAILED && attemptToComeBack()) {
            result = shakeHandsWithServer(*currentSocket());
        }
        for (int i = 0; !reconnecting && i < handshakeRetries && result == EServerConnectionState::FAILED; ++i) {
            if (attemptConnection(lastAddress)) {
                result = shakeHandsWithServer(*currentSocket());
            }
        }
    }
    if (result == EServerConnectionState::CONNECTED) {
        handshakeDone = true;
        // If the player leaves from now on, closeConnectionUserTriggerred notifies the server. If they have already
        // left, close the connection here.
        if (closedByUser) {
            result = EServerConnectionState::FAILED;
        }
    }
    connectionState = result;
    if (result == EServerConnectionState::CONNECTED) {
        startThreads();
    } else {
        closeSocket();
        actionOnCouldNotConnect();
    }
}

bool ServerConnection::attemptConnectionToAll(bool reconnecting) {
    if (reconnecting) {
        return attemptToComeBack();
    }
    if (settings.mode == EConnectionMode::OFFLINE) {
        return attemptConnection(settings.remote[0]);
    }
    const Address* const inOrder[] = {&settings.custom, &settings.remote[0], &settings.remote[1], &settings.remote[2]};
    return std::any_of(std::begin(inOrder), std::end(inOrder), [this](const Address* address) {
        return !address->host.empty() && attemptConnection(*address);
    });
}

bool ServerConnection::attemptToComeBack() {
    while (!closedByUser) {
        // Also wait if the last attempt succeeded, since the server may accept connections only to drop them again.
        if (static_cast<double>(awakeMillis() - lastAttemptTime) < waits.retry * 1000) {
            pause(waits.retry, false);
        }
        if (bootMillis() >= seatKeptUntil) {
            return false;
        }
        engine::log("ServerConnection:: Trying to reconnect..");
        if (attemptConnection(lastAddress)) {
            return true;
        }
    }
    return false;
}

bool ServerConnection::attemptConnection(const Address& address) {
    const auto fresh = std::make_shared<EncryptedSocket>();
    fresh->connectSeconds = waits.connect;
    fresh->Create();
    {
        std::lock_guard lock(socketMutex);
        if (closedByUser) {
            return false;
        }
        socket = fresh;
    }
    const bool connected = fresh->Connect(address.host, address.port);
    std::lock_guard lock(socketMutex);
    lastAttemptTime = awakeMillis();
    if (connected) {
        lastAddress = address;
    }
    return connected;
}

EServerConnectionState ServerConnection::shakeHandsWithServer(EncryptedSocket& connected) {
    const std::string ownVersion = handshake::versionLine(settings.protocolMajor, settings.protocolMinor);
    const bool isPlain = settings.protocolMinor == 1;
    connected.readSeconds = waits.handshakeRead;
    EServerConnectionState result = EServerConnectionState::FAILED;
    try {
        const std::string serverVersion = handshake::readText(connected, ownVersion.size());
        const int length = static_cast<int>(ownVersion.size());
        if (connected.sendExact(ownVersion.data(), length) != length) {
            // The connection has broken. The server hasn't refused the client, which may try again.
            engine::log("ServerConnection::shakeHandsWithServer() : error while handshake 2");
        } else if (!isPlain) {
            result = agreeOnKey(connected);
        } else if (serverVersion == ownVersion) {
            result = EServerConnectionState::CONNECTED;
        } else {
            engine::log("ServerConnection::shakeHandsWithServer() : error while handshake 2");
            result = EServerConnectionState::REFUSED;
        }
    } catch (const SocketException&) {
        engine::log("ServerConnection::shakeHandsWithServer() : error while handshake %d", isPlain ? 1 : 2);
        engine::log("ServerConnection:: Got Exception while socket initialization");
        pause(waits.retry, false);
    }
    connected.readSeconds = 0;
    return result;
}

EServerConnectionState ServerConnection::agreeOnKey(EncryptedSocket& connected) {
    EncryptionContext& context = connected.encryptionContext;
    context.init();
    const auto hello = HandShakeMsg::create(context.getA());
    hello->setAppVersion(settings.appVersion);
    if (!handshake::sendMessage(connected, *hello, "send error while handshake1", "send error while handshake2")) {
        return EServerConnectionState::FAILED;
    }
    const auto answer = handshake::readMessage(connected, FlatBufferMessageValidator());
    if (!answer) {
        return EServerConnectionState::FAILED;
    }
    if (answer->encryptionEnabled) {
        context.setB(answer->publicValue);
        context.calculateSecret();
    }
    if (!handshake::sendMessage(connected, *HandShakeMsg::create(context.getA()),
                                "send error while sending handshakemsg3", "send error while sending handshakemsg4")) {
        return EServerConnectionState::FAILED;
    }
    connected.encryptionEnabled = answer->encryptionEnabled;
    const int length = static_cast<int>(handshake::challenge.size());
    if (connected.sendExact(handshake::challenge.data(), length) < length) {
        engine::log("send error while sending challenge string");
        return EServerConnectionState::FAILED;
    }
    return EServerConnectionState::CONNECTED;
}

void ServerConnection::startThreads() {
    const auto self = shared_from_this();
    if (!GameThreads::start(this, [self] { self->readMsgLoop_client(); })) {
        actionOnSocketDisconnect();
        return;
    }
    if (settings.pingEnabled && isOnline()) {
        const bool started = GameThreads::start(this, [self] { self->sendPingLoop(); });
        engine::log(started ? "Client: ping thread created" : "Client: couldn't create the ping thread");
    }
    engine::log("***Connection to server complete!***");
}

// Receiving

void ServerConnection::readMsgLoop_client() {
    const auto connected = currentSocket();
    {
        std::lock_guard alive(readThreadMutex);
        try {
            readMessages(*connected);
        } catch (const SocketException&) {
            // The connection has ended. actionOnSocketDisconnect finds out why.
        }
        connected->markToClose(false);
    }
    engine::log("ServerConnection::readMsgLoop_client():: Exiting readTHread");
    actionOnSocketDisconnect();
}

void ServerConnection::readMessages(EncryptedSocket& connected) {
    std::vector<uint8_t> buffer(maxBodyLength);
    while (connected.isConnected) {
        vadClientToServerMsg header;
        connected.readExact(&header, sizeof(header));
        if (header.length > maxBodyLength) {
            return;
        }
        connected.readExact(buffer.data(), header.length);
        const Bytes body(buffer.data(), header.length);
        if (header.type == MsgType::vadPing) {
            lastReceivedTime = awakeMillis();
        } else if (!findMessageForm(header.type, MessageForm::SERVER)) {
            engine::log("***unknown message received from server*** type=%d", static_cast<int>(header.type));
        } else if (isValidFromServer(header.type, body)) {
            ++receivedCount;
            seatKeptUntil = 0;
            triggerCallbacksForServerResponse(header.type, body);
            lastReceivedTime = awakeMillis();
        } else {
            return;
        }
    }
}

bool ServerConnection::isValidFromServer(MsgType type, Bytes body) const {
    if (type == MsgType::vadGameState) {
        switch (settings.gameId) {
        case EGameId::BLACKJACK:
            return isValidBody<FBSBlackJackGameState>(body);
        case EGameId::TEENPATTI:
            return isValidBody<FBSTeenPattiGameState>(body);
        case EGameId::CHAADAR:
            return isValidBody<FBSChaadarGameState>(body);
        default:
            return isValidBody<FBSPokerGameState>(body);
        }
    }
    const MessageForm* form = findMessageForm(type, MessageForm::SERVER);
    return !form->isValidBody || form->isValidBody(body);
}

// Sending

void ServerConnection::sendPingLoop() {
    const auto connected = currentSocket();
    {
        std::lock_guard alive(pingThreadMutex);
        lastReceivedTime = awakeMillis();
        while (connected->isConnected && sendPing(*connected)) {
            sleepByClock(static_cast<int64_t>(waits.ping * 1e6), [&](std::chrono::duration<double> nap) {
                pause(nap.count(), true);
                return connected->isConnected.load();
            });
        }
    }
    actionOnSocketDisconnect();
}

bool ServerConnection::sendPing(EncryptedSocket& connected) {
    const vadClientToServerMsg ping{MsgType::vadPing, 0};
    std::lock_guard lock(sendMutex);
    if (connected.sendExact(&ping, sizeof(ping)) < 1) {
        engine::log("ServerConnection: sendPingLoop() error : disconnecting because of sendExact Error!");
        return false;
    }
    const auto silence = static_cast<double>(awakeMillis() - lastReceivedTime);
    if (silence > waits.silence * 1000) {
        engine::log("disconnecting due to timeout!");
        return false;
    }
    return true;
}

bool ServerConnection::sendBufferMuliple(std::initializer_list<Bytes> parts) {
    const auto connected = currentSocket();
    {
        std::lock_guard lock(sendMutex);
        if (!connected || !connected->isConnected || !handshakeDone) {
            engine::log("ServerConnection::sendBufferMuliple:: socket not connected");
        } else {
            const bool sent = std::all_of(parts.begin(), parts.end(), [&](Bytes part) {
                const int length = static_cast<int>(part.size());
                const int count = connected->sendExact(part.data(), length);
                if (count < length) {
                    engine::log("ServerConnection::sendBufferMuliple:: send error : sent = %d", count);
                }
                return count == length;
            });
            if (sent) {
                return true;
            }
        }
    }
    actionOnSocketDisconnectAsync();
    return false;
}

// The end

void ServerConnection::closeConnectionUserTriggerred() {
    // Set this first, so that the app never reconnects after the player has left.
    closedByUser = true;
    if (!currentSocket()) {
        return;
    }
    if (!handshakeDone) {
        closeSocket();
        return;
    }
    const auto self = shared_from_this();
    const bool started = GameThreads::start(this, [self] {
        flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
        ConnectionCloseMessage(EConnectionCloseReason::USER_LEFT).serializeToFlatBuffer(builder);
        const std::vector<uint8_t> message = makeMessage(MsgType::vadConnectionClose, finishedBody(builder));
        if (self->sendBufferMuliple({message})) {
            self->pause(self->waits.leave, true);
        }
        self->closeSocket();
    });
    if (!started) {
        closeSocket();
    }
}

void ServerConnection::actionOnSocketDisconnectAsync() {
    if (disconnectStarted.exchange(true)) {
        return;
    }
    connectionState = EServerConnectionState::FAILED;
    closeSocket();
    const auto self = shared_from_this();
    if (!GameThreads::start(this, [self] { self->actionOnSocketDisconnect(); })) {
        engine::log("ServerConnection::actionOnSocketDisconnectAsync(): couldn't create disconnect thread");
    }
}

void ServerConnection::actionOnSocketDisconnect() {
    disconnectStarted = true;
    connectionState = EServerConnectionState::FAILED;
    closeSocket();

    std::lock_guard handling(disconnectMutex);
    if (disconnectHandled) {
        return;
    }
    disconnectHandled = true;
    // Wait until no thread uses the socket any more. Only then does it know how the connection ended.
    std::lock_guard pingEnded(pingThreadMutex);
    std::lock_guard readEnded(readThreadMutex);
    { std::lock_guard sent(sendMutex); }
    const bool serverClosed = currentSocket()->peerClosed();
    const bool willRetry = !closedByUser && !serverClosed && receivedCount > 0;
    if (willRetry) {
        engine::log("ServerConnection::actionOnSocketDisconnect(): will retry");
    } else {
        engine::log("ServerConnection::actionOnSocketDisconnect(): not trying connection again: %s, %s",
                    toText(closedByUser), toText(serverClosed));
    }
    triggerCallbacksForServerResponse(willRetry ? MsgType::vadDisconnectedRetrying : MsgType::vadDisconnected, {});
}

void ServerConnection::actionOnCouldNotConnect() {
    engine::log("could not connect to the server");
    {
        // The failure is reported below. Don't report it a second time as a lost connection.
        std::lock_guard handling(disconnectMutex);
        disconnectHandled = true;
    }
    triggerCallbacksForServerResponse(MsgType::vadCouldNotConnect, {});
}

void ServerConnection::closeSocket() {
    if (const auto current = currentSocket()) {
        current->markToClose(false);
        current->Close();
    }
    std::lock_guard lock(socketMutex);
    closed.notify_all();
}

std::shared_ptr<EncryptedSocket> ServerConnection::currentSocket() const {
    std::lock_guard lock(socketMutex);
    return socket;
}

void ServerConnection::pause(double seconds, bool whileConnected) {
    std::unique_lock lock(socketMutex);
    closed.wait_for(lock, std::chrono::duration<double>(seconds),
                    [&] { return whileConnected ? !socket->isConnected : closedByUser.load(); });
}
