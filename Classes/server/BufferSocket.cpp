/*
 * Carries bytes between the connection and the game loop through two queues, each served by its
 * own thread. The read thread takes a header and its body from the connection and queues both in
 * one call, so that the game loop doesn't meet a header whose body is still on its way. In the
 * other direction, sendExactSafe() fills the write queue and the write thread empties it in
 * chunks. Both threads leave their loops once the connection is gone, and carry out a pending
 * close on the way out.
 */
#include "Classes/server/BufferSocket.h"

#include "Classes/server/SocketException.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>
#include <array>

namespace {

// The most bytes that the write thread sends at once.
constexpr size_t writeChunk = 500;

// The calling thread's batch, or null if write threads are woken immediately.
thread_local SendBatch* currentBatch = nullptr;

void logThreadStart(bool started) {
    ServerLog::log(LOGLEVEL::TRACE, started ? "\n Thread created successfully\n" : "\ncan't create thread");
}

} // namespace

// A thread can have one batch at a time, since the destructor resets the pointer to null and not
// to an earlier batch. The pointer is thread-local, so a batch has to be destroyed on the thread
// that created it.
SendBatch::SendBatch() {
    currentBatch = this;
}

SendBatch::~SendBatch() {
    currentBatch = nullptr;
    // A socket is listed twice if its queue was emptied and filled again during the batch. The
    // extra notification does no harm, because the write thread checks its condition again after
    // waking.
    for (const auto& socket : sockets)
        socket->writeQueue.condition.notify_one();
}

std::shared_ptr<Socket> BufferSocket::createNew() const {
    return std::make_shared<BufferSocket>();
}

void BufferSocket::startReading() {
    const auto self = std::static_pointer_cast<BufferSocket>(shared_from_this());
    logThreadStart(GameThreads::start(threadOwner, [self] { self->readThreadLoop(); }));
}

void BufferSocket::startWriting() {
    const auto self = std::static_pointer_cast<BufferSocket>(shared_from_this());
    // Set this before the thread starts. Otherwise writeThreadLoop() could find it false, end at
    // once and clear the queue.
    isWriteThreadRunning = true;
    logThreadStart(GameThreads::start(threadOwner, [self] { self->writeThreadLoop(); }));
}

void BufferSocket::quitWriteThread() {
    isWriteThreadRunning = false;
    wakeThreads();
}

void BufferSocket::wakeThreads() {
    // Lock the mutex, so that the write thread can't miss the notification between checking the flags and starting to
    // wait.
    std::lock_guard lock(writeQueue.mutex);
    writeQueue.condition.notify_all();
}

// The write thread may be asleep, waiting for bytes, so it has to be woken to notice the end. This
// takes the write queue's mutex, so don't call it while holding that lock.
bool BufferSocket::Close() {
    Socket::Close();
    quitWriteThread();
    return true;
}

// Takes a message whole or not at all. The limit applies to the bytes that are already waiting:
// with 99999 waiting, a message of 300 bytes is still accepted, and the next one is refused if
// nothing was sent in between.
int BufferSocket::sendExactSafe(Bytes bytes) {
    size_t waiting = 0;
    bool isQueued = false;
    {
        std::lock_guard lock(writeQueue.mutex);
        waiting = writeQueue.lengthWithoutLock();
        isQueued = waiting < queueLimit && isConnected;
        if (isQueued)
            writeQueue.enqueueWithoutLock(bytes);
    }
    if (isQueued) {
        // The write thread is only asleep if the queue was empty.
        if (waiting == 0 && currentBatch)
            currentBatch->sockets.push_back(std::static_pointer_cast<BufferSocket>(shared_from_this()));
        else if (waiting == 0)
            writeQueue.condition.notify_one();
        return static_cast<int>(bytes.size());
    }
    // A refusal below the limit comes from a closed connection and isn't logged.
    if (waiting >= queueLimit) {
        ServerLog::log(LOGLEVEL::ERROR,
                       "Socket::sendExactSafe error because of writequeue overflow size=" + std::to_string(waiting));
    }
    requestClose();
    return 0;
}

bool BufferSocket::isWriting() const {
    std::lock_guard lock(writeQueue.mutex);
    return hasChunk || writeQueue.lengthWithoutLock() > 0;
}

bool BufferSocket::isReadytoRead() const {
    return !ignoresPeer && readQueue.getLength() > 0;
}

bool BufferSocket::readExactSafe(void* buffer, size_t length) {
    {
        // Checking and removing under one lock keeps the two consistent. If bytes are missing, the
        // queue stays as it is.
        std::lock_guard lock(readQueue.mutex);
        if (!ignoresPeer && readQueue.lengthWithoutLock() >= length) {
            readQueue.dequeueWithoutLock(buffer, length);
            return true;
        }
    }
    requestClose();
    return false;
}

void BufferSocket::readThreadLoop() {
    ServerLog::log(LOGLEVEL::TRACE, "Socket::readThreadLoop:: start");
    std::vector<uint8_t> body;
    try {
        while (isConnected && readQueue.getLength() < queueLimit) {
            ServerLog::log(LOGLEVEL::TRACE, "Socket::readThreadLoop:: before reading msg->type");
            vadClientToServerMsg header;
            readExact(&header, sizeof(header));
            // The length comes from the peer and decides how much memory is allocated, so check it
            // before resizing.
            if (header.length > maxBodyLength) {
                markToClose(true);
                break;
            }
            body.resize(header.length);
            readExact(body.data(), header.length);
            readQueue.enqueueMultiple({asBytes(header), body});
            ServerLog::log(LOGLEVEL::TRACE, "Socket::readThreadLooop::vadPing end");
        }
    } catch (const SocketException&) {
        ServerLog::log(LOGLEVEL::TRACE, "Socket::readThreadLooop::Caught an Exception");
        // This also ends the write thread. The read queue is kept, so that the game loop can still
        // read what arrived earlier.
        Close();
        ServerLog::log(LOGLEVEL::TRACE, "Socket::readThreadLooop::after close");
    }
    // The loop may have ended for several reasons, so check again whether it was the full queue.
    if (readQueue.getLength() >= queueLimit) {
        ServerLog::log(LOGLEVEL::ERROR, "ERROR:: Socket:: readthreadloop buffer overflow");
        markToClose(true);
    }
    if (closePending)
        Close();
    // isReadytoRead() and readExactSafe() no longer hand out these bytes, so drop them.
    if (ignoresPeer) {
        std::lock_guard lock(readQueue.mutex);
        readQueue.clearWithoutLock();
    }
}

// Sends without holding the lock, so that sendExactSafe() can add bytes meanwhile. If 1200 bytes
// are waiting, they leave in chunks of 500, 500 and 200.
void BufferSocket::writeThreadLoop() {
    ServerLog::log(LOGLEVEL::TRACE, "Socket::writeThreadLoop");
    std::array<uint8_t, writeChunk> chunk;
    // Check isConnected too, since the connection may have been lost before this thread started.
    const auto goesOn = [this] { return isWriteThreadRunning && isConnected; };
    while (goesOn()) {
        size_t count = 0;
        {
            std::unique_lock lock(writeQueue.mutex);
            hasChunk = false;
            // The wait also ends when the thread has to stop. Then count stays 0, nothing is sent
            // and the outer loop ends.
            writeQueue.condition.wait(lock, [&] { return !goesOn() || writeQueue.lengthWithoutLock() > 0; });
            if (goesOn()) {
                ServerLog::log(LOGLEVEL::TRACE, "Socket::writeThreadLoop before writing to queue");
                count = std::min(writeQueue.lengthWithoutLock(), chunk.size());
                writeQueue.dequeueWithoutLock(chunk.data(), count);
                hasChunk = true;
                ServerLog::log(LOGLEVEL::TRACE, "Socket::writeThreadLoop after writing to queue");
            }
        }
        // Nothing more can be sent. Let the read thread close the connection, after it has read what the peer sent
        // before.
        if (count > 0 && sendExact(chunk.data(), static_cast<int>(count)) != static_cast<int>(count))
            break;
    }
    if (closePending)
        Close();
    // Nobody sends the remaining bytes anymore. Without this cleanup, isWriting() could stay true
    // forever. Close() comes before the lock because it takes the same mutex.
    std::lock_guard lock(writeQueue.mutex);
    hasChunk = false;
    writeQueue.clearWithoutLock();
}
