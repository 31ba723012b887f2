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
    // The server couldn't be reached, or the connection was lost.
    FAILED = 4,
};

// A client's connection to a game server. It finds the server of its game, and passes each message to the handler of
// its type. It reports its end exactly once, as vadCouldNotConnect, as vadDisconnected, or as vadDisconnectedRetrying
// if the client should reconnect. To do that, create a new object from this one, since each serves only one connection.
//
// Must be owned by a shared pointer. Its threads keep it alive until they end.
class ServerConnection : public std::enable_shared_from_this<ServerConnection> {
public:
    // Main thread only, since it reads the game's addresses from the app's configuration. A custom host is tried first.
    ServerConnection(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode,
                     const std::string& customHost = "", int customPort = 0);
    // Prepares a reconnect after `earlier` has reported its end. Thread-safe.
    ServerConnection(const ServerConnection& earlier);
    ServerConnection& operator=(const ServerConnection&) = delete;
    ~ServerConnection();

    void configure(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode, const std::string& customHost,
                   int customPort);

    // Handlers are called on network threads, one at a time. unregisterAllOnServerResponse waits for the handler that
    // is running, so don't call it while you hold a mutex that a handler locks. A handler itself may call it.
    void registerForOnServerResponse(MsgType type, ServerResponseHandler* handler);
    void unregisterAllOnServerResponse();

    // Returns once the connection is made, so that state() is CONNECTED, or has failed. If `reconnecting` is true, it
    // retries the last address until getReConnectTimeout() seconds after the loss. A new connection alone doesn't
    // extend that time. It only starts again after the server has sent a message.
    void connectAndShakeHands(bool reconnecting);
    // Sends a message, which consists of its header and its body. If that fails, it returns false and ends the
    // connection.
    bool sendBufferMuliple(std::initializer_list<Bytes> parts);
    // Call it when the player leaves. Returns immediately. Notifies the server, and closes the connection a little
    // later.
    void closeConnectionUserTriggerred();

    EServerConnectionState state() const { return connectionState; }
    int getReConnectTimeout() const { return getReConnectTimeout(settings.gameId); }
    // Returns the number of seconds for which the app tries to reconnect to a table of this game.
    static int getReConnectTimeout(EGameId game);

    // All in seconds. Tests shorten them before they connect.
    struct Waits {
        double connect = 7;
        double handshakeRead = 15;
        // Between two attempts to reconnect, and after a failed handshake.
        double retry = 1;
        double ping = 1;
        // If the server doesn't send anything for longer than this, the connection counts as lost.
        double silence = 15;
        // Time for the server to read that the player has left.
        double leave = 5;
    };
    Waits waits;

private:
    struct Address {
        std::string host;
        int port = 0;
        bool operator==(const Address&) const = default;
    };

    // A copy of what the threads need from the app's configuration, which belongs to the main thread.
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
    // Retries until it connects, the player leaves or the server gives up the seat.
    bool attemptToComeBack();
    bool attemptConnection(const Address& address);
    EServerConnectionState shakeHandsWithServer(EncryptedSocket& connected);
    EServerConnectionState agreeOnKey(EncryptedSocket& connected);
    void startThreads();
    void readMsgLoop_client();
    void readMessages(EncryptedSocket& connected);
    bool isValidFromServer(MsgType type, Bytes body) const;
    // Returns whether the server is outside this app. If no online server can be reached, the app may use its own
    // server instead. This then returns false.
    bool isOnline() const;
    void sendPingLoop();
    bool sendPing(EncryptedSocket& connected);
    void actionOnSocketDisconnect();
    void actionOnSocketDisconnectAsync();
    void actionOnCouldNotConnect();
    void closeSocket();
    void triggerCallbacksForServerResponse(MsgType type, Bytes body);
    std::shared_ptr<EncryptedSocket> currentSocket() const;
    // Waits for this time. If `whileConnected` is true, returns early if the connection ends. Otherwise returns early
    // if the player leaves.
    void pause(double seconds, bool whileConnected);

    Settings settings;
    // Address of the last successful attempt.
    Address lastAddress;

    // Guards `socket`, and `lastAddress` and `lastAttemptTime`, which only the connecting thread changes.
    mutable std::mutex socketMutex;
    std::shared_ptr<EncryptedSocket> socket;
    std::condition_variable closed;

    // Always lock these five mutexes in this order. The ping thread and the read thread each hold their own mutex until
    // they end, so that others can wait for them.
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
    // Number of messages received, including those of the earlier connections to this table.
    std::atomic<int64_t> receivedCount{0};
    // These two are from Clock::awakeMicros, in milliseconds.
    std::atomic<int64_t> lastReceivedTime{0};
    int64_t lastAttemptTime = 0;
    // When the server gives up the player's seat, or 0 while messages arrive. From Clock::bootMicros in milliseconds,
    // since the time also runs while this device sleeps.
    std::atomic<int64_t> seatKeptUntil{0};
};
