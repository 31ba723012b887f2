#pragma once

#include "Classes/server/Socket.h"
#include "Classes/server/SocketBufferQueue.h"

class BufferSocket;

// While one lives, the writers of sockets to which its thread sends sleep on; they all wake up when it goes. So a game
// loop is not interrupted by them, and each client gets what happened in a frame at once.
class SendBatch {
public:
    SendBatch();
    SendBatch(const SendBatch&) = delete;
    SendBatch& operator=(const SendBatch&) = delete;
    ~SendBatch();

private:
    friend class BufferSocket;
    std::vector<std::shared_ptr<BufferSocket>> sockets;
};

// A socket whose own two threads do the waiting: the game loop takes whole messages from one queue and leaves bytes in
// the other, and never blocks on a client.
class BufferSocket : public Socket {
public:
    // More queued bytes end the connection.
    static constexpr size_t queueLimit = 100000;

    std::shared_ptr<Socket> createNew() const override;

    // The threads hold the socket until they end.
    void startReading();
    void startWriting();
    void quitWriteThread();

    // Queues the bytes, all parts together. Returns their number, or 0 when the connection is at its end.
    int sendExactSafe(Bytes bytes);
    // Whether some of them are still on their way to the stream.
    bool isWriting() const;
    // Whether a whole message waits. What arrived before the peer ended the connection can still be read.
    bool isReadytoRead() const;
    // Takes that many bytes. False, and the connection ends, when they are not there.
    bool readExactSafe(void* buffer, size_t length);

    bool Close() override;

protected:
    void wakeThreads() override;

private:
    friend class SendBatch;
    void readThreadLoop();
    void writeThreadLoop();

    SocketBufferQueue writeQueue;
    SocketBufferQueue readQueue;
    std::atomic<bool> isWriteThreadRunning{false};
    // The writer has bytes that are in the queue no more. Guarded by the queue's mutex.
    bool hasChunk = false;
};
