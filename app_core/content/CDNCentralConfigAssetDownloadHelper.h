#pragma once

#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/Signal.h"

#include <map>
#include <memory>

class GenericFeatureConfig;

// Fetches the pictures that a feature's configuration names, once that was parsed and holds for this player, so that
// the feature shows itself only when it is complete. Main thread only.
class CDNCentralConfigAssetDownloadHelper {
public:
    // Made before the first configuration is parsed.
    static CDNCentralConfigAssetDownloadHelper& getInstance();

    // At most every half hour for each type.
    void checkAndDownloadBasePackageAsset(ECDNConfigType type);
    bool qualifiesForBasePackageAssetDownload(ECDNConfigType type) const;
    bool isBasePackageAssetDownloaded(ECDNConfigType type) const;
    bool isBasePackageAssetDownloading(ECDNConfigType type) const;

    // Null for a type that was not parsed yet.
    std::shared_ptr<GenericFeatureConfig> getConfig(ECDNConfigType type) const;
    // Unix seconds, -1 for never.
    int64_t getLastAssetDownloadCheckTimeMap(ECDNConfigType type) const;
    void setLastAssetDownloadCheckTimeMap(ECDNConfigType type, int64_t seconds);

private:
    CDNCentralConfigAssetDownloadHelper();

    std::map<ECDNConfigType, std::shared_ptr<GenericFeatureConfig>> configs;
    std::map<ECDNConfigType, int64_t> lastAssetDownloadCheckTimes;
    ScopedConnection parsedConfigs;
};
