#pragma once

#include <functional>

// Starts the threads of game servers and connections, and knows which still run. Each thread belongs to an owner, an
// address, who can wait for its end. Any thread may call.
class GameThreads {
public:
    using Owner = const void*;

    // False when the system gives no thread; the body is dropped then. What the body holds is freed on its own thread
    // before it counts as ended.
    static bool start(Owner owner, std::function<void()> body);
    // Returns when no thread of the owner runs. A thread of the owner that calls this waits for the others only, and
    // nobody waits for a thread that is waiting here itself.
    static void waitFor(Owner owner);
    // Whether no thread of the owner runs but, maybe, the calling one.
    static bool isAlone(Owner owner);
    // The same for all owners. False when some still run after that many seconds.
    static bool waitForAll(double seconds);
    static int count();
};
