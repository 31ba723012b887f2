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
    // Until connectAndShakeHands has ended.
    NOT_CONNECTED = 0,
    // The server speaks another version of the protocol.
    REFUSED = 2,
    CONNECTED = 3,
    // The server couldn't be reached, the connection was lost, or the player has left.
    FAILED = 4,
};

// A client's connection to a game server. It finds the server of its game, and passes each message to the handler of
// its type. It reports its end exactly once, as vadCouldNotConnect, as vadDisconnected, or as vadDisconnectedRetrying
// if the client should reconnect. To do that, create a new object from this one, since each serves only one connection.
//
// connectAndShakeHands starts the read thread once it has connected. From then on, whoever wants to end the connection
// only closes the socket. The read thread notices that, and it alone reports the loss.
//
// Must be owned by a shared pointer. Its threads keep it alive until they end.
class ServerConnection : public std::enable_shared_from_this<ServerConnection> {
public:
    // Main thread only, since it reads the game's addresses from the app's configuration. A custom host is tried first.
    ServerConnection(EGameId gameId, EGameVariation gameVariation, EConnectionMode mode,
                     const std::string& customHost = "", int customPort = 0);
    // Prepares a reconnect after `lost` has ended, or if it's still open but silent. Thread-safe.
    ServerConnection(const ServerConnection& lost);

    // Handlers are called on network threads, one at a time. unregisterAllOnServerResponse waits for the handler that
    // is running, so don't call it from a handler, or while you hold a mutex that a handler locks.
    void registerForOnServerResponse(MsgType type, ServerResponseHandler* handler);
    void unregisterAllOnServerResponse();

    // Returns once the connection is made, so that state() is CONNECTED, or has failed. If `reconnecting` is true, it
    // retries the last address until getReConnectTimeout() seconds after the loss, or after the server must have
    // noticed it. A new connection alone doesn't extend that time. It only starts again after the server has sent a
    // message.
    void connectAndShakeHands(bool reconnecting);
    // Sends a message, which consists of its header and its body. Returns false if there is no connection. If sending
    // fails, it also ends the connection.
    bool sendBufferMuliple(std::initializer_list<Bytes> parts);
    // Call it when the player leaves. Returns immediately. Notifies the server, and closes the connection a little
    // later.
    void closeConnectionUserTriggerred();

    EServerConnectionState state() const;
    // Returns whether a server that pings regularly has sent nothing for `missingPings` seconds.
    bool isSilent() const;
    // Returns whether the server is outside this app. If no online server can be reached, the app may use its own
    // server instead. This then returns false. Call it only on a connection that has been made.
    bool isOnline() const;
    // Returns whether the server runs on this device. On a PC, that of an online table does, too.
    bool isToThisDevice() const;
    int getReConnectTimeout() const { return getReConnectTimeout(settings.gameId); }
    // Returns the number of seconds for which the app tries to reconnect to a table of this game.
    static int getReConnectTimeout(EGameId game);

    // How long the connection waits in each case, in seconds. Tests shorten these times before they connect.
    struct Waits {
        // An attempt to connect lasts twice this time. So does each wait for an answer during the handshake.
        double connect = 7;
        // The same for an attempt to reconnect. Longer ones would notice later that the network is back, since the
        // system repeats an unanswered request more and more rarely. Shorter ones would fail on slow networks.
        double reconnect = 3;
        // From one attempt to reconnect to the next, at least, and after a failed handshake.
        double retry = 1;
        double ping = 1;
        // If an online server doesn't send anything for this long, the connection counts as lost.
        double silence = 15;
        // If a server that sends at least two pings in this time is silent for so long, a second connection is tried
        // while this one still waits. If that succeeds first, it replaces this one. The time is much shorter than a
        // turn, so that a player whose network changes during their turn can still act.
        double missingPings = 5;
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

    // Returns CONNECTED, REFUSED or FAILED, but doesn't change the state yet.
    EServerConnectionState connect(bool reconnecting);
    bool attemptConnectionToAll(bool reconnecting);
    // Makes a second connection, and ends this one if it's still silent then.
    void replaceBy(ServerConnection& second);
    // Returns whether the server keeps a seat to which the player can return.
    bool hasSeat() const { return hasReceived || seatKeptUntil > 0; }
    // Retries until it connects, the player leaves or the server gives up the seat.
    bool attemptToComeBack();
    bool attemptConnection(const Address& address);
    EServerConnectionState shakeHandsWithServer(EncryptedSocket& connected);
    EServerConnectionState agreeOnKey(EncryptedSocket& connected);
    // Returns false if the system can't create the read thread.
    bool startThreads();
    void readMsgLoop_client();
    void readMessages();
    bool isValidFromServer(MsgType type, Bytes body) const;
    void sendPingLoop();
    void sayGoodbye();
    // Ends the connection, or the attempt to connect.
    void closeSocket();
    void triggerCallbacksForServerResponse(MsgType type, Bytes body);
    // Waits for this time, or until the state is no longer `expected`. Returns whether it still is.
    bool waitWhile(EServerConnectionState expected, double seconds);

    Settings settings;
    // When the server gives up the player's seat, or 0 if this isn't a reconnect. From Clock::bootMicros, in
    // milliseconds, since the time also runs while this device sleeps.
    int64_t seatKeptUntil = 0;

    // Guards the fields up to `stateChanged`. Only the connecting thread changes socket, lastAddress and
    // lastAttemptTime, and only until the state is CONNECTED. So that thread, and all who have seen that state, may
    // read them without the mutex.
    mutable std::mutex stateMutex;
    EServerConnectionState currentState = EServerConnectionState::NOT_CONNECTED;
    // The second connection that has replaced this one, after its handshake. The next object takes it over.
    std::shared_ptr<EncryptedSocket> replacement;
    // Keeps the connection open that was replaced because it was silent, until the server has recognised the player.
    // Otherwise, the server would count them as away for a moment: they would miss the next round, or lose their seat
    // in a tournament that is about to begin.
    std::shared_ptr<const void> silentConnection;
    std::shared_ptr<EncryptedSocket> socket;
    // Address of the last successful attempt.
    Address lastAddress;
    // When the last attempt to connect began, from Clock::awakeMicros, in milliseconds.
    int64_t lastAttemptTime = 0;
    std::condition_variable stateChanged;

    std::atomic<bool> closedByUser{false};
    // True once the server has sent a message other than a ping.
    std::atomic<bool> hasReceived{false};
    std::atomic<bool> isPingedRegularly{false};

    // Locked while a message is sent.
    std::mutex sendMutex;

    // Guards `handlers`, and is locked while one of them runs, so that unregisterAllOnServerResponse waits for it.
    std::mutex handlerMutex;
    std::map<MsgType, ServerResponseHandler*> handlers;
};
