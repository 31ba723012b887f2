/*
 * Keeps lists of what the app did during a test, such as sounds and analytics events. The
 * functions in records add entries, but these are dropped until start() has switched recording on.
 * Tests then read the same lists through the accessors. Additions, stop marks and clearing share
 * one mutex.
 */
#include "engine/testing/Records.h"

namespace engine::testing {

namespace {

struct Kept {
    std::mutex mutex;
    std::atomic<bool> on{false};
    std::vector<PlayedSound> sounds;
    std::vector<std::string> urls;
    std::vector<JavaCall> calls;
    std::vector<AnalyticsEvent> events;
    std::vector<std::pair<std::string, std::string>> properties;
    std::vector<float> vibrations;
};

// Never destroyed, so that threads can still record while the process ends.
Kept& kept() {
    static auto& all = *new Kept;
    return all;
}

template <typename List, typename Entry>
void keep(List& list, Entry&& entry) {
    // Checked before locking, so that calls outside of tests don't wait for the mutex. Once
    // start() has set the flag, nothing resets it.
    if (!kept().on)
        return;
    std::lock_guard lock(kept().mutex);
    list.push_back(std::forward<Entry>(entry));
}

} // namespace

std::vector<PlayedSound>& sounds() {
    return kept().sounds;
}
std::vector<std::string>& openedUrls() {
    return kept().urls;
}
std::vector<JavaCall>& javaCalls() {
    return kept().calls;
}
std::vector<AnalyticsEvent>& analyticsEvents() {
    return kept().events;
}
std::vector<std::pair<std::string, std::string>>& userProperties() {
    return kept().properties;
}
std::vector<float>& vibrations() {
    return kept().vibrations;
}

namespace records {

bool isOn() {
    return kept().on;
}
void start() {
    Kept& all = kept();
    // A thread that sees the flag set waits for this lock, so its entry lands after the lists were
    // cleared.
    std::lock_guard lock(all.mutex);
    all.on = true;
    all.sounds.clear();
    all.urls.clear();
    all.calls.clear();
    all.events.clear();
    all.properties.clear();
    all.vibrations.clear();
}

void add(PlayedSound sound) {
    keep(kept().sounds, std::move(sound));
}
void soundStopped(int id) {
    std::lock_guard lock(kept().mutex);
    // A mark is never taken back, and an unknown id changes nothing.
    for (PlayedSound& sound : kept().sounds)
        sound.stopped |= sound.id == id;
}
void allSoundsStopped() {
    std::lock_guard lock(kept().mutex);
    for (PlayedSound& sound : kept().sounds)
        sound.stopped |= !sound.music;
}
void shortSoundsStopped() {
    std::lock_guard lock(kept().mutex);
    for (PlayedSound& sound : kept().sounds)
        sound.stopped |= !sound.music && !sound.loop;
}
void add(JavaCall call) {
    keep(kept().calls, std::move(call));
}
void add(AnalyticsEvent event) {
    keep(kept().events, std::move(event));
}
void addUserProperty(const std::string& key, const std::string& value) {
    keep(kept().properties, std::make_pair(key, value));
}
void addOpenedUrl(const std::string& address) {
    keep(kept().urls, address);
}
void addVibration(float seconds) {
    keep(kept().vibrations, seconds);
}

} // namespace records

} // namespace engine::testing
