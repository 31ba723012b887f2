#pragma once

#include <memory>
#include <string>

class AssetDownloadTask;

// Lets testers replace the packaged files with those from a computer on their network. The replacements are used from
// the next start on, while the QA interface is enabled. Main thread only.
class FullResourceDownloadManager {
public:
    static FullResourceDownloadManager& getInstance();

    // Downloads the replacements from the tester's computer. First removes all other waiting tasks from the download
    // queue.
    void startDownload();
    void clearDownloadVersion();
    std::shared_ptr<AssetDownloadTask> createDownloadTask() const;

    std::string getIpAddressFromPreferences() const;
    void setIpAddressInPreferences(const std::string& address);
    std::string getPortFromPreferences() const;
    void setPortInPreferences(const std::string& port);
};
