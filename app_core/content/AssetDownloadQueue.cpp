#include "app_core/content/AssetDownloadQueue.h"

#include "app_core/content/DownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/PlatformUtilities.h"

AssetDownloadQueue& AssetDownloadQueue::inst() {
    static auto& instance = *new AssetDownloadQueue;
    return instance;
}

void AssetDownloadQueue::init() {
    opportunities = SignalManager::onAssetDownloadApportunity.connect([this] { onOpportunity(); });
}

void AssetDownloadQueue::addFile(const std::string& path) {
    paths.push_back(path);
}

void AssetDownloadQueue::onOpportunity() {
    if (!connectionChecked) {
        connectionFast = PlatformUtilities::isConnectionFast();
        connectionChecked = true;
    }
    DownloadManager& downloads = DownloadManager::getinstance();
    if (!connectionFast || paths.empty() || downloads.numberUnderProcessing() > 1)
        return;
    const std::string path = paths.front();
    paths.pop_front();
    downloads.downloadFileTakeURLFromPath(path);
}
