#pragma once

#include "app_core/events/Signal.h"

#include <deque>
#include <string>

// Single files that can wait: one goes to the DownloadManager each time the player does something that leaves the
// network free, and only on a fast connection. Main thread only.
class AssetDownloadQueue {
public:
    static AssetDownloadQueue& inst();
    void init();

    void addFile(const std::string& path);

private:
    AssetDownloadQueue() { init(); }

    void onOpportunity();

    // The first answer counts until the app ends.
    bool connectionChecked = false;
    bool connectionFast = false;
    std::deque<std::string> paths;
    ScopedConnection opportunities;
};
