#pragma once

#include "app_core/content/EAssetDownloadType.h"

#include <memory>
#include <string>

// One zipped package that AssetDownloadQueueV2 brings to the device.
class AssetDownloadTask {
public:
    static std::shared_ptr<AssetDownloadTask> create(const std::string& name, EAssetDownloadType type, int32_t priority,
                                                     const std::string& versionFileURL, const std::string& zipURL,
                                                     const std::string& storagePath);

    // By it the queue knows whether it has the task already.
    std::string name;
    EAssetDownloadType downloadType = EAssetDownloadType::NONE;
    // The highest starts first.
    int32_t priority = 0;
    std::string versionFileURL;
    std::string zipURL;
    // Relative to the writable directory.
    std::string storagePath;

    // The creator's own, handed back with the result.
    int64_t tag = 0;
    std::string extraInfo;
    // Nothing stays in the directory but the package's files.
    bool shouldDeletePreviousDirectory = false;

    int32_t attemptCount = 0;
    bool lastAttemptFailed = false;
    bool downloadStarted = false;
};
