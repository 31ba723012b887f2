#pragma once

#include <string>

// Fetches single pictures on demand.
class DownloadManager {
public:
    static DownloadManager& getinstance();
    // Returns at once; the file appears at that path, below the writable directory.
    void downloadFileTakeURLFromPath(const std::string& path);
};
