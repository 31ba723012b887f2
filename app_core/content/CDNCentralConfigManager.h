#pragma once

#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/Signal.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class AssetDownloadTask;
class CDNCentralConfig;
class RestAPIDataState;

// Downloads the configuration files of features from the CDN. Each day, there is a new central package with the
// addresses of all other packages. After each attempt to refresh a file, SignalManager::onRestServerDataChange is
// emitted, with data type CDN_CONFIG and the ECDNConfigType as sub-type. The feature then reads its file again. Main
// thread only.
class CDNCentralConfigManager {
public:
    static CDNCentralConfigManager& getInstance();

    // Downloads the central package if it needs a refresh, and then all others that do. Called when the menu opens,
    // when the player returns to the app, and when a countdown ends.
    void checkAndDownloadCentralConfig();
    // For players who are at a table at midnight. Calls checkAndDownloadCentralConfig() once on each new day, however
    // often it is called.
    void checkForNewDay();
    // Downloads one type's package if it needs a refresh, for a screen that shows it now. If the central package needs
    // a refresh, it is downloaded first.
    void checkAndDownloadDependentConfig(ECDNConfigType type);
    // Downloads the type's package if it needs a refresh. Returns whether it needed one, even if the download queue has
    // rejected the download.
    bool checkAndDownloadConfig(ECDNConfigType type);
    void checkAndDownloadAllDependentConfigs();

    // Null if this edition doesn't use the type.
    std::shared_ptr<RestAPIDataState> getDataState(ECDNConfigType type) const;

    // The path of a downloaded file, which is encrypted. Relative to the writable directory. The suffix selects one of
    // the files of a package, and is empty if there is only one.
    std::string getLocalPathForJsonEncryptedFile(ECDNConfigType type, const std::string& suffix) const;
    std::string getLocalPathDirectory(ECDNConfigType type) const;
    std::string getZipURLFromDayIndex(int64_t day) const;
    std::string getConfigURLForType(ECDNConfigType type) const;
    int64_t getDaysSinceEpoch(int64_t seconds) const;

    void invalidateCentralConfig();
    void invalidateDependentConfigs();
    // Returns false if a file of the type is damaged, or if there are none.
    bool areFilesWhole(ECDNConfigType type) const;
    void parseCentralConfig();
    // Deletes the stored versions of packages, so that they are downloaded again in full if requested. clearCentral is
    // for the central packages of past days, clearDependents for those of all other types.
    void clearAssetDownloadHistory(bool clearCentral, bool clearDependents);
    std::shared_ptr<AssetDownloadTask> createAssetDownloadTask(int64_t day, ECDNConfigType type) const;
    void showDebugToast(const std::string& text) const;

private:
    CDNCentralConfigManager();

    void addState(ECDNConfigType type, int64_t refreshMs);
    void onDownloadResult(int result, int downloadType, int64_t tag);
    // Called when the connection is restored or an outage of the server is over. Otherwise, a package whose download
    // failed would be missing until its next regular refresh, up to six hours later.
    void retryFailedDownloads();

    std::shared_ptr<CDNCentralConfig> centralConfig;
    // All types that this edition uses, except the central package, in the order in which they are downloaded.
    std::vector<ECDNConfigType> dependentConfigTypes;
    std::map<ECDNConfigType, std::shared_ptr<RestAPIDataState>> dataStates;
    // The day on which the central package was last requested, in days since 1970. On a later day it is outdated,
    // because there is a new one each day.
    int64_t dayIndex = -1;
    ScopedConnection downloadResults;
    ScopedConnection configUpdates;
    ScopedConnection outages;
    ScopedConnection connectivity;
};
