/*
 * Looks up packaged settings in a map that is filled from the file at the first request and is
 * constant afterwards, so lookups need no lock. The names already reported as missing are the only
 * state that still changes, and they have their own mutex.
 */
#include "app_core/settings/ProtectedSettings.h"

#include "app_core/text/IniFile.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

constexpr const char* fileName = "protected.ini";

std::map<std::string, std::string> readSettings() {
    std::map<std::string, std::string> settings;
    // Section names aren't passed on, so if a key occurs twice, even in different sections, the
    // last value wins.
    IniFile::parse(engine::files::readText(fileName),
                   [&](const std::string& key, const std::string& value) { settings[key] = value; });
    return settings;
}

void noteMissing(const std::string& key) {
    static std::mutex mutex;
    static std::set<std::string> noted;
    {
        std::lock_guard lock(mutex);
        if (!noted.insert(key).second)
            return;
    }
    engine::log("%s has no %s", fileName, key.c_str());
}

} // namespace

std::string ProtectedSettings::get(const std::string& key) {
    static const std::map<std::string, std::string> settings = readSettings();
    const auto found = settings.find(key);
    if (found != settings.end())
        return found->second;
    noteMissing(key);
    return "";
}
