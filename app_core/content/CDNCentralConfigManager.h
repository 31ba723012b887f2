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

// Keeps the configurations that features get from the content network: each day a central package tells where the
// package of every type lies. When a file was refreshed, or could not be, SignalManager::onRestServerDataChange says so
// with the data type CDN_CONFIG and the type as sub-type; the feature then reads its file again. Main thread only.
class CDNCentralConfigManager {
public:
    static CDNCentralConfigManager& getInstance();

    // Fetches what is due: called when the menu opens, the app comes back, a countdown ends.
    void checkAndDownloadCentralConfig();
    // For a screen that needs one type now. The central package goes first when it is due.
    void checkAndDownloadDependentConfig(ECDNConfigType type);
    // True when the type was due, whatever the queue said to it.
    bool checkAndDownloadConfig(ECDNConfigType type);
    void checkAndDownloadAllDependentConfigs();

    // Null for a type that this edition does not fetch.
    std::shared_ptr<RestAPIDataState> getDataState(ECDNConfigType type) const;

    // Where the file of that type lies, enciphered, once it was downloaded. Below the writable directory.
    std::string getLocalPathForJsonEncryptedFile(ECDNConfigType type, const std::string& suffix) const;
    std::string getLocalPathDirectory(ECDNConfigType type) const;
    std::string getZipURLFromDayIndex(int64_t day) const;
    std::string getConfigURLForType(ECDNConfigType type) const;
    // Days by the server's clock.
    int64_t getDaysSinceEpoch(int64_t seconds) const;

    void invalidateCentralConfig();
    void invalidateDependentConfigs();
    // False when a file of the type was damaged on the device, or all are gone.
    bool areFilesWhole(ECDNConfigType type) const;
    void parseCentralConfig();
    // Makes packages be fetched whole again: the central ones of the past days, and those of all other types.
    void clearAssetDownloadHistory(bool clearCentral, bool clearDependents);
    std::shared_ptr<AssetDownloadTask> createAssetDownloadTask(int64_t day, ECDNConfigType type) const;
    void showDebugToast(const std::string& text) const;

private:
    CDNCentralConfigManager();

    void addState(ECDNConfigType type, int64_t refreshMs);
    void onDownloadResult(int result, int downloadType, int64_t tag);

    std::shared_ptr<CDNCentralConfig> centralConfig;
    // In the order in which they are fetched.
    std::vector<ECDNConfigType> dependentConfigTypes;
    std::map<ECDNConfigType, std::shared_ptr<RestAPIDataState>> dataStates;
    // Of the last download.
    int64_t dayIndex = -1;
    ScopedConnection downloadResults;
    ScopedConnection configUpdates;
};
