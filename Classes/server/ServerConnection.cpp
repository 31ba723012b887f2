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
    if (mode == EConnectionMode::OFFLINE)
        settings.remote[0] = settings.local;
}

ServerConnection::ServerConnection(const ServerConnection& lost)
    : std::enable_shared_from_this<ServerConnection>(lost), waits(lost.waits), settings(lost.settings),
      seatKeptUntil(lost.seatKeptUntil) {
    std::lock_guard lock(lost.stateMutex);
    socket = lost.replacement;
    silentConnection = lost.silentConnection;
    isPingedRegularly = lost.isPingedRegularly.load();
    if (lost.hasReceived || seatKeptUntil == 0) {
        seatKeptUntil = bootMillis() + getReConnectTimeout() * 1000;
        // The server notices the silence only after the longer time.
        if (silentConnection)
            seatKeptUntil += static_cast<int64_t>((waits.silence - waits.missingPings) * 1000);
    }
    lastAddress = lost.lastAddress;
    lastAttemptTime = lost.lastAttemptTime;
}

int ServerConnection::getReConnectTimeout(EGameId game) {
    return game == EGameId::SITNGO || game == EGameId::CHAADAR ? 100 : 40;
}

bool ServerConnection::isOnline() const {
    return settings.mode == EConnectionMode::ONLINE ||
           (settings.mode == EConnectionMode::ONLINE_OR_LOCAL && lastAddress != settings.local);
}

bool ServerConnection::isToThisDevice() const {
    std::lock_guard lock(stateMutex);
    return lastAddress.host == "127.0.0.1";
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
    if (found != handlers.end() && found->second)
        found->second->OnServerResponse(type, body);
}

// Connecting

void ServerConnection::connectAndShakeHands(bool reconnecting) {
    engine::log("ServerConnection.cpp:: conecting");
    const EServerConnectionState result = connect(reconnecting);
    {
        std::lock_guard lock(stateMutex);
        // If the player has left in the meantime, the state is already FAILED.
        if (currentState == EServerConnectionState::NOT_CONNECTED)
            currentState = result;
    }
    if (state() != EServerConnectionState::CONNECTED || !startThreads()) {
        closeSocket();
        engine::log("could not connect to the server");
        triggerCallbacksForServerResponse(MsgType::vadCouldNotConnect, {});
    }
}

EServerConnectionState ServerConnection::connect(bool reconnecting) {
    if (socket) {
        // The connection before was replaced by this one, which is already made.
        return EServerConnectionState::CONNECTED;
    }
    bool connected = attemptConnectionToAll(reconnecting);
    if (!connected) {
        engine::log("Not able to connect to any of server1, server2, server3");
        connected = settings.mode == EConnectionMode::ONLINE_OR_LOCAL && attemptConnection(settings.local);
    }
    if (!connected)
        return EServerConnectionState::FAILED;
    EServerConnectionState result = shakeHandsWithServer(*socket);
    while (reconnecting && result == EServerConnectionState::FAILED && attemptToComeBack())
        result = shakeHandsWithServer(*socket);
    for (int i = 0; !reconnecting && i < handshakeRetries && result == EServerConnectionState::FAILED; ++i)
        if (attemptConnection(lastAddress))
            result = shakeHandsWithServer(*socket);
    return result;
}

bool ServerConnection::attemptConnectionToAll(bool reconnecting) {
    if (reconnecting)
        return attemptToComeBack();
    if (settings.mode == EConnectionMode::OFFLINE)
        return attemptConnection(settings.remote[0]);
    const Address* const inOrder[] = {&settings.custom, &settings.remote[0], &settings.remote[1], &settings.remote[2]};
    return std::any_of(std::begin(inOrder), std::end(inOrder), [this](const Address* address) {
        return !address->host.empty() && attemptConnection(*address);
    });
}

bool ServerConnection::attemptToComeBack() {
    while (state() == EServerConnectionState::NOT_CONNECTED) {
        // Also wait if the last attempt succeeded, since the server may accept connections only to drop them again.
        if (static_cast<double>(awakeMillis() - lastAttemptTime) < waits.retry * 1000)
            waitWhile(EServerConnectionState::NOT_CONNECTED, waits.retry);
        if (bootMillis() >= seatKeptUntil)
            return false;
        engine::log("ServerConnection:: Trying to reconnect..");
        if (attemptConnection(lastAddress))
            return true;
    }
    return false;
}

bool ServerConnection::attemptConnection(const Address& address) {
    const auto fresh = std::make_shared<EncryptedSocket>();
    fresh->connectSeconds = seatKeptUntil > 0 ? waits.reconnect : waits.connect;
    fresh->Create();
    {
        std::lock_guard lock(stateMutex);
        if (currentState != EServerConnectionState::NOT_CONNECTED)
            return false;
        socket = fresh;
        lastAttemptTime = awakeMillis();
    }
    const bool connected = fresh->Connect(address.host, address.port);
    std::lock_guard lock(stateMutex);
    if (connected)
        lastAddress = address;
    return connected;
}

EServerConnectionState ServerConnection::shakeHandsWithServer(EncryptedSocket& connected) {
    const std::string ownVersion = handshake::versionLine(settings.protocolMajor, settings.protocolMinor);
    const bool isPlain = settings.protocolMinor == 1;
    connected.readSeconds = 2 * connected.connectSeconds;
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
        waitWhile(EServerConnectionState::NOT_CONNECTED, waits.retry);
    }
    connected.readSeconds = 0;
    return result;
}

EServerConnectionState ServerConnection::agreeOnKey(EncryptedSocket& connected) {
    EncryptionContext& context = connected.encryptionContext;
    context.init();
    const auto hello = HandShakeMsg::create(context.getA());
    hello->setAppVersion(settings.appVersion);
    if (!handshake::sendMessage(connected, *hello, "send error while handshake1", "send error while handshake2"))
        return EServerConnectionState::FAILED;
    const auto answer = handshake::readMessage(connected, FlatBufferMessageValidator());
    if (!answer)
        return EServerConnectionState::FAILED;
    if (answer->encryptionEnabled) {
        context.setB(answer->publicValue);
        context.calculateSecret();
    }
    if (!handshake::sendMessage(connected, *HandShakeMsg::create(context.getA()),
                                "send error while sending handshakemsg3", "send error while sending handshakemsg4"))
        return EServerConnectionState::FAILED;
    connected.encryptionEnabled = answer->encryptionEnabled;
    const int length = static_cast<int>(handshake::challenge.size());
    if (connected.sendExact(handshake::challenge.data(), length) < length) {
        engine::log("send error while sending challenge string");
        return EServerConnectionState::FAILED;
    }
    return EServerConnectionState::CONNECTED;
}

bool ServerConnection::startThreads() {
    const auto self = shared_from_this();
    if (settings.pingEnabled && isOnline()) {
        socket->readSeconds = waits.silence;
        const bool started = GameThreads::start(this, [self] { self->sendPingLoop(); });
        engine::log(started ? "Client: ping thread created" : "Client: couldn't create the ping thread");
    }
    engine::log("***Connection to server complete!***");
    return GameThreads::start(this, [self] { self->readMsgLoop_client(); });
}

// Receiving

void ServerConnection::readMsgLoop_client() {
    try {
        readMessages();
    } catch (const SocketException&) {
        // The connection has ended, or the server hasn't sent anything for too long.
    }
    engine::log("ServerConnection::readMsgLoop_client():: Exiting readTHread");
    closeSocket();
    // Wait until no thread uses the socket any more. Only then does it know how the connection ended.
    {
        std::lock_guard sent(sendMutex);
    }
    // A server that refuses a player closes the connection before its first message. If it ends later, the network may
    // have closed it, and the server may have kept the seat.
    const bool serverClosed = socket->peerClosed() && !hasReceived;
    const bool willRetry = !closedByUser && !serverClosed && hasSeat();
    if (willRetry) {
        engine::log("ServerConnection::actionOnSocketDisconnect(): will retry");
    } else {
        engine::log("ServerConnection::actionOnSocketDisconnect(): not trying connection again: %s, %s",
                    toText(closedByUser), toText(serverClosed));
    }
    triggerCallbacksForServerResponse(willRetry ? MsgType::vadDisconnectedRetrying : MsgType::vadDisconnected, {});
}

void ServerConnection::readMessages() {
    std::vector<uint8_t> buffer(maxBodyLength);
    const int64_t startTime = awakeMillis();
    int pings = 0;
    while (socket->isConnected) {
        vadClientToServerMsg header;
        socket->readExact(&header, sizeof(header));
        if (header.length > maxBodyLength)
            return;
        socket->readExact(buffer.data(), header.length);
        const Bytes body(buffer.data(), header.length);
        if (header.type == MsgType::vadPing) {
            // Count all pings, since some may have been held back and arrive together.
            if (static_cast<double>(awakeMillis() - startTime) < pings * waits.missingPings * 1000 / 2)
                isPingedRegularly = true;
            ++pings;
            triggerCallbacksForServerResponse(header.type, {});
            continue;
        }
        if (!findMessageForm(header.type, MessageForm::SERVER)) {
            engine::log("***unknown message received from server*** type=%d", static_cast<int>(header.type));
        } else if (isValidFromServer(header.type, body)) {
            if (!hasReceived.exchange(true)) {
                std::lock_guard lock(stateMutex);
                silentConnection = nullptr;
            }
            triggerCallbacksForServerResponse(header.type, body);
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
    const vadClientToServerMsg ping{MsgType::vadPing, 0};
    std::shared_ptr<ServerConnection> second;
    while (state() == EServerConnectionState::CONNECTED && sendBufferMuliple({asBytes(ping)})) {
        if (const bool silent = isSilent(); silent && !second && hasSeat()) {
            second = std::make_shared<ServerConnection>(*this);
            GameThreads::start(this, [self = shared_from_this(), second] { self->replaceBy(*second); });
        } else if (!silent && second) {
            std::exchange(second, nullptr)->closeSocket();
        }
        sleepByClock(static_cast<int64_t>(waits.ping * 1e6), [this](std::chrono::duration<double> nap) {
            return waitWhile(EServerConnectionState::CONNECTED, nap.count());
        });
    }
    if (second)
        second->closeSocket();
}

bool ServerConnection::sendBufferMuliple(std::initializer_list<Bytes> parts) {
    std::lock_guard lock(sendMutex);
    if (state() != EServerConnectionState::CONNECTED) {
        engine::log("ServerConnection::sendBufferMuliple:: socket not connected");
        return false;
    }
    for (const Bytes part : parts) {
        const int length = static_cast<int>(part.size());
        const int count = socket->sendExact(part.data(), length);
        if (count < length) {
            engine::log("ServerConnection::sendBufferMuliple:: send error : sent = %d", count);
            closeSocket();
            return false;
        }
    }
    return true;
}

// Replacing a silent connection

bool ServerConnection::isSilent() const {
    return isPingedRegularly && state() == EServerConnectionState::CONNECTED &&
           static_cast<double>(engine::clock().awakeMicros() - socket->lastDataMicros) > waits.missingPings * 1e6;
}

void ServerConnection::replaceBy(ServerConnection& second) {
    bool isReplaced = false;
    if (second.connect(true) == EServerConnectionState::CONNECTED && isSilent() && !closedByUser) {
        const std::scoped_lock lock(stateMutex, second.stateMutex);
        isReplaced = currentState == EServerConnectionState::CONNECTED &&
                     second.currentState == EServerConnectionState::NOT_CONNECTED;
        if (isReplaced) {
            replacement = std::exchange(second.socket, nullptr);
            if (hasReceived)
                silentConnection = socket->keepOpen();
        }
    }
    (isReplaced ? *this : second).closeSocket();
}

// Ending the connection

void ServerConnection::closeConnectionUserTriggerred() {
    closedByUser = true;
    if (state() != EServerConnectionState::CONNECTED ||
        !GameThreads::start(this, [self = shared_from_this()] { self->sayGoodbye(); }))
        closeSocket();
}

void ServerConnection::sayGoodbye() {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    ConnectionCloseMessage(EConnectionCloseReason::USER_LEFT).serializeToFlatBuffer(builder);
    if (sendBufferMuliple({makeMessage(MsgType::vadConnectionClose, finishedBody(builder))}))
        waitWhile(EServerConnectionState::CONNECTED, waits.leave);
    closeSocket();
}

void ServerConnection::closeSocket() {
    std::lock_guard lock(stateMutex);
    if (currentState != EServerConnectionState::REFUSED)
        currentState = EServerConnectionState::FAILED;
    if (socket)
        socket->markToClose(false);
    stateChanged.notify_all();
}

EServerConnectionState ServerConnection::state() const {
    std::lock_guard lock(stateMutex);
    return currentState;
}

bool ServerConnection::waitWhile(EServerConnectionState expected, double seconds) {
    std::unique_lock lock(stateMutex);
    return !stateChanged.wait_for(lock, std::chrono::duration<double>(seconds),
                                  [&] { return currentState != expected; });
}
