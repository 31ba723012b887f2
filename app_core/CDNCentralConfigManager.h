#pragma once

#include "app_core/ECDNConfigType.h"

// The configurations that features get from the content network.
class CDNCentralConfigManager {
public:
    static CDNCentralConfigManager& getInstance();

    // Where the file of that type lies, enciphered, once it was downloaded. Below the writable directory.
    std::string getLocalPathForJsonEncryptedFile(ECDNConfigType type, const std::string& suffix) const;

private:
    CDNCentralConfigManager() = default;
};
