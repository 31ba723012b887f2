/*
 * Keeps the unread bytes as one contiguous run in a vector: new bytes go behind its end, and
 * reading moves its start forward. Bytes shift to the front only when the buffer is replaced.
 */
#include "Classes/server/SocketBufferQueue.h"

#include <cstring>

void SocketBufferQueue::enqueueWithoutLock(Bytes bytes) {
    if (bytes.empty())
        return;
    // With 2000 bytes queued, adding 100 gives (2100 / 2048 + 1) * 2048 = 4096. If much was
    // already read, the size can stay the same and the move just regains the space before the
    // start.
    if (buffer.size() - (start + length) < bytes.size())
        moveTo(((length + bytes.size()) / blockSize + 1) * blockSize);
    std::memcpy(buffer.data() + start + length, bytes.data(), bytes.size());
    length += bytes.size();
}

void SocketBufferQueue::dequeueWithoutLock(void* destination, size_t count) {
    std::memcpy(destination, buffer.data() + start, count);
    start += count;
    length -= count;
    const size_t enough = (length / blockSize + 1) * blockSize;
    if (enough < buffer.size())
        moveTo(enough);
}

void SocketBufferQueue::clearWithoutLock() {
    // Must come first, since moveTo copies this many bytes and they might not fit into one block.
    length = 0;
    moveTo(blockSize);
}

size_t SocketBufferQueue::getLength() const {
    std::lock_guard lock(mutex);
    return length;
}

void SocketBufferQueue::enqueueMultiple(std::initializer_list<Bytes> parts) {
    std::lock_guard lock(mutex);
    for (const Bytes part : parts)
        enqueueWithoutLock(part);
}

void SocketBufferQueue::moveTo(size_t newCapacity) {
    std::vector<uint8_t> moved(newCapacity);
    std::memcpy(moved.data(), buffer.data() + start, length);
    buffer.swap(moved);
    start = 0;
}
