#pragma once

#include "engine/core/Clock.h"
#include "engine/core/RandomSource.h"

#include <cstdint>
#include <functional>
#include <string_view>

// Time, random numbers, the log and tasks for the main thread. Thread-safe.
namespace engine {

Clock& clock();
// Replaces the clock of the whole process, or restores the system's if null. The caller must keep the clock alive.
void setClock(Clock* replacement);

// Returns a random number from 0 to 2^31 - 1.
int32_t random31();
// Sets the seed of the random numbers. Affects only sources that tests set with setRandom(), since the game's own
// source ignores it.
void seedRandom(uint32_t seed);
// Returns 32 bits from the system's random device, for secrets and for seeding generators.
uint32_t deviceRandom();
// Replaces the source of random31() and deviceRandom() for the whole process, or restores the system's if null. The
// caller must keep the source alive.
void setRandom(RandomSource* replacement);

// Writes a line of any length. Pass text from outside as an argument, never as the format.
void log(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Passes every line to the sink too, in order and one at a time. The sink itself must not log. An empty function
// removes it.
void setLogSink(std::function<void(std::string_view)> sink);

bool isMainThread();
// Called when the app is launched. Before that, the main thread is the one that loaded the library. On phones, that's a
// thread of Java, which doesn't run the game.
void becomeMainThread();
// Runs the task on the main thread before the next frame, in the order of posting. Tasks also run while the app is in
// the background, where there are no frames. A task that uses a node must hold it in a RefPtr, and do nothing if the
// node is no longer running.
void onMainThread(std::function<void()> task);
// Called by the frame loop. Runs the tasks that were posted before this call.
void runMainThreadTasks();
bool hasMainThreadTasks();

} // namespace engine
