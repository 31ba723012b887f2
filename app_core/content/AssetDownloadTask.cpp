#include "app_core/content/AssetDownloadTask.h"

std::shared_ptr<AssetDownloadTask> AssetDownloadTask::create(const std::string& name, EAssetDownloadType type,
                                                             int32_t priority, const std::string& versionFileURL,
                                                             const std::string& zipURL,
                                                             const std::string& storagePath) {
    auto task = std::make_shared<AssetDownloadTask>();
    task->name = name;
    task->downloadType = type;
    task->priority = priority;
    task->versionFileURL = versionFileURL;
    task->zipURL = zipURL;
    task->storagePath = storagePath;
    return task;
}
