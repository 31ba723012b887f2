#pragma once

#include "app_core/events/Signal.h"

#include <deque>
#include <string>

// A queue for single files that aren't urgent. Each time SignalManager::onAssetDownloadApportunity is emitted, passes
// one file to the DownloadManager, but only on a fast connection. Main thread only.
class AssetDownloadQueue {
public:
    static AssetDownloadQueue& inst();
    void init();

    void addFile(const std::string& path);

private:
    AssetDownloadQueue() { init(); }

    void onOpportunity();

    // The speed of the connection is checked only once in each run of the app.
    bool connectionChecked = false;
    bool connectionFast = false;
    std::deque<std::string> paths;
    ScopedConnection opportunities;
};
