#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>

// A mutex that threads get in the order in which they asked for it. With an ordinary mutex, a game loop that is late
// could take it again immediately, while other threads wait.
class ServerLock {
public:
    void lock();
    void unlock();

private:
    std::mutex mutex;
    std::condition_variable turn;
    uint64_t nextTicket = 0;
    uint64_t served = 0;
};
