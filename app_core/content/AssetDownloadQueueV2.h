#pragma once

#include "app_core/content/AssetDownloadTask.h"
#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <map>
#include <vector>

class TokenBucket;
namespace engine {
class BundleDownload;
}

// Brings zipped packages to the device, one at a time, the highest priority first. A package that the device has in its
// current version is not fetched again. Every end goes out as SignalManager::onAssetDownloadQueueV2DownloadResult: with
// -1 for success, 2 when nothing was new, and else the downloader's code. Main thread only.
class AssetDownloadQueueV2 {
public:
    using TaskPtr = std::shared_ptr<AssetDownloadTask>;

    static AssetDownloadQueueV2& inst();
    void init();

    // Starts nothing yet. Refuses a name that it has already, an address that was asked for too often, and a storage
    // path that leads out of the writable directory.
    bool checkAndAddTask(const TaskPtr& task);
    void checkAndStartNewDownload();

    TaskPtr findTask(const std::string& name, bool includeCompleted) const;
    bool isDownloading(const std::string& name, bool includeQueued) const;
    // Drops what waits.
    void clearDownloadQueue() { taskQueue.clear(); }
    void sortTaskQueue();
    bool checkRateLimitOnTaskCreation(const TaskPtr& task);

    // Forgets when packages were asked for that nobody has wanted in a week.
    void clearVersionHistoryFromPreferences();
    // The package is fetched whole at the next occasion.
    void deleteVersionForTask(const TaskPtr& task);

    void showDebugToast(const std::string& text, int level = 0) const;

private:
    AssetDownloadQueueV2();

    void doStartAssetDownloading(const TaskPtr& task);
    void onError(const TaskPtr& task, int code);
    void onSuccess(const TaskPtr& task);
    void finish(const TaskPtr& task, int result);

    int32_t versionHistoryDays = 7;
    engine::RefPtr<engine::BundleDownload> downloader;
    TaskPtr currentTask;
    std::vector<TaskPtr> taskQueue;
    std::vector<TaskPtr> completedTasks;
    // By the package's address.
    std::map<std::string, std::shared_ptr<TokenBucket>> rateLimiters;
    ScopedConnection connectivity;
};
