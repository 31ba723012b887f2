#pragma once

#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/EncryptionUtils.h"
#include "engine/files/Files.h"

// Installs a configuration as if it had just been downloaded from the content network.
inline void placeConfig(ECDNConfigType type, const std::string& text) {
    // The app adds this search path at its start.
    engine::files::addSearchPath(engine::files::writablePath(), true);
    const CDNCentralConfigManager& network = CDNCentralConfigManager::getInstance();
    engine::files::makeDirectory(engine::files::writablePath() + network.getLocalPathDirectory(type));
    engine::files::writeText(engine::files::writablePath() + network.getLocalPathForJsonEncryptedFile(type, ""),
                             EncryptionUtils::getCipheredValue(text, ProtectedSettings::get("file_key"), ""));
    if (const auto state = network.getDataState(type)) {
        state->successFullyFetched();
    } else {
        RestAPIDataState fetched(RestAPIDataState::CDN_CONFIG, 1000, static_cast<int64_t>(type));
        fetched.successFullyFetched();
    }
}
