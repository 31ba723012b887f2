#pragma once

#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Json.h"

#include <memory>
#include <stdexcept>

// Returns the content of a feature's downloaded configuration file, or an empty string if there is none.
inline std::string readCDNConfigText(ECDNConfigType type) {
    return ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(type, ""));
}

// Reads a feature's downloaded configuration file into `config`. If there is no file, or the feature rejects it,
// `config` stays unchanged. Returns false if the file contains a value of the wrong type. `args` are passed on to
// Config::createFromJsonObject.
template <typename Config, typename... Args>
bool readCDNConfigFile(ECDNConfigType type, std::shared_ptr<Config>& config, const Args&... args) {
    const std::string text = readCDNConfigText(type);
    if (text.empty())
        return true;
    try {
        rapidjson::Document document;
        document.Parse(text.c_str());
        if (const auto fresh = Config::createFromJsonObject(document, args...))
            config = fresh;
        return true;
    } catch (const std::logic_error&) {
        return false;
    }
}
