#pragma once

#include <functional>

// Starts the threads of game servers and connections, and keeps track of them. Each thread has an owner, identified by
// an address, so that others can wait until all threads of an owner have ended. Thread-safe.
class GameThreads {
public:
    using Owner = const void*;

    // Runs the body on a new thread. Returns false if the system can't create one. The body is destroyed on the new
    // thread, before the thread counts as ended.
    static bool start(Owner owner, std::function<void()> body);
    // Waits until all threads of the owner have ended, except the calling one. If several threads of the owner call
    // this, they don't wait for each other.
    static void waitFor(Owner owner);
    // Returns whether the owner has no running thread other than the calling one.
    static bool isAlone(Owner owner);
    // Waits for the threads of all owners. Returns false if some are still running after that many seconds.
    static bool waitForAll(double seconds);
    static int count();
};
