#pragma once

#include "Classes/server/GameThreads.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>

// One side of a TCP connection, or a listening port. Always owned by a shared pointer.
// Any thread may close it while others read, write or accept. Those calls return soon, and the last of them closes the
// descriptor. Otherwise the system could give its number to another connection while it's still in use here.
class Socket : public std::enable_shared_from_this<Socket> {
public:
    Socket() = default;
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;
    virtual ~Socket();

    // Returns an unopened socket of the same class. Accept() uses it for new connections.
    virtual std::shared_ptr<Socket> createNew() const;

    // Opens a descriptor. If there is one already, closes it first.
    void Create();
    void CreateIpv6();
    // Resolves the host's name and tries to connect, at most twice and for connectSeconds each.
    bool Connect(const std::string& host, int port);

    void setServerSocketOptions();
    bool Bind(int port, bool loopbackOnly);
    // Returns whether the port is free. Doesn't log anything, so it can be called regularly.
    static bool isPortFree(int port);
    bool Listen();
    // Returns the port. If Bind() was called with 0, the system has chosen one.
    int GetSockBindPort() const;
    // Waits for a connection. Returns null if it failed. listeningFailed() returns whether the next ones will fail too.
    virtual std::shared_ptr<Socket> Accept();
    bool listeningFailed() const { return !isOpen() || listenerDead; }

    // Returns the number of bytes written. It's less than length if the connection failed or was closed.
    virtual int sendExact(const void* data, int length);
    // Reads exactly `length` bytes and returns that number. Throws SocketException if the connection ends or fails, or
    // if it takes longer than readSeconds.
    virtual int readExact(void* buffer, int length);

    // Closes the connection cleanly: what was already sent still arrives. The descriptor stays open until the socket is
    // destroyed.
    virtual bool Close();
    bool Shutdown();
    // Aborts the connection immediately with a TCP reset. Set doubtfulPeer if the peer has violated the protocol. It
    // may not reconnect then.
    void markToClose(bool doubtfulPeer);
    virtual bool CloseListeningSock();
    // Hides from the peer that this side closes the connection, until the result is destroyed.
    std::shared_ptr<const void> keepOpen();

    bool setKeepAlive(int idleSeconds);
    bool SetDefaultSocketOptions();
    static void SetSocketBlockingEnabled(int descriptor, bool blocking);

    // Return the IP address of the peer, and of this side, as a string.
    std::string GetPeerName() const;
    std::string GetSockName() const;
    // Writes "address:port", truncated to the buffer's size.
    bool GetPeerAddress(char* buffer, size_t size) const;
    // Returns an IPv4 address in network byte order, or 0 if the name is unknown.
    static uint32_t Resolve(const std::string& name);

    // Returns whether the peer closed the connection cleanly. Only reliable after all threads have stopped using the
    // socket.
    bool peerClosed() const { return sawEnd && !sawError; }

    std::shared_ptr<Socket> getptr() { return shared_from_this(); }
    bool isOpen() const;
    // Returns whether the peer has sent a ping. Older apps never do, so expect further pings only if this is true.
    bool sendsPings() const { return lastPingTime != -1; }

    // True while the connection can be used.
    std::atomic<bool> isConnected{false};
    // True if the connection is to be closed. The socket's own threads do that.
    std::atomic<bool> closePending{false};
    // If set, all messages from the peer are ignored, even if they have already arrived. Otherwise those can still be
    // read after the connection has ended.
    std::atomic<bool> ignoresPeer{false};
    // True if the peer has violated the protocol, for example with a message that was too long.
    std::atomic<bool> isDoubtFulPeer{false};
    // True if the peer has sent a message that it's leaving (vadConnectionClose).
    std::atomic<bool> didCloseGracefully{false};
    // When the peer's last ping arrived, in milliseconds since 1970, or -1 if none has arrived yet. Set by the server.
    std::atomic<int64_t> lastPingTime{-1};
    // When readExact() last received anything, even a part of a message, as a time of Clock::awakeMicros.
    std::atomic<int64_t> lastDataMicros{0};
    // Identifies the connection. Newer connections have higher ids. It's also the client's id, unless the client has
    // reconnected. Set by the server.
    std::atomic<int64_t> sid{-1};
    // When the connection was first closed, in seconds since 1970, or 0 if it's open.
    std::atomic<int64_t> disconnectionTime{0};

    double connectSeconds = 7;
    // Longest wait of readExact() for its bytes. 0 means no limit.
    std::atomic<double> readSeconds{0};
    // The owner of this socket's threads (see GameThreads). Accepted sockets have the same owner as the listening one.
    GameThreads::Owner threadOwner = nullptr;

protected:
    // Keeps the descriptor open during a call. Its value is -1 if there is no descriptor or it's about to be closed.
    class DescriptorUse;

    // Called after closePending was set, to wake threads that are waiting for something other than the peer.
    virtual void wakeThreads() {}
    void requestClose();

private:
    void noteEndOfStream();
    void noteError(int error);
    void noteDisconnection();
    void closeWhenUnusedAfter(int shutdownHow);
    // The caller must hold the mutex.
    void closeDescriptorsIfUnused() const;
    bool waitUntilConnected(int descriptor);

    // Guards sock, ipv4Sock, descriptorUsers and closeWhenUnused. Const functions can change them too, since the last
    // call that uses the descriptor closes it.
    mutable std::mutex descriptorMutex;
    mutable int sock = -1;
    // The first descriptor, if another one was needed because the host has only an IPv6 address.
    mutable int ipv4Sock = -1;
    mutable int descriptorUsers = 0;
    bool closeWhenUnused = false;
    std::atomic<bool> listenerDead{false};
    // The system reports a broken connection to only one call, and a clean end to all others. So the peer closed the
    // connection cleanly only if there was an end and no error.
    std::atomic<bool> sawEnd{false};
    std::atomic<bool> sawError{false};
};

// Closes a descriptor on a separate thread, so that the caller doesn't have to wait.
void closeSocketThread(int descriptor);
