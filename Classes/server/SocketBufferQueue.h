#pragma once

#include "Classes/server/MessageBody.h"

#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <mutex>
#include <vector>

// A queue of bytes between a socket's thread and the game loop. It grows and shrinks in blocks of 2048 bytes, so idle
// connections need little memory.
class SocketBufferQueue {
public:
    // The caller must hold the mutex for these functions.
    void enqueueWithoutLock(Bytes bytes);
    // The queue must contain at least that many bytes.
    void dequeueWithoutLock(void* destination, size_t count);
    void clearWithoutLock();
    size_t lengthWithoutLock() const { return length; }

    size_t getLength() const;
    // Appends all parts atomically. Doesn't wake threads that wait for the condition variable, so the caller must do
    // that.
    void enqueueMultiple(std::initializer_list<Bytes> parts);

    mutable std::mutex mutex;
    std::condition_variable condition;

private:
    static constexpr size_t blockSize = 2048;
    void moveTo(size_t newCapacity);

    std::vector<uint8_t> buffer = std::vector<uint8_t>(blockSize);
    size_t start = 0;
    size_t length = 0;
};
