#pragma once

#include "app_core/content/EDownloadRequestType.h"
#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <set>
#include <string>
#include <vector>

class ZvHttpDownloadRequest;
namespace engine {
class HttpClient;
class HttpResponse;
} // namespace engine

// Fetches single pictures on demand. The first folder of a path tells where the file comes from. Nobody is told when it
// has arrived: whoever needs it looks again. What failed is left alone until the connection comes back. Main thread
// only.
class DownloadManager {
public:
    static DownloadManager& getinstance();

    // Returns at once; the file appears at that path, below the writable directory.
    void downloadFileTakeURLFromPath(const std::string& path);
    void addDownloadPath(const std::string& path, const std::string& address, EDownloadRequestType type);
    // Whatever the type.
    bool isAlreadyProcessing(const std::string& path, EDownloadRequestType type) const;
    size_t numberUnderProcessing() const { return underProcessing.size(); }

    // Deletes folders of downloaded pictures now and then, so that they are fetched afresh.
    void checkAndDoCleaup();
    void checkAndDoCleaup(const char* preferenceKey, const std::vector<std::string>& directories, int64_t periodSecs);

    void downloadFile(const std::string& path, const std::string& address, EDownloadRequestType type);
    void onHttpRequestCompleted(engine::HttpClient* client, engine::HttpResponse* response);
    void addToUnderProcessingSet(const engine::RefPtr<ZvHttpDownloadRequest>& request);
    void removeFromUnderProcessingSet(const std::string& path, EDownloadRequestType type);

private:
    DownloadManager();

    void onFacebookImageInfo(const std::string& path, const std::string& body);
    void onCDNImageInfo(const std::string& path, const std::string& body);
    void saveFile(const std::string& path, const std::string& body) const;

    std::set<std::string> failedPaths;
    std::vector<engine::RefPtr<ZvHttpDownloadRequest>> underProcessing;
    ScopedConnection connectivity;
    ScopedConnection configUpdates;
};
