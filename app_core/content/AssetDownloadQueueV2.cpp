#include "app_core/content/AssetDownloadQueueV2.h"

#include "app_core/content/AssetDownloadHistoryJsonWrapper.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/TokenBucket.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/http/BundleDownload.h"

using engine::BundleDownload;

namespace {

// Each package can be requested six times at once, then once every 15 minutes.
constexpr int64_t microsPerOffer = 900'000'000;
constexpr int64_t offersAtOnce = 6;
constexpr int32_t mostAttempts = 3;
constexpr int64_t secondsPerDay = 86400;
constexpr int downloaded = -1;

} // namespace

AssetDownloadQueueV2& AssetDownloadQueueV2::inst() {
    static auto& instance = *new AssetDownloadQueueV2;
    return instance;
}

AssetDownloadQueueV2::AssetDownloadQueueV2() {
    init();
}

void AssetDownloadQueueV2::init() {
    connectivity = SignalManager::OnInternetConnectionStateChanged.connect([this](bool connected) {
        if (connected)
            showDebugToast("AssetDownloadQueueV2::Internet connection changed");
    });
}

bool AssetDownloadQueueV2::checkAndAddTask(const TaskPtr& task) {
    if (!ZvFileUtils::isStoragePathAllowed(task->storagePath) ||
        (task->shouldDeletePreviousDirectory && ZvFileUtils::holdsPlayersFiles(task->storagePath))) {
        engine::log("AssetDownloadQueueV2 :: refused the storage path \"%s\"", task->storagePath.c_str());
        return false;
    }
    if (findTask(task->name, false))
        return false;
    if (!checkRateLimitOnTaskCreation(task)) {
        showDebugToast("ERROR : Rate Limit Applied : \n" + task->zipURL);
        return false;
    }
    // Remove earlier tasks that would later overwrite this package with an outdated one. Compare the folders too, since
    // the name can change: the central configuration has a new one each day.
    std::erase_if(unansweredTasks, [&task](const TaskPtr& earlier) {
        return earlier->name == task->name || earlier->storagePath == task->storagePath;
    });
    AssetDownloadHistoryJsonWrapper::getInstance().updateTimestampForURL(task->zipURL);
    taskQueue.push_back(task);
    return true;
}

bool AssetDownloadQueueV2::checkRateLimitOnTaskCreation(const TaskPtr& task) {
    if (!task || task->zipURL.empty())
        return false;
    std::shared_ptr<TokenBucket>& limiter = rateLimiters[task->zipURL];
    if (!limiter)
        limiter = std::make_shared<TokenBucket>(microsPerOffer, offersAtOnce);
    return limiter->consume(1);
}

AssetDownloadQueueV2::TaskPtr AssetDownloadQueueV2::findTask(const std::string& name, bool includeCompleted) const {
    const auto findIn = [&](const std::vector<TaskPtr>& tasks) {
        const auto found = std::ranges::find(tasks, name, [](const TaskPtr& task) { return task->name; });
        return found == tasks.end() ? nullptr : *found;
    };
    if (const TaskPtr waiting = findIn(taskQueue))
        return waiting;
    if (const TaskPtr completed = includeCompleted ? findIn(completedTasks) : nullptr)
        return completed;
    return currentTask && currentTask->name == name ? currentTask : nullptr;
}

bool AssetDownloadQueueV2::isDownloading(const std::string& name, bool includeQueued) const {
    const TaskPtr task = findTask(name, false);
    return task && (includeQueued || task->downloadStarted);
}

void AssetDownloadQueueV2::sortTaskQueue() {
    std::ranges::stable_sort(taskQueue, std::greater(), [](const TaskPtr& task) { return task->priority; });
}

void AssetDownloadQueueV2::checkAndStartNewDownload() {
    if (currentTask)
        return;
    sortTaskQueue();
    const auto next = std::ranges::find_if(taskQueue, [](const TaskPtr& task) {
        return task->attemptCount < mostAttempts && !task->zipURL.empty() && !task->versionFileURL.empty();
    });
    if (next == taskQueue.end())
        return;
    currentTask = *next;
    taskQueue.erase(next);
    ++currentTask->attemptCount;
    currentTask->downloadStarted = true;
    doStartAssetDownloading(currentTask);
}

void AssetDownloadQueueV2::retryUnanswered() {
    for (const TaskPtr& task : std::exchange(unansweredTasks, {})) {
        if (task->pause.isOver()) {
            task->attemptCount = 0;
            taskQueue.push_back(task);
        } else {
            unansweredTasks.push_back(task);
        }
    }
    checkAndStartNewDownload();
}

void AssetDownloadQueueV2::clearDownloadQueue() {
    taskQueue.clear();
    unansweredTasks.clear();
}

void AssetDownloadQueueV2::doStartAssetDownloading(const TaskPtr& task) {
    const std::string directory = engine::files::writablePath() + task->storagePath;
    engine::files::makeDirectory(directory);
    showDebugToast("checking download : \n" + task->zipURL);
    downloader = BundleDownload::create(
        task->zipURL, task->versionFileURL, directory, [this, task](int code) { onError(task, code); },
        [this](float percent) {
            const int whole = static_cast<int>(percent);
            if (whole % 10 == 1)
                showDebugToast("download progress : " + Utils::intToString(whole));
        },
        [this, task] { onSuccess(task); });
    downloader->setEmptyFirst(task->shouldDeletePreviousDirectory);
    downloader->start();
}

void AssetDownloadQueueV2::onError(const TaskPtr& task, int code) {
    task->lastAttemptFailed = code != BundleDownload::sameVersion;
    if (task->lastAttemptFailed) {
        showDebugToast("download error:" + Utils::intToString(code) + "\n" + task->zipURL);
    } else {
        const std::string text = "download not required : " + task->zipURL + ",  version : " + downloader->version();
        showDebugToast(text);
        engine::log("AssetDownloadQueueV2 :: %s", text.c_str());
    }
    finish(task, code);
}

void AssetDownloadQueueV2::onSuccess(const TaskPtr& task) {
    completedTasks.push_back(task);
    task->lastAttemptFailed = false;
    const std::string text = "download success : \n" + task->zipURL;
    engine::log("AssetDownloadQueueV2 :: %s", text.c_str());
    showDebugToast(text);
    finish(task, downloaded);
}

// Resets currentTask before emitting the result, because listeners may add and start tasks.
void AssetDownloadQueueV2::finish(const TaskPtr& task, int result) {
    currentTask = nullptr;
    task->downloadStarted = false;
    if (result == BundleDownload::NO_ANSWER) {
        task->pause.beginLonger();
        unansweredTasks.push_back(task);
    }
    SignalManager::onAssetDownloadQueueV2DownloadResult(result, static_cast<int>(task->downloadType), task->zipURL,
                                                        task->tag, task->extraInfo);
    checkAndStartNewDownload();
}

void AssetDownloadQueueV2::clearVersionHistoryFromPreferences() {
    AssetDownloadHistoryJsonWrapper& history = AssetDownloadHistoryJsonWrapper::getInstance();
    const std::map<std::string, int64_t> known = history.zipURLToTimestampMap;
    for (const auto& [address, seconds] : known) {
        if (GameClock::secondsSince(seconds) > versionHistoryDays * secondsPerDay)
            history.deleteZipUrlInfo(address);
    }
}

void AssetDownloadQueueV2::deleteVersionForTask(const TaskPtr& task) {
    BundleDownload::create(task->zipURL, task->versionFileURL, engine::files::writablePath() + task->storagePath,
                           nullptr, nullptr, nullptr)
        ->forgetVersion();
}

void AssetDownloadQueueV2::showDebugToast(const std::string& text, int) const {
    if (!AppConfig::Ins().qaInterfaceEnabled())
        return;
    engine::onMainThread([text] {
        engine::log("AssetDownloadQueueV2::showDebugToast: %s", text.c_str());
        SignalManager::showToast(text);
    });
}
