#pragma once

#include "Classes/server/MessageBody.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <mutex>
#include <string>

class EncryptedSocket;
class ServerResponseHandler;

enum class EServerConnectionState : int32_t {
    NOT_CONNECTED = 0,
    // The server speaks another version of the protocol.
    REFUSED = 2,
    CONNECTED = 3,
    // Not reached, or lost.
    FAILED = 4,
};

// A client's way to a game server: finds the server of its game, hands every message to the handler of its type, and
// tells the loss of the connection exactly once: vadCouldNotConnect, vadDisconnected, or vadDisconnectedRetrying when
// it is worth coming back. One object serves one connection; for the next one make another from it.
// Always owned by a shared pointer; its threads hold it until they end.
class ServerConnection : public std::enable_shared_from_this<ServerConnection> {
public:
    // Reads the addresses of the game from the app's configuration: main thread only. A custom host is tried first.
    ServerConnection(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode,
                     const std::string& customHost = "", int customPort = 0);
    // To come back: takes over game, mode and addresses, the last one included, on any thread.
    ServerConnection(const ServerConnection& earlier);
    ServerConnection& operator=(const ServerConnection&) = delete;
    ~ServerConnection();

    void configure(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode, const std::string& customHost,
                   int customPort);

    // Handlers are called one at a time, under a lock: after unregisterAllOnServerResponse returned, none is running.
    // So never unregister while you hold a lock that a handler takes. A handler may unregister itself.
    void registerForOnServerResponse(MsgType type, ServerResponseHandler* handler);
    void unregisterAllOnServerResponse();

    // Blocks until connected (state() is CONNECTED) or given up. With the flag it goes on trying the last address for
    // getReConnectTimeout() seconds after the loss, however many connections were made and broke again since.
    void connectAndShakeHands(bool reconnecting);
    // One message, made of these parts: its header, then its body. False starts the end of the connection.
    bool sendBufferMuliple(std::initializer_list<Bytes> parts);
    // The player leaves: tells the server, and ends the connection a little later. Returns at once.
    void closeConnectionUserTriggerred();

    EServerConnectionState state() const { return connectionState; }
    int getReConnectTimeout() const { return getReConnectTimeout(settings.gameId); }
    // Seconds for which a player of this game tries to come back.
    static int getReConnectTimeout(EGameId game);

    // Seconds. Tests shorten them before they connect.
    struct Waits {
        double connect = 7;
        double handshakeRead = 15;
        // Between two attempts to come back, and after a failed handshake.
        double retry = 1;
        double ping = 1;
        // A server that is pinged and silent for longer is lost.
        double silence = 15;
        // For the server to read that the player leaves.
        double leave = 5;
    };
    Waits waits;

private:
    struct Address {
        std::string host;
        int port = 0;
        bool operator==(const Address&) const = default;
    };

    // What the app's configuration says about a game's table: it may be read on the main thread only.
    struct Settings {
        EGameId gameId = EGameId::INVALID;
        EGameVariation gameVariation = EGameVariation::NONE;
        EConnectionMode mode{};
        Address custom;
        Address local;
        std::array<Address, 3> remote;
        bool pingEnabled = false;
        int32_t protocolMajor = 1;
        int32_t protocolMinor = 2;
        int32_t appVersion = 0;
    };

    bool attemptConnectionToAll(bool reconnecting);
    // Until the seat is gone.
    bool attemptToComeBack();
    bool attemptConnection(const Address& address);
    EServerConnectionState shakeHandsWithServer(EncryptedSocket& connected);
    EServerConnectionState agreeOnKey(EncryptedSocket& connected);
    void startThreads();
    void readMsgLoop_client();
    void readMessages(EncryptedSocket& connected);
    bool isValidFromServer(MsgType type, Bytes body) const;
    // Not at the app's own server, which ends with it, nor where that one stands in.
    bool isOnline() const;
    void sendPingLoop();
    bool sendPing(EncryptedSocket& connected);
    void actionOnSocketDisconnect();
    void actionOnSocketDisconnectAsync();
    void actionOnCouldNotConnect();
    void closeSocket();
    void triggerCallbacksForServerResponse(MsgType type, const uint8_t* body);
    std::shared_ptr<EncryptedSocket> currentSocket() const;
    // Ends early when the player leaves, or with the flag when the stream ends.
    void pause(double seconds, bool whileConnected);

    Settings settings;
    // Of the last successful attempt.
    Address lastAddress;

    mutable std::mutex socketMutex;
    std::shared_ptr<EncryptedSocket> socket;
    std::condition_variable closed;

    // Taken in this order; handlerMutex is taken alone. Each thread holds its own for its whole life.
    std::mutex disconnectMutex;
    std::mutex pingThreadMutex;
    std::mutex readThreadMutex;
    std::mutex sendMutex;
    std::recursive_mutex handlerMutex;
    std::map<MsgType, ServerResponseHandler*> handlers;

    std::atomic<EServerConnectionState> connectionState{EServerConnectionState::NOT_CONNECTED};
    std::atomic<bool> handshakeDone{false};
    std::atomic<bool> closedByUser{false};
    std::atomic<bool> disconnectStarted{false};
    bool disconnectHandled = false;
    // With what the earlier connections received, since the player sat down.
    std::atomic<int64_t> receivedCount{0};
    // Clock::awakeMicros in milliseconds.
    std::atomic<int64_t> lastReceivedTime{0};
    int64_t lastAttemptTime = 0;
    // How long the server keeps the seat of a lost connection, also while this device sleeps: Clock::bootMicros in
    // milliseconds. 0 while the server is heard.
    std::atomic<int64_t> seatKeptUntil{0};
};
