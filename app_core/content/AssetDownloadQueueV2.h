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

// Downloads zipped packages, one at a time, the highest priority first. A package is skipped if the device already has
// its current version. Each result is announced by SignalManager::onAssetDownloadQueueV2DownloadResult: -1 for success,
// BundleDownload::sameVersion if there was nothing new, otherwise the error code. If the server didn't respond, the
// task is kept and started again later. Main thread only.
class AssetDownloadQueueV2 {
public:
    using TaskPtr = std::shared_ptr<AssetDownloadTask>;

    static AssetDownloadQueueV2& inst();
    void init();

    // Adds a task without starting it. Returns false if there already is a task with this name, if the address was
    // requested too often, or if the storage path is unsafe: outside the writable directory, or a folder with the
    // player's files that would be emptied first.
    bool checkAndAddTask(const TaskPtr& task);
    void checkAndStartNewDownload();
    // Starts the tasks again to which the server didn't respond, each after its own pause.
    void retryUnanswered();

    TaskPtr findTask(const std::string& name, bool includeCompleted) const;
    bool isDownloading(const std::string& name, bool includeQueued) const;
    // Removes the waiting tasks. A running download continues.
    void clearDownloadQueue();
    void sortTaskQueue();
    bool checkRateLimitOnTaskCreation(const TaskPtr& task);

    // Removes packages that weren't requested for a week from the history of requests.
    void clearVersionHistoryFromPreferences();
    // Makes the next download fetch the whole package, even if the version is the same.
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
    std::vector<TaskPtr> unansweredTasks;
    // These limit how often each package can be requested. Keyed by the package's address.
    std::map<std::string, std::shared_ptr<TokenBucket>> rateLimiters;
    ScopedConnection connectivity;
};
