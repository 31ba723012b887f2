#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace engine {

// Permanent storage for small values by key. They're kept as text and converted when read: the int 7 reads as "7" and
// as true. If a value can't be converted, the fallback is returned. The game stores 64-bit numbers as decimal text.
// Thread-safe.
class Store {
public:
    bool getBool(const std::string& key, bool fallback = false) const;
    int32_t getInt(const std::string& key, int32_t fallback = 0) const;
    std::string getString(const std::string& key, const std::string& fallback = "") const;
    void setBool(const std::string& key, bool value);
    void setInt(const std::string& key, int32_t value);
    void setString(const std::string& key, const std::string& value);
    bool has(const std::string& key) const;
    std::vector<std::string> keysWith(const std::string& prefix) const;
    void remove(const std::string& key);

    // Writes the changes since the last flush to the file. Without this call, they are lost if the app is killed.
    void flush();
    // Waits until everything that was flushed is on the disk, so that it survives a power cut. The system may otherwise
    // write it half a minute later. Meanwhile, other threads can use the store. Returns false if that failed, if the
    // last flush did, or while changes are held.
    bool sync();
    // Saves related changes atomically, such as a prize and the fact that it was claimed. After hold(), flush() writes
    // nothing. release() then writes all changes. If hold() was called several times, only the last release() writes.
    // Main thread only.
    void hold();
    void release();
    // Returns whether the last write or sync failed, most likely because the disk is full. The next one tries again.
    bool wasRefused() const;
    // Deletes all values, also on disk.
    void wipe();

private:
    friend Store& store();
    friend void dropStore();
    Store() = default;

    void load() const;
    void write();
    // Adds the changed keys to the file. Returns false if that fails.
    bool append(const std::string& path);

    mutable std::mutex mutex;
    mutable std::map<std::string, std::string> values;
    mutable bool loaded = false;
    // Changed and removed keys that aren't on disk yet.
    std::set<std::string> changed;
    int holds = 0;
    // The number of writes to the file in this run, how many of them are on the disk, and which one last replaced or
    // deleted the file. Reading the file counts as a replacement, since an earlier run may have left one that isn't on
    // the disk.
    mutable int64_t writes = 0;
    int64_t syncedWrites = 0;
    mutable int64_t lastReplacement = 0;
    // The path of the file that changes can be appended to. Empty if the file must be rewritten first.
    mutable std::string growing;
    // The file has damaged lines or can't be read. Before the next write, it's kept under another name.
    mutable bool damaged = false;
    bool refused = false;
    // The size of the changes that were appended to the file since it was last rewritten as a single line. If it's too
    // large, the next flush rewrites the file.
    mutable size_t addedBytes = 0;
};

Store& store();
// Discards changes that weren't flushed. The next access reads the file again.
void dropStore();

} // namespace engine
