#pragma once

#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/Signal.h"

#include <map>
#include <memory>

class GenericFeatureConfig;

// Downloads the pictures that a feature's configuration requires, once it has been parsed and applies to this player.
// Features can thus stay hidden until their pictures are complete. Main thread only.
class CDNCentralConfigAssetDownloadHelper {
public:
    // Call this before the first configuration is parsed, because the helper must be notified of each one.
    static CDNCentralConfigAssetDownloadHelper& getInstance();

    // Downloads the type's pictures if there is a new version of them. Checks each type at most every half hour.
    void checkAndDownloadBasePackageAsset(ECDNConfigType type);
    bool qualifiesForBasePackageAssetDownload(ECDNConfigType type) const;
    bool isBasePackageAssetDownloaded(ECDNConfigType type) const;
    bool isBasePackageAssetDownloading(ECDNConfigType type) const;

    // Null if the type's configuration hasn't been parsed yet.
    std::shared_ptr<GenericFeatureConfig> getConfig(ECDNConfigType type) const;
    // The time of the last check, by TimeUtils::steadySecs(), or -1 if there was none.
    int64_t getLastAssetDownloadCheckTimeMap(ECDNConfigType type) const;
    void setLastAssetDownloadCheckTimeMap(ECDNConfigType type, int64_t seconds);

private:
    CDNCentralConfigAssetDownloadHelper();

    std::map<ECDNConfigType, std::shared_ptr<GenericFeatureConfig>> configs;
    std::map<ECDNConfigType, int64_t> lastAssetDownloadCheckTimes;
    ScopedConnection parsedConfigs;
};
