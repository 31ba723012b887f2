#include "app_core/content/FullResourceDownloadManager.h"

#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/settings/GameUserPreferences.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr const char* defaultAddress = "127.0.0.1";
constexpr const char* defaultPort = "8888";
constexpr const char* storagePath = "downloaded_resources";
constexpr int32_t resourcePriority = 22;

std::string storedOr(const char* key, const char* fallback) {
    const std::string stored = GameUserPreferences::Inst().getStringForKey(key, "");
    return stored.empty() ? fallback : stored;
}

} // namespace

FullResourceDownloadManager& FullResourceDownloadManager::getInstance() {
    static FullResourceDownloadManager instance;
    return instance;
}

void FullResourceDownloadManager::startDownload() {
    clearDownloadVersion();
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    queue.clearDownloadQueue();
    queue.checkAndAddTask(createDownloadTask());
    queue.checkAndStartNewDownload();
}

void FullResourceDownloadManager::clearDownloadVersion() {
    AssetDownloadQueueV2::inst().deleteVersionForTask(createDownloadTask());
}

std::shared_ptr<AssetDownloadTask> FullResourceDownloadManager::createDownloadTask() const {
    const std::string base = "http://" + getIpAddressFromPreferences() + ":" + getPortFromPreferences() + "/";
    const std::string zipAddress = base + "resources.zip";
    return AssetDownloadTask::create(zipAddress, EAssetDownloadType::QA_RESOURCES, resourcePriority,
                                     base + "resources.version", zipAddress, storagePath);
}

std::string FullResourceDownloadManager::getIpAddressFromPreferences() const {
    return storedOr(FULL_RESOURCE_DOWNLOAD_IP_ADDRESS, defaultAddress);
}

void FullResourceDownloadManager::setIpAddressInPreferences(const std::string& address) {
    GameUserPreferences::Inst().setStringForKey(FULL_RESOURCE_DOWNLOAD_IP_ADDRESS, address);
}

std::string FullResourceDownloadManager::getPortFromPreferences() const {
    return storedOr(FULL_RESOURCE_DOWNLOAD_PORT, defaultPort);
}

void FullResourceDownloadManager::setPortInPreferences(const std::string& port) {
    GameUserPreferences::Inst().setStringForKey(FULL_RESOURCE_DOWNLOAD_PORT, port);
}
