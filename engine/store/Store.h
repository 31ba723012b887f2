#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <set>
#include <string>

namespace engine {

// Small values by key that survive a restart. Kept as text and converted on reading: 7 written as int reads as "7" and
// as true; what does not convert gives the default. 64-bit numbers are decimal text, made by the game. Any thread.
class Store {
public:
    bool getBool(const std::string& key, bool fallback = false) const;
    int32_t getInt(const std::string& key, int32_t fallback = 0) const;
    std::string getString(const std::string& key, const std::string& fallback = "") const;
    void setBool(const std::string& key, bool value);
    void setInt(const std::string& key, int32_t value);
    void setString(const std::string& key, const std::string& value);
    bool has(const std::string& key) const;
    void remove(const std::string& key);

    // To disk: what was flushed is there after the process was killed. Costs no more than what changed.
    void flush();
    // While it is held, every flush waits; the last release writes what changed as one line. For changes of the main
    // thread that belong together.
    void hold();
    void release();
    // The disk did not take the last write, most likely for want of room. What changed is written with the next change.
    bool wasRefused() const;
    // Forgets everything, on the disk too.
    void wipe();

private:
    friend Store& store();
    friend void dropStore();
    Store() = default;

    void load() const;
    void write();

    mutable std::mutex mutex;
    mutable std::map<std::string, std::string> values;
    mutable bool loaded = false;
    // Keys that the disk doesn't know yet, removed ones included.
    std::set<std::string> changed;
    int holds = 0;
    // The file to which changes can be added; empty when the next flush writes it anew.
    mutable std::string growing;
    // The file holds damaged lines, or can't be read: it is kept aside before the next write.
    mutable bool damaged = false;
    bool refused = false;
    // Behind its first line.
    mutable size_t addedBytes = 0;
};

Store& store();
// The next access reads the disk again; what was not flushed is lost.
void dropStore();

} // namespace engine
