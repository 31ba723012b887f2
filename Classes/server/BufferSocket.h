#pragma once

#include "Classes/server/Socket.h"
#include "Classes/server/SocketBufferQueue.h"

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
    // Whether a whole message waits.
    bool isReadytoRead() const;
    // Takes that many bytes. False, and the connection ends, when they are not there.
    bool readExactSafe(void* buffer, size_t length);

    bool Close() override;

protected:
    void wakeThreads() override;

private:
    void readThreadLoop();
    void writeThreadLoop();

    SocketBufferQueue writeQueue;
    SocketBufferQueue readQueue;
    std::atomic<bool> isWriteThreadRunning{false};
};
