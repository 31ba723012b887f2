/*
 * Keeps one list of running threads for the whole process, guarded by a single mutex. When a
 * thread's body returns, its handle moves from the running list to the ended ones, since a thread
 * can't join itself. Whichever thread next starts a thread or waits takes these handles under the
 * mutex and joins them after releasing it. Waiting threads sleep on a condition variable and check
 * the list again after each change.
 */
#include "Classes/server/GameThreads.h"

#include "engine/core/Core.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <list>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>
#include <vector>

namespace {

struct Entry {
    GameThreads::Owner owner;
    std::thread thread;
    std::thread::id id;
    // The owner for whose threads this thread is waiting in waitFor(), or null.
    GameThreads::Owner waitsFor = nullptr;
};

// The running threads are in a std::list because each thread keeps an iterator to its own entry,
// which must stay valid while others come and go.
struct Registry {
    std::mutex mutex;
    std::condition_variable changed;
    std::list<Entry> running;
    // Threads that have ended, but must still be joined.
    std::vector<std::thread> ended;
};

Registry& registry() {
    // Never destroyed, since threads may run longer than main().
    static Registry& instance = *std::make_unique<Registry>().release();
    return instance;
}

// Returns whether the owner has running threads other than the calling one. If ignoreWaiting is true, threads that are
// waiting for this owner themselves don't count. The caller must hold the mutex.
bool hasOthers(const Registry& all, GameThreads::Owner owner, bool ignoreWaiting) {
    // A caller that wasn't started by this class has no entry, so for it all of the owner's
    // threads count.
    const std::thread::id self = std::this_thread::get_id();
    return std::any_of(all.running.begin(), all.running.end(), [&](const Entry& entry) {
        return entry.owner == owner && entry.id != self && !(ignoreWaiting && entry.waitsFor == owner);
    });
}

// Call this without the mutex. The handles must be joined, because destroying a joinable
// std::thread terminates the process.
void joinAll(std::vector<std::thread> threads) {
    for (std::thread& thread : threads)
        thread.join();
}

void runThread(std::list<Entry>::iterator entry, std::function<void()> body) {
    body();
    // Destroy the captured objects before taking the mutex, since their destructors may call this
    // class.
    body = nullptr;

    Registry& all = registry();
    // start() holds the mutex until it has stored the handle and the id, so even a body that
    // returns at once finds a complete entry here.
    std::lock_guard lock(all.mutex);
    all.ended.push_back(std::move(entry->thread));
    all.running.erase(entry);
    all.changed.notify_all();
}

} // namespace

bool GameThreads::start(Owner owner, std::function<void()> body) {
    Registry& all = registry();
    std::vector<std::thread> ended;
    bool started = true;
    {
        std::lock_guard lock(all.mutex);
        ended.swap(all.ended);
        // The entry must exist before the thread, which receives its iterator.
        const auto entry = all.running.insert(all.running.end(), Entry{owner, {}, {}, nullptr});
        try {
            entry->thread = std::thread(runThread, entry, std::move(body));
            entry->id = entry->thread.get_id();
        } catch (const std::system_error& error) {
            engine::log("GameThreads: cannot start a thread: %s", error.what());
            all.running.erase(entry);
            // Don't return here, since the handles in `ended` must still be joined.
            started = false;
        }
    }
    joinAll(std::move(ended));
    return started;
}

void GameThreads::waitFor(Owner owner) {
    Registry& all = registry();
    std::vector<std::thread> ended;
    {
        std::unique_lock lock(all.mutex);
        const auto own = std::find_if(all.running.begin(), all.running.end(), [&](const Entry& entry) {
            return entry.owner == owner && entry.id == std::this_thread::get_id();
        });
        const bool isMember = own != all.running.end();
        if (isMember) {
            own->waitsFor = owner;
            // Members that are already waiting must check again, since this thread may no longer
            // count for them.
            all.changed.notify_all();
        }
        // A member ignores other waiting members, as two of them would otherwise block each other
        // forever. An outside caller waits for those too.
        all.changed.wait(lock, [&] { return !hasOthers(all, owner, isMember); });
        if (isMember)
            own->waitsFor = nullptr;
        ended.swap(all.ended);
    }
    joinAll(std::move(ended));
}

bool GameThreads::isAlone(Owner owner) {
    Registry& all = registry();
    std::lock_guard lock(all.mutex);
    return !hasOthers(all, owner, false);
}

// Don't call this from a thread started here: its own entry would keep the list from becoming
// empty until the time is over.
bool GameThreads::waitForAll(double seconds) {
    Registry& all = registry();
    std::vector<std::thread> ended;
    bool none = false;
    {
        std::unique_lock lock(all.mutex);
        none = all.changed.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return all.running.empty(); });
        ended.swap(all.ended);
    }
    joinAll(std::move(ended));
    return none;
}

int GameThreads::count() {
    Registry& all = registry();
    std::lock_guard lock(all.mutex);
    return static_cast<int>(all.running.size());
}
