/*
 * Builds the path of an encrypted configuration file from its type and a suffix.
 */
#include "app_core/CDNCentralConfigManager.h"

// Missing: the downloads.

CDNCentralConfigManager& CDNCentralConfigManager::getInstance() {
    static CDNCentralConfigManager instance;
    return instance;
}

// The type's name is both folder and file name: "abc" with "_2" ends in
// "abc/abc_2.json.encrypted".
std::string CDNCentralConfigManager::getLocalPathForJsonEncryptedFile(ECDNConfigType type,
                                                                      const std::string& suffix) const {
    const std::string name = ECDNConfigType_toString(type);
    return "cdn_others/cdn_configs/" + name + "/" + name + suffix + ".json.encrypted";
}
