#pragma once

#include <memory>
#include <string>

class AssetDownloadTask;

// Lets testers replace the packaged files with a set from a computer near them. It counts from the next start on, while
// the testers' interface is on. Main thread only.
class FullResourceDownloadManager {
public:
    static FullResourceDownloadManager& getInstance();

    // Drops everything that waits in the download queue.
    void startDownload();
    void clearDownloadVersion();
    std::shared_ptr<AssetDownloadTask> createDownloadTask() const;

    std::string getIpAddressFromPreferences() const;
    void setIpAddressInPreferences(const std::string& address);
    std::string getPortFromPreferences() const;
    void setPortInPreferences(const std::string& port);
};
