#pragma once

#include "engine/core/Clock.h"
#include "engine/core/RandomSource.h"

#include <cstdint>
#include <functional>
#include <string_view>

// Time, chance, the log and the way to the main thread. All of it works from any thread.
namespace engine {

Clock& clock();
// Puts another clock in place for the whole process; null brings the system's back. The caller keeps it alive.
void setClock(Clock* replacement);

// 0 to 2^31 - 1.
int32_t random31();
void seedRandom(uint32_t seed);
// 32 bits of the system's random device, for seeding generators and for secrets.
uint32_t deviceRandom();
// Replaces both for the whole process; null brings the system's back. The caller keeps it alive.
void setRandom(RandomSource* replacement);

// Writes one line, of any length. Text from outside comes as an argument, never as the format.
void log(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Gets every line as well, in order, one at a time; an empty function ends it. The sink must not log.
void setLogSink(std::function<void(std::string_view)> sink);

bool isMainThread();
// Runs the task on the main thread before the next frame, in the order of posting; soon also while the app lies in the
// background and has no frames. A task that touches a node holds it in a RefPtr and does nothing when it is no longer
// running.
void onMainThread(std::function<void()> task);
// For the frame loop: runs what was posted before this call.
void runMainThreadTasks();
bool hasMainThreadTasks();

} // namespace engine
