#include "engine/core/Core.h"

#include <cstdarg>
#include <ctime>
#include <random>

namespace engine {

namespace {

// Code compares the steady clock with "last time: 0", so it never reads close to 0.
constexpr int64_t steadyStart = 1'000'000'000;

int64_t microsOf(clockid_t id) {
    timespec time{};
    clock_gettime(id, &time);
    return int64_t{time.tv_sec} * 1'000'000 + time.tv_nsec / 1000;
}

std::atomic<Clock*> replacedClock{nullptr};
std::atomic<RandomSource*> replacedRandom{nullptr};

RandomSource& randomSource() {
    static RandomSource source;
    RandomSource* replaced = replacedRandom.load(std::memory_order_acquire);
    return replaced ? *replaced : source;
}

struct LogState {
    std::mutex mutex;
    std::function<void(std::string_view)> sink;
};

// Never destroyed: threads may still log while the process ends.
LogState& logState() {
    static auto& state = *new LogState;
    return state;
}

struct TaskQueue {
    std::mutex mutex;
    std::vector<std::function<void()>> tasks;
};

TaskQueue& taskQueue() {
    static auto& queue = *new TaskQueue;
    return queue;
}

const std::thread::id mainThread = std::this_thread::get_id();

} // namespace

int64_t Clock::wallMicros() const {
    return microsOf(CLOCK_REALTIME);
}
int64_t Clock::steadyMicros() const {
    return steadyStart + microsOf(CLOCK_MONOTONIC);
}
int64_t Clock::bootMicros() const {
    return steadyStart + microsOf(CLOCK_BOOTTIME);
}

Clock& clock() {
    static Clock system;
    Clock* replaced = replacedClock.load(std::memory_order_acquire);
    return replaced ? *replaced : system;
}

void setClock(Clock* replacement) {
    replacedClock.store(replacement, std::memory_order_release);
}

// SplitMix64: one atomic step of the state, then a mix of it, so that threads never wait for each other.
int32_t RandomSource::random31() {
    uint64_t z = state.fetch_add(0x9e3779b97f4a7c15ULL, std::memory_order_relaxed) + 0x9e3779b97f4a7c15ULL;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ULL;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebULL;
    return static_cast<int32_t>((z ^ (z >> 31)) >> 33);
}

void RandomSource::seed(uint32_t value) {
    state.store(value, std::memory_order_relaxed);
}

uint32_t RandomSource::deviceRandom() {
    // One device for each thread: reading it is not safe from two at once.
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

void log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    std::string line(length > 0 ? static_cast<size_t>(length) + 1 : 1, '\0');
    std::vsnprintf(line.data(), line.size(), format, again);
    va_end(again);
    line.back() = '\n';

    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    std::fwrite(line.data(), 1, line.size(), stderr);
    if (state.sink)
        state.sink(std::string_view(line).substr(0, line.size() - 1));
}

void setLogSink(std::function<void(std::string_view)> sink) {
    LogState& state = logState();
    std::lock_guard lock(state.mutex);
    state.sink = std::move(sink);
}

bool isMainThread() {
    return std::this_thread::get_id() == mainThread;
}

void onMainThread(std::function<void()> task) {
    if (!task)
        return;
    TaskQueue& queue = taskQueue();
    std::lock_guard lock(queue.mutex);
    queue.tasks.push_back(std::move(task));
}

void runMainThreadTasks() {
    std::vector<std::function<void()>> due;
    {
        TaskQueue& queue = taskQueue();
        std::lock_guard lock(queue.mutex);
        due.swap(queue.tasks);
    }
    for (auto& task : due) {
        task();
        // What the task holds goes now, not after the last of them.
        task = nullptr;
    }
}

} // namespace engine
