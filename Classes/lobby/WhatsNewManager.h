#pragma once

#include <cstdint>
#include <memory>
#include <string>

class WhatsNewConfig;

// The current announcement of something new in the game, and the download of its popup. Each announcement is shown
// once. Main thread only.
class WhatsNewManager {
public:
    // Call it before the first announcement is fetched, because the first call registers the parser for announcements.
    static WhatsNewManager& getInstance();

    // Returns null until an announcement has been fetched.
    std::shared_ptr<WhatsNewConfig> getConfig() const;
    // Returns whether there is an announcement for this player now. Only the poker editions have them.
    bool sanityCheck() const;

    // Queues the download of the announcement's package, at most every half hour.
    void checkAndDownloadBasePackageAsset();
    void checkAndDownloadAllAssets() { checkAndDownloadBasePackageAsset(); }
    bool qualifiesForBasePackageAssetDownload() const { return sanityCheck(); }
    bool isBasePackageAssetDownloading() const;
    bool isBasePackageAssetDownloaded() const;
    // Returns an empty string if there is no announcement, or if its folder is outside the writable directory.
    std::string getPathForBasePackage() const;
    std::string getPathForWhatsNewPopupCSB() const;

    // Shows the announcement if the player hasn't seen it and its package is downloaded.
    static void checkAndShowWhatsNewPopupV2();
    bool qualifiesForPopupShow() const;
    void onPopupShow();
    // Returns which screen the popup's button opens, as an index into `destinations` in WhatsNewManager.cpp.
    int getPopupButtonDestination() const;

private:
    WhatsNewManager();

    // In seconds of monotonic time.
    int64_t lastDownloadAttempt = 0;
};
