#pragma once

#include "Classes/server/GameThreads.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>

// One end of a TCP stream, or a listening port. Always owned by a shared pointer.
// Any thread may close it while others read, write or accept on it: those calls return soon, and the last of them
// gives the descriptor back, so that its number is never used for somebody else's connection.
class Socket : public std::enable_shared_from_this<Socket> {
public:
    Socket() = default;
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;
    virtual ~Socket();

    // An unopened socket of the same class; an accepted connection is made with it.
    virtual std::shared_ptr<Socket> createNew() const;

    // Opens a descriptor; one that was open is given back.
    void Create();
    void CreateIpv6();
    // Resolves the name and tries twice at most, each for connectSeconds.
    bool Connect(const std::string& host, int port);

    void setServerSocketOptions();
    bool Bind(int port, bool loopbackOnly);
    // Whether nobody listens at the port. Leaves no trace, so it can be asked all the time.
    static bool isPortFree(int port);
    bool Listen();
    // The port that the system chose for port 0.
    int GetSockBindPort() const;
    // Waits for a connection. Null when this one failed (listeningFailed() tells whether the next will too).
    virtual std::shared_ptr<Socket> Accept();
    bool listeningFailed() const { return !isOpen() || listenerDead; }

    // Returns the number of bytes written: fewer when the stream failed or the socket was closed.
    virtual int sendExact(const void* data, int length);
    // Returns the length, or throws SocketException when the stream ended, failed, or was silent for readSeconds.
    virtual int readExact(void* buffer, int length);

    // Ends the stream after what was sent: the peer reads a clean end. The descriptor stays until the socket goes.
    virtual bool Close();
    bool Shutdown();
    // Breaks the connection off: the peer sees a reset at once. A doubtful peer broke the rules and may not come back.
    void markToClose(bool doubtfulPeer);
    virtual bool CloseListeningSock();

    bool setKeepAlive(int idleSeconds);
    bool SetDefaultSocketOptions();
    static void SetSocketBlockingEnabled(int descriptor, bool blocking);

    // Dotted addresses of the two ends.
    std::string GetPeerName() const;
    std::string GetSockName() const;
    // Writes "address:port", cut to the size.
    bool GetPeerAddress(char* buffer, size_t size) const;
    // An IPv4 address in network byte order, 0 when the name is unknown.
    static uint32_t Resolve(const std::string& name);

    // The peer ended the stream cleanly. Certain once no other thread reads or writes any more.
    bool peerClosed() const { return sawEnd && !sawReset; }

    std::shared_ptr<Socket> getptr() { return shared_from_this(); }
    bool isOpen() const;

    // The stream is usable.
    std::atomic<bool> isConnected{false};
    // Somebody wants the connection gone; the socket's own threads see to it.
    std::atomic<bool> closePending{false};
    // Nothing more that the peer said counts, also what has arrived. Otherwise his last words are heard after the end.
    std::atomic<bool> ignoresPeer{false};
    // The peer broke the rules of framing.
    std::atomic<bool> isDoubtFulPeer{false};
    // The peer said that it leaves.
    std::atomic<bool> didCloseGracefully{false};
    // Milliseconds since 1970, kept by the server.
    std::atomic<int64_t> lastPingTime{-1};
    // The id of the client at the other end, kept by the server.
    std::atomic<int64_t> sid{-1};
    // Seconds since 1970 of the first closing; 0 while open.
    std::atomic<int64_t> disconnectionTime{0};

    double connectSeconds = 7;
    // How long a read may wait for its bytes; 0 is for ever.
    std::atomic<double> readSeconds{0};
    // Whose threads those of this socket are. Accepted sockets take over the listening one's.
    GameThreads::Owner threadOwner = nullptr;

protected:
    // Holds the descriptor for one call; -1 when there is none or it is to be closed.
    class DescriptorUse;

    // Called after closePending was set, so that whoever waits for something else than the peer sees it.
    virtual void wakeThreads() {}
    void requestClose();

private:
    void noteEndOfStream();
    void noteError(int error);
    void noteDisconnection();
    void closeWhenUnusedAfter(int shutdownHow);
    // The caller holds the mutex.
    void closeDescriptorsIfUnused() const;
    bool waitUntilConnected(int descriptor);

    // Guards the next four. They change in const operations too, as the last call that used the descriptor closes it.
    mutable std::mutex descriptorMutex;
    mutable int sock = -1;
    // Set aside when the host turned out to have an IPv6 address only.
    mutable int ipv4Sock = -1;
    mutable int descriptorUsers = 0;
    bool closeWhenUnused = false;
    std::atomic<bool> listenerDead{false};
    // The system tells a reset to one call only; any other sees an end.
    std::atomic<bool> sawEnd{false};
    std::atomic<bool> sawReset{false};
};

// Closes a descriptor on a thread of its own, so that nobody waits for it.
void closeSocketThread(int descriptor);
