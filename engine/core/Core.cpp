/*
 * Supplies the time, random numbers and a task queue to the whole process. Calls for time and
 * random numbers go through an atomic pointer: if it is set, the replacement answers, otherwise a
 * built-in static object does. Tasks are added under a mutex from any thread, and
 * runMainThreadTasks() takes them out in batches.
 */
#include "engine/core/Core.h"

#include "engine/core/StrongRandom.h"

#include <ctime>
#include <random>

namespace engine {

namespace {

int64_t microsOf(clockid_t id) {
    timespec time{};
    clock_gettime(id, &time);
    return int64_t{time.tv_sec} * 1'000'000 + time.tv_nsec / 1000;
}

std::atomic<Clock*> replacedClock{nullptr};
std::atomic<RandomSource*> replacedRandom{nullptr};

RandomSource& randomSource() {
    static StrongRandom source;
    // Acquire pairs with the release in setRandom(), so a thread that sees the new pointer also
    // sees the object it points to fully built.
    RandomSource* replaced = replacedRandom.load(std::memory_order_acquire);
    return replaced ? *replaced : source;
}

struct TaskQueue {
    std::mutex mutex;
    std::vector<std::function<void()>> tasks;
};

TaskQueue& taskQueue() {
    // Never deleted, so threads can still post tasks while static objects are being destroyed.
    static auto& queue = *new TaskQueue;
    return queue;
}

std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};

} // namespace

int64_t Clock::wallMicros() const {
    return microsOf(CLOCK_REALTIME);
}
int64_t Clock::awakeMicros() const {
    // Five seconds after a start at zero, this gives 2,592,005,000,000.
    return Clock::start + microsOf(CLOCK_MONOTONIC);
}
int64_t Clock::bootMicros() const {
    return Clock::start + microsOf(CLOCK_BOOTTIME);
}

Clock& clock() {
    static Clock system;
    Clock* replaced = replacedClock.load(std::memory_order_acquire);
    return replaced ? *replaced : system;
}

void setClock(Clock* replacement) {
    replacedClock.store(replacement, std::memory_order_release);
}

// SplitMix64. The state changes in a single atomic step, so threads never wait for each other.
int32_t RandomSource::random31() {
    // fetch_add() returns the old state, so the step is added again to get the new one. Two
    // threads calling at once therefore work from different states.
    uint64_t z = state.fetch_add(0x9e3779b97f4a7c15ULL, std::memory_order_relaxed) + 0x9e3779b97f4a7c15ULL;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ULL;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebULL;
    // Shifting by 33 keeps the upper 31 of 64 bits, so the result is never negative.
    return static_cast<int32_t>((z ^ (z >> 31)) >> 33);
}

void RandomSource::seed(uint32_t value) {
    state.store(value, std::memory_order_relaxed);
}

uint32_t RandomSource::deviceRandom() {
    // One device per thread, since it isn't thread-safe.
    thread_local std::random_device device;
    return device();
}

int32_t random31() {
    return randomSource().random31();
}
void seedRandom(uint32_t seed) {
    randomSource().seed(seed);
}
uint32_t deviceRandom() {
    return randomSource().deviceRandom();
}
void setRandom(RandomSource* replacement) {
    replacedRandom.store(replacement, std::memory_order_release);
}

void becomeMainThread() {
    mainThread = std::this_thread::get_id();
}

bool isMainThread() {
    return std::this_thread::get_id() == mainThread;
}

// An empty function is dropped here, since calling it later would throw.
void onMainThread(std::function<void()> task) {
    if (!task)
        return;
    TaskQueue& queue = taskQueue();
    std::lock_guard lock(queue.mutex);
    queue.tasks.push_back(std::move(task));
}

bool hasMainThreadTasks() {
    TaskQueue& queue = taskQueue();
    std::lock_guard lock(queue.mutex);
    return !queue.tasks.empty();
}

void runMainThreadTasks() {
    std::vector<std::function<void()>> due;
    {
        TaskQueue& queue = taskQueue();
        std::lock_guard lock(queue.mutex);
        // Taking the whole list lets the tasks run without the lock. A task may then call
        // onMainThread() without a deadlock, and what it posts waits for the next call.
        due.swap(queue.tasks);
    }
    for (auto& task : due) {
        task();
        // Destroy the task's captures now, not after the last task.
        task = nullptr;
    }
}

} // namespace engine
