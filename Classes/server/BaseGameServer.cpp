/*
 * Runs the life cycle of a server: it opens the listening socket, accepts clients on one thread,
 * gives each handshake a thread of its own and runs the subclass's game loop on another. The
 * running flag tells these threads to end, and lifeMutex keeps starting, stopping and the set of
 * open handshakes consistent. Threads are waited for without that mutex, because they take it
 * themselves. An optional monitor thread calls startServer() again after a stop, so a final stop
 * has to end the monitor first.
 */
#include "Classes/server/BaseGameServer.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/IGameServerEventListener.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerHandShaker.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

#include <chrono>
#include <thread>

namespace {

// Idle time after which TCP checks whether the client is still there.
constexpr int keepAliveSeconds = 5;
constexpr std::chrono::milliseconds pauseAfterFailedAccept{10};
constexpr std::chrono::seconds monitorPeriod{1};
constexpr std::chrono::milliseconds longestRest{250};

void logThreadStart(bool started) {
    ServerLog::log(LOGLEVEL::TRACE, started ? "\n Thread created successfully\n" : "\ncan't create thread");
}

} // namespace

BaseGameServer::BaseGameServer(ServerConfig& serverConfig) : config(serverConfig) {
    ServerLog::setLogLevel(config.server_log_level);
}

BaseGameServer::~BaseGameServer() = default;

int BaseGameServer::startServer() {
    while (!running) {
        // Wait for the threads of an earlier run. Otherwise they would continue alongside the new ones.
        GameThreads::waitFor(this);
        std::lock_guard lock(lifeMutex);
        // Another thread may have started the server between the wait and the lock, so check again
        // and begin anew.
        if (running || !GameThreads::isAlone(this))
            continue;
        engine::seedRandom(static_cast<uint32_t>(Utils::getTimeInSecs()));
        // The game loop and the handshakes use the validator without a lock. Replacing it here
        // relies on the threads of the last run having ended.
        validator = createFlatbufferValidator();
        listenSocket = openListeningSocket();
        if (!listenSocket)
            return 0;
        // Set before the threads start, since their loops end as soon as they see false.
        running = true;
        if (!startThreads()) {
            running = false;
            listenSocket->CloseListeningSock();
            listenSocket = nullptr;
            return 0;
        }
    }
    return port;
}

std::shared_ptr<EncryptedSocket> BaseGameServer::openListeningSocket() {
    const auto socket = std::make_shared<EncryptedSocket>();
    socket->threadOwner = &clientThreads;
    socket->Create();
    socket->setServerSocketOptions();
    ServerLog::log(LOGLEVEL::INFO, "binding on port:" + std::to_string(config.game_server_port) + "\n");
    if (!socket->Bind(config.game_server_port, config.only_this_machine) || !socket->Listen()) {
        ServerLog::log(LOGLEVEL::ERROR, "error while Bind()");
        socket->CloseListeningSock();
        return nullptr;
    }
    ServerLog::log(LOGLEVEL::INFO, "Server Started running on");
    // Binding to port 0 lets the system choose, so ask the socket for the real port.
    port = socket->GetSockBindPort();
    return socket;
}

bool BaseGameServer::startThreads() {
    const bool accepting = GameThreads::start(this, [this] { acceptThread(); });
    logThreadStart(accepting);
    const bool looping = accepting && GameThreads::start(this, [this] { readThreadLoop(); });
    logThreadStart(looping);
    return looping;
}

void BaseGameServer::stopServer() {
    std::shared_ptr<EncryptedSocket> listener;
    bool wasRunning = false;
    {
        std::lock_guard lock(lifeMutex);
        // The exchange gives true to one caller per run, so the listener isn't told twice about
        // the same stop.
        wasRunning = running.exchange(false);
        listener.swap(listenSocket);
        for (const auto& socket : handshaking)
            socket->markToClose(false);
    }
    wakeLoop();
    if (listener) {
        listener->Shutdown();
        listener->CloseListeningSock();
        listener->Close();
    }
    GameThreads::waitFor(this);
    IGameServerEventListener* const listening = eventListener;
    if (wasRunning && listening)
        listening->onGameServerStopped();
}

void BaseGameServer::stopForGood() {
    {
        std::lock_guard lock(lifeMutex);
        isMonitored = false;
        monitorEnd.notify_all();
    }
    GameThreads::waitFor(&monitorThreads);
    stopServer();
}

void BaseGameServer::rest() {
    std::unique_lock lock(lifeMutex);
    // A wake-up that came before this wait isn't lost, because isWoken stays set until it's
    // consumed here.
    loopWoken.wait_for(lock, longestRest, [this] { return isWoken || !running; });
    isWoken = false;
}

void BaseGameServer::wakeLoop() {
    std::lock_guard lock(lifeMutex);
    isWoken = true;
    loopWoken.notify_all();
}

void BaseGameServer::startMonitorThread() {
    std::lock_guard lock(lifeMutex);
    // The new thread first waits for lifeMutex, which is held until isMonitored is true. Otherwise
    // it could see false and end at once.
    if (!isMonitored)
        isMonitored = GameThreads::start(&monitorThreads, [this] { monitorThread(); });
}

void BaseGameServer::monitorThread() {
    std::unique_lock lock(lifeMutex);
    // The wait returns false when a period has passed, and true when monitoring has ended.
    while (!monitorEnd.wait_for(lock, monitorPeriod, [this] { return !isMonitored; })) {
        lock.unlock();
        // Don't try to start while the port is taken, since each failed start is logged.
        if (running || Socket::isPortFree(config.game_server_port))
            startServer();
        lock.lock();
    }
}

void BaseGameServer::acceptThread() {
    std::shared_ptr<EncryptedSocket> listener;
    {
        std::lock_guard lock(lifeMutex);
        listener = listenSocket;
    }
    while (listener && running) {
        ServerLog::log(LOGLEVEL::TRACE, "before accept");
        const auto socket = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
        if (!socket) {
            ServerLog::log(LOGLEVEL::TRACE, "ERROR on accept");
            if (listener->listeningFailed()) {
                // This thread may stop the server itself, because the wait in there skips the
                // calling thread.
                stopServer();
                return;
            }
            std::this_thread::sleep_for(pauseAfterFailedAccept);
            continue;
        }
        ServerLog::log(LOGLEVEL::TRACE, "New socket connection");
        socket->setKeepAlive(keepAliveSeconds);
        // Assign the id now, so that a client's later connection has the higher id even if the handshake of an earlier
        // one takes longer.
        socket->sid = ClientInfo::generateUniqueClientId();

        // The lock makes the check and the insertion one step for stopServer(), which thus finds
        // each started handshake in the set. It also keeps a quick handshake from erasing its
        // socket before it was inserted.
        std::lock_guard lock(lifeMutex);
        if (running && GameThreads::start(this, [this, socket] { handShakeThread(socket); }))
            handshaking.insert(socket);
    }
    ServerLog::log(LOGLEVEL::TRACE, "quitting acceptThreadLooop because !isRunning()");
}

void BaseGameServer::handShakeThread(const std::shared_ptr<EncryptedSocket>& socket) {
    ServerHandShaker shaker(socket, config.encryption_enabled, *validator);
    shaker.readSeconds = handshakeReadSeconds;
    const bool agreed = shaker.shakeHands();
    {
        std::lock_guard lock(lifeMutex);
        handshaking.erase(socket);
    }
    // The server may have stopped during the handshake, and then the client isn't added.
    if (agreed && running)
        onHandShakeComplete(socket);
}
