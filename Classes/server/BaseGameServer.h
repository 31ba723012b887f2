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

// The network part of a game server. It accepts clients, does each handshake on a separate thread, and runs the game
// loop. The server can be stopped and restarted any number of times, from any thread that doesn't hold its lock.
// The game loop calls virtual functions, so the destructor of every concrete class must call stopForGood() first.
class BaseGameServer {
public:
    // The configuration must outlive the server.
    explicit BaseGameServer(ServerConfig& serverConfig);
    BaseGameServer(const BaseGameServer&) = delete;
    BaseGameServer& operator=(const BaseGameServer&) = delete;
    virtual ~BaseGameServer();

    // Returns the port, or 0 if the start failed, for example because the port is taken. If the server is already
    // running, only returns its port.
    virtual int startServer();
    // Stops the server and waits until its threads have ended, except the calling one. Clients and rooms are kept for
    // the next start.
    virtual void stopServer();
    // Runs the game loop. Returns after the server was stopped.
    virtual void readThreadLoop() = 0;
    virtual void onHandShakeComplete(const std::shared_ptr<EncryptedSocket>& socket) = 0;
    // Creates the object that checks clients' messages. Called each time the server starts.
    virtual std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() = 0;
    virtual bool sendChatToSID(const std::string& text, int64_t fromSid, int64_t toSid) = 0;
    // Marks the client for disconnection. Returns false if there is no such client or kicking is disabled.
    virtual bool kickUserWithSID(int64_t sid) = 0;
    virtual void reloadBotDetails_http() = 0;
    virtual std::string getServerStatus() = 0;

    // Reads the configuration again. If a required key is missing, throws std::out_of_range and changes nothing.
    virtual void reloadConfig() = 0;
    void setEventListner(IGameServerEventListener* listener) { eventListener = listener; }
    // Starts a thread that restarts the server within about a second if it isn't running.
    void startMonitorThread();

    bool isRunning() const { return running; }
    int getPort() const { return port; }
    const ServerConfig& getConfig() const { return config; }

    // Longest wait for each read during a handshake, in seconds. Tests reduce it before they start the server.
    double handshakeReadSeconds = 15;

protected:
    // Stops the server and the monitor thread.
    void stopForGood();
    // Pauses the game loop of an empty server until wakeLoop() is called, or for a quarter of a second.
    void rest();
    void wakeLoop();

    // GameThreads identifies the owner of a thread by an address. Threads that are owned by one of these two objects
    // may continue after the server was stopped. All others are owned by the server object itself, and end whenever
    // it's stopped.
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
    // Returns false if the system can't create the threads.
    bool startThreads();

    // Guards starting and stopping, and the fields below.
    std::mutex lifeMutex;
    std::shared_ptr<EncryptedSocket> listenSocket;
    std::set<std::shared_ptr<EncryptedSocket>> handshaking;
    bool isMonitored = false;
    std::condition_variable monitorEnd;
    bool isWoken = false;
    std::condition_variable loopWoken;

    std::atomic<IGameServerEventListener*> eventListener{nullptr};
};
