#pragma once

#include "app_core/content/EAssetDownloadType.h"
#include "app_core/http/GrowingPause.h"

#include <memory>
#include <string>

// A zipped package that AssetDownloadQueueV2 downloads.
class AssetDownloadTask {
public:
    static std::shared_ptr<AssetDownloadTask> create(const std::string& name, EAssetDownloadType type, int32_t priority,
                                                     const std::string& versionFileURL, const std::string& zipURL,
                                                     const std::string& storagePath);

    // Identifies the task. The queue refuses a name that is already waiting or being downloaded.
    std::string name;
    EAssetDownloadType downloadType = EAssetDownloadType::NONE;
    // The task with the highest priority starts first.
    int32_t priority = 0;
    std::string versionFileURL;
    std::string zipURL;
    // The folder into which the package is unpacked, relative to the writable directory.
    std::string storagePath;

    // Set by the task's creator. `tag` and `extraInfo` are sent back with the result.
    int64_t tag = 0;
    std::string extraInfo;
    // If true, all files in storagePath that aren't part of the package are deleted.
    bool shouldDeletePreviousDirectory = false;

    int32_t attemptCount = 0;
    bool lastAttemptFailed = false;
    bool downloadStarted = false;
    // The pause before the task is started again if the server hasn't responded.
    GrowingPause pause = {};
};
