#include "engine/store/Store.h"

#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"

#include <charconv>

namespace engine {

namespace {

constexpr const char* fileName = "store.json";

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
    changed = true;
}

bool Store::has(const std::string& key) const {
    std::lock_guard lock(mutex);
    load();
    return values.contains(key);
}

void Store::remove(const std::string& key) {
    std::lock_guard lock(mutex);
    load();
    changed |= values.erase(key) > 0;
}

void Store::flush() {
    std::lock_guard lock(mutex);
    if (!changed)
        return;
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    writer.StartObject();
    for (const auto& [key, value] : values) {
        writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
        writer.String(value);
    }
    writer.EndObject();
    if (files::writeText(fileName, {buffer.GetString(), buffer.GetSize()}))
        changed = false;
}

void Store::wipe() {
    std::lock_guard lock(mutex);
    values.clear();
    loaded = true;
    changed = false;
    files::removeFile(fileName);
}

void Store::load() const {
    if (loaded)
        return;
    loaded = true;
    values.clear();
    const std::string text = files::readText(files::writablePath() + fileName);
    rapidjson::Document document;
    if (text.empty())
        return;
    if (document.Parse(text).HasParseError() || !document.IsObject()) {
        log("store: %s is damaged and starts empty", fileName);
        return;
    }
    for (const auto& member : document.GetObject()) {
        if (member.value.IsString())
            values.emplace(member.name.GetString(),
                           std::string(member.value.GetString(), member.value.GetStringLength()));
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
    kept.changed = false;
}

} // namespace engine
