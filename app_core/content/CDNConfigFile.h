#pragma once

#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Json.h"

#include <memory>
#include <stdexcept>

// A feature's configuration file as it was last fetched. Empty without one.
inline std::string readCDNConfigText(ECDNConfigType type) {
    return ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(type, ""));
}

// Reads a feature's configuration file, as it was last fetched, into `config`. Without a file, or with one that the
// feature refuses, the present configuration stays. False when the file holds something of a wrong type. What the
// configuration needs besides its document follows.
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
