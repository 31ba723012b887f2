#include "engine/store/Store.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <charconv>

namespace engine {

namespace {

// The file with the stored values. Each line is a JSON object. The first has all values. Each flush appends a line with
// the changed ones, where null stands for a removed value.
constexpr const char* fileName = "store.json";
// If more bytes than this follow the first line, the file is rewritten. The game stands still meanwhile, so that's done
// as early as possible at the start, but rarely later.
constexpr size_t maxAddedAtStart = 64 * 1024;
constexpr size_t maxAdded = 1024 * 1024;

std::string filePath() {
    return files::writablePath() + fileName;
}

// Keeps a copy of a damaged file, since somebody may still recover its content. The original stays in case the app is
// killed now. If the file can't be read at all, it's renamed instead. Returns false if there is no room for the copy.
bool keepAside(const std::string& path) {
    const std::string kept = path + ".damaged";
    std::error_code error;
    std::filesystem::remove_all(kept, error);
    const std::string text = files::readText(path);
    if (text.empty())
        std::filesystem::rename(path, kept, error);
    else if (!files::writeText(kept, text))
        return false;
    warn("store: the damaged file is kept as %s", kept.c_str());
    return true;
}

class Line {
public:
    Line() { writer.StartObject(); }
    void add(const std::string& key, const std::string* value) {
        writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
        value ? writer.String(*value) : writer.Null();
    }
    std::string end() {
        writer.EndObject();
        return std::string(buffer.GetString(), buffer.GetSize()) + "\n";
    }

private:
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer{buffer};
};

std::optional<int32_t> toInt(const std::string& text) {
    int32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

} // namespace

bool Store::getBool(const std::string& key, bool fallback) const {
    std::lock_guard lock(mutex);
    load();
    const auto found = values.find(key);
    if (found == values.end())
        return fallback;
    if (found->second == "true" || found->second == "false")
        return found->second == "true";
    const std::optional<int32_t> number = toInt(found->second);
    return number ? *number != 0 : fallback;
}

int32_t Store::getInt(const std::string& key, int32_t fallback) const {
    std::lock_guard lock(mutex);
    load();
    const auto found = values.find(key);
    if (found == values.end())
        return fallback;
    if (found->second == "true" || found->second == "false")
        return found->second == "true" ? 1 : 0;
    return toInt(found->second).value_or(fallback);
}

std::string Store::getString(const std::string& key, const std::string& fallback) const {
    std::lock_guard lock(mutex);
    load();
    const auto found = values.find(key);
    return found == values.end() ? fallback : found->second;
}

void Store::setBool(const std::string& key, bool value) {
    setString(key, value ? "true" : "false");
}

void Store::setInt(const std::string& key, int32_t value) {
    setString(key, std::to_string(value));
}

void Store::setString(const std::string& key, const std::string& value) {
    std::lock_guard lock(mutex);
    load();
    const auto [entry, added] = values.try_emplace(key, value);
    if (!added && entry->second == value)
        return;
    entry->second = value;
    changed.insert(key);
}

bool Store::has(const std::string& key) const {
    std::lock_guard lock(mutex);
    load();
    return values.contains(key);
}

std::vector<std::string> Store::keysWith(const std::string& prefix) const {
    std::lock_guard lock(mutex);
    load();
    std::vector<std::string> keys;
    for (auto entry = values.lower_bound(prefix); entry != values.end() && entry->first.starts_with(prefix); ++entry)
        keys.push_back(entry->first);
    return keys;
}

void Store::remove(const std::string& key) {
    std::lock_guard lock(mutex);
    load();
    if (values.erase(key) > 0)
        changed.insert(key);
}

void Store::flush() {
    std::lock_guard lock(mutex);
    if (holds == 0)
        write();
}

bool Store::sync() {
    std::unique_lock lock(mutex);
    if (refused && holds == 0)
        write();
    const int64_t latest = writes;
    if (syncedWrites < latest) {
        const std::string path = filePath();
        lock.unlock();
        bool isSynced = !files::exists(path) || files::syncFile(path);
        lock.lock();
        // If the file was replaced, also meanwhile, its directory decides which of the two files survives a power cut.
        if (isSynced && syncedWrites < lastReplacement) {
            lock.unlock();
            isSynced = files::syncDirectory(files::writablePath());
            lock.lock();
        }
        if (isSynced) {
            syncedWrites = std::max(syncedWrites, latest);
        } else {
            // The system may have dropped what it couldn't write, although the next sync would succeed. So the next
            // flush or sync rewrites the file.
            refused = true;
            growing.clear();
        }
    }
    return !refused && holds == 0;
}

void Store::hold() {
    std::lock_guard lock(mutex);
    ++holds;
}

void Store::release() {
    std::lock_guard lock(mutex);
    if (--holds == 0)
        write();
}

void Store::write() {
    // If a sync has failed after dropStore(), the values aren't in memory.
    load();
    if (changed.empty() && !refused)
        return;
    const std::string path = filePath();
    const bool canGrow = growing == path;
    if (canGrow && addedBytes < maxAdded && append(path))
        return;

    Line all;
    for (const auto& [key, value] : values)
        all.add(key, &value);
    damaged = damaged && !keepAside(path);
    if (!damaged && files::writeText(path, all.end())) {
        refused = false;
        growing = path;
        lastReplacement = ++writes;
        addedBytes = 0;
        changed.clear();
        return;
    }
    // On a nearly full device, there can still be room for the changes alone. Don't try the whole file each time.
    addedBytes = maxAdded - maxAddedAtStart;
    refused = !canGrow || !append(path);
}

bool Store::append(const std::string& path) {
    Line line;
    for (const std::string& key : changed) {
        const auto found = values.find(key);
        line.add(key, found == values.end() ? nullptr : &found->second);
    }
    const std::string text = line.end();
    ++writes;
    if (!files::appendText(path, text))
        return false;
    refused = false;
    addedBytes += text.size();
    changed.clear();
    return true;
}

bool Store::wasRefused() const {
    std::lock_guard lock(mutex);
    return refused;
}

void Store::wipe() {
    std::lock_guard lock(mutex);
    values.clear();
    loaded = true;
    damaged = false;
    refused = false;
    changed.clear();
    growing.clear();
    files::removeFile(fileName);
    lastReplacement = ++writes;
}

void Store::load() const {
    if (loaded)
        return;
    loaded = true;
    lastReplacement = ++writes;
    values.clear();
    growing.clear();
    std::string text = files::readText(filePath());
    // Some file systems leave zeros where a power cut came before the disk had everything. Ignore all that follows: it
    // may say that a reward was collected whose chips are lost.
    if (const size_t gap = text.find('\0', text.find('\n')); gap != std::string::npos)
        text.resize(gap + 1);
    damaged = text.empty() && files::exists(filePath()) && files::sizeOf(filePath()) != 0;
    if (damaged)
        warn("store: cannot read %s", fileName);
    size_t end = 0;
    for (size_t at = 0; at < text.size(); at = end + 1) {
        end = std::min(text.find('\n', at), text.size());
        rapidjson::Document line;
        if (line.Parse(text.data() + at, end - at).HasParseError() || !line.IsObject()) {
            // If the app was killed while writing, the last line is incomplete. That change is ignored.
            const bool isCutShort = at > 0 && end == text.size();
            warn("store: %s is damaged%s", fileName, isCutShort ? " at its end" : "");
            damaged |= !isCutShort;
            continue;
        }
        for (const auto& [name, value] : line.GetObject()) {
            const std::string key(name.GetString(), name.GetStringLength());
            if (value.IsString())
                values[key].assign(value.GetString(), value.GetStringLength());
            else
                values.erase(key);
        }
    }
    if (text.ends_with('\n') && !damaged) {
        growing = filePath();
        addedBytes = text.size() - text.find('\n') - 1;
        if (addedBytes >= maxAddedAtStart)
            addedBytes = maxAdded;
    }
}

Store& store() {
    static auto& kept = *new Store;
    return kept;
}

void dropStore() {
    Store& kept = store();
    std::lock_guard lock(kept.mutex);
    kept.values.clear();
    kept.loaded = false;
    kept.changed.clear();
    kept.growing.clear();
    kept.refused = false;
}

} // namespace engine
