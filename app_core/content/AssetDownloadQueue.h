#pragma once

#include "app_core/events/Signal.h"

#include <deque>
#include <string>

// A queue for single files that aren't urgent. Each SignalManager::onAssetDownloadApportunity passes one of them to the
// DownloadManager, but only on a fast connection. Main thread only.
class AssetDownloadQueue {
public:
    static AssetDownloadQueue& inst();
    void init();

    void addFile(const std::string& path);

private:
    AssetDownloadQueue() { init(); }

    void onOpportunity();

    // Checked only once in each run of the app.
    bool connectionChecked = false;
    bool connectionFast = false;
    std::deque<std::string> paths;
    ScopedConnection opportunities;
};
