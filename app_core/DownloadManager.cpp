#include "app_core/DownloadManager.h"

DownloadManager& DownloadManager::getinstance() {
    static DownloadManager manager;
    return manager;
}

// The downloads themselves are missing: no file ever comes.
void DownloadManager::downloadFileTakeURLFromPath(const std::string&) {}
