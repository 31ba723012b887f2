#pragma once

#include "app_core/content/EDownloadRequestType.h"
#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"
#include "engine/core/RefPtr.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class ZvHttpDownloadRequest;
namespace engine {
class HttpClient;
class HttpResponse;
} // namespace engine

// Downloads single pictures on demand. The first folder of a path determines where the file comes from. There is no
// signal when a file has arrived, so callers must check again later, and request it again if it's still missing or
// can't be loaded. Requests that come too soon after the last one are ignored. If the server has refused a file, it
// isn't requested again until the connection has been restored or an outage of the server is over. A damaged file is
// replaced only once per launch. Main thread only.
class DownloadManager {
public:
    static DownloadManager& getinstance();

    // Downloads the file in the background. It will appear at this path in the writable directory.
    void downloadFileTakeURLFromPath(const std::string& path);
    void addDownloadPath(const std::string& path, const std::string& address, EDownloadRequestType type);
    // Returns true if the file is already being downloaded. The type is ignored.
    bool isAlreadyProcessing(const std::string& path, EDownloadRequestType type) const;
    size_t numberUnderProcessing() const { return underProcessing.size(); }

    // Deletes folders of downloaded pictures from time to time, so that they are downloaded again.
    void checkAndDoCleaup();
    void checkAndDoCleaup(const char* preferenceKey, const std::vector<std::string>& directories, int64_t periodSecs);

    void downloadFile(const std::string& path, const std::string& address, EDownloadRequestType type);
    void onHttpRequestCompleted(engine::HttpClient* client, engine::HttpResponse* response);
    void addToUnderProcessingSet(const engine::RefPtr<ZvHttpDownloadRequest>& request);
    void removeFromUnderProcessingSet(const std::string& path, EDownloadRequestType type);

private:
    DownloadManager();

    void forgetFailures();
    void onFacebookImageInfo(const std::string& path, const std::string& body);
    void onCDNImageInfo(const std::string& path, const std::string& body);
    void saveFile(const std::string& path, const std::string& body);

    // Files that the server has refused.
    std::set<std::string> failedPaths;
    // Files that the server has sent since the launch.
    std::set<std::string> arrivedPaths;
    // The pauses between requests for the same file. Each begins with a request and is removed when the file is there.
    std::map<std::string, GrowingPause> pauses;
    std::vector<engine::RefPtr<ZvHttpDownloadRequest>> underProcessing;
    ScopedConnection connectivity;
    ScopedConnection outages;
    ScopedConnection configUpdates;
};
