#include "Classes/server/ServerLock.h"

void ServerLock::lock() {
    std::unique_lock waiting(mutex);
    const uint64_t ticket = nextTicket++;
    turn.wait(waiting, [&] { return ticket == served; });
}

void ServerLock::unlock() {
    {
        std::lock_guard leaving(mutex);
        ++served;
    }
    turn.notify_all();
}
