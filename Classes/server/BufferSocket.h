#pragma once

#include "Classes/server/Socket.h"
#include "Classes/server/SocketBufferQueue.h"

class BufferSocket;

// Delays the messages that the current thread sends through BufferSockets. Their write threads are only woken when the
// batch is destroyed, so they don't interrupt the game loop, and each client gets all messages of a frame together.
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

// A socket with a read thread and a write thread. The game loop exchanges messages with them through two queues, so it
// never has to wait for a client.
class BufferSocket : public Socket {
public:
    // The connection is closed if a queue reaches this many bytes.
    static constexpr size_t queueLimit = 100000;

    std::shared_ptr<Socket> createNew() const override;

    // Start the socket's two threads, which keep the socket alive until they end.
    void startReading();
    void startWriting();
    void quitWriteThread();

    // Queues the bytes and returns their number. Returns 0 if the connection is closed, or has to be closed because the
    // queue is full.
    int sendExactSafe(Bytes bytes);
    // Returns whether some of the queued bytes haven't been sent yet.
    bool isWriting() const;
    // Returns whether a complete message was received. Works also after the peer has closed the connection.
    bool isReadytoRead() const;
    // Reads that many bytes from the queue. If there are fewer, closes the connection and returns false.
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
    // True while the write thread is sending bytes that it has already taken from the queue. Guarded by the queue's
    // mutex.
    bool hasChunk = false;
};
