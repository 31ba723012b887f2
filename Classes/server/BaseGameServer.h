#pragma once

#include "Classes/server/GameThreads.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>
#include <set>
#include <string>

class EncryptedSocket;
class FlatBufferMessageValidator;
class IGameServerEventListener;
class ServerConfig;

// The TCP side of a game server: listens, shakes hands with each client on a thread of its own, and runs the game loop.
// It can be stopped and started again as often as wanted, from any thread that does not hold the server's lock.
// The game loop calls what derived classes override: so the destructor of each class that is made as an object calls
// stopForGood() first.
class BaseGameServer {
public:
    // The configuration must outlive the server.
    explicit BaseGameServer(ServerConfig& serverConfig);
    BaseGameServer(const BaseGameServer&) = delete;
    BaseGameServer& operator=(const BaseGameServer&) = delete;
    virtual ~BaseGameServer();

    // Returns the port, or 0 when it is taken. A running server goes on.
    virtual int startServer();
    // Returns when the server's threads have ended, the calling one excepted. Clients and rooms stay for the next
    // start.
    virtual void stopServer();
    // The game loop: returns when the server was stopped.
    virtual void readThreadLoop() = 0;
    virtual void onHandShakeComplete(const std::shared_ptr<EncryptedSocket>& socket) = 0;
    // Called at every start.
    virtual std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() = 0;
    virtual bool sendChatToSID(const std::string& text, int64_t fromSid, int64_t toSid) = 0;
    // Whether there was a client to mark.
    virtual bool kickUserWithSID(int64_t sid) = 0;
    virtual void reloadBotDetails_http() = 0;
    virtual std::string getServerStatus() = 0;

    // Throws std::out_of_range and changes nothing when a required key is missing.
    virtual void reloadConfig() = 0;
    void setEventListner(IGameServerEventListener* listener) { eventListener = listener; }
    // From now on starts the server again within a second whenever it is not running.
    void startMonitorThread();

    bool isRunning() const { return running; }
    int getPort() const { return port; }
    const ServerConfig& getConfig() const { return config; }

    // Seconds for each read of a handshake. Tests shorten it before the start.
    double handshakeReadSeconds = 15;

protected:
    // Stops the server and the monitor thread.
    void stopForGood();
    // For the game loop of a server that nobody plays on: returns when the loop is woken, after a moment at the latest.
    void rest();
    void wakeLoop();

    // Owners of threads besides the server itself, whose are those that end with every stop.
    struct ThreadGroup {};
    ThreadGroup clientThreads;
    ThreadGroup monitorThreads;

    ServerConfig& config;
    std::atomic<int32_t> port{0};
    std::atomic<bool> running{false};
    std::unique_ptr<FlatBufferMessageValidator> validator;

private:
    void acceptThread();
    void handShakeThread(const std::shared_ptr<EncryptedSocket>& socket);
    void monitorThread();
    std::shared_ptr<EncryptedSocket> openListeningSocket();
    // False when there is no thread to be had.
    bool startThreads();

    // Guards starts and stops and what follows.
    std::mutex lifeMutex;
    std::shared_ptr<EncryptedSocket> listenSocket;
    std::set<std::shared_ptr<EncryptedSocket>> handshaking;
    bool isMonitored = false;
    std::condition_variable monitorEnd;
    bool isWoken = false;
    std::condition_variable loopWoken;

    std::atomic<IGameServerEventListener*> eventListener{nullptr};
};
