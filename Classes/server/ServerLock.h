#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>

// A mutex that is handed over in the order of asking. The game loop takes its server's lock again as soon as it gave it
// back when frames run late; whoever waited gets it in between.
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
