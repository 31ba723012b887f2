#pragma once

#include <cstdint>
#include <memory>
#include <string>

class WhatsNewConfig;

// Whether there is something new to tell, and the package that tells it. Each announcement is shown once. Main thread
// only.
class WhatsNewManager {
public:
    // Made before the first announcement is fetched, which it knows how to read.
    static WhatsNewManager& getInstance();

    // Null until one came.
    std::shared_ptr<WhatsNewConfig> getConfig() const;
    // One that is on for this player, in an edition that has news.
    bool sanityCheck() const;

    // At most every half hour.
    void checkAndDownloadBasePackageAsset();
    void checkAndDownloadAllAssets() { checkAndDownloadBasePackageAsset(); }
    bool qualifiesForBasePackageAssetDownload() const { return sanityCheck(); }
    bool isBasePackageAssetDownloading() const;
    bool isBasePackageAssetDownloaded() const;
    // Empty without an announcement, and when its folder lies anywhere else than among the downloads.
    std::string getPathForBasePackage() const;
    std::string getPathForWhatsNewPopupCSB() const;

    bool qualifiesForPopupShow() const;
    void onPopupShow();
    // Where the popup's button leads.
    int getPopupButtonDestination() const;

private:
    WhatsNewManager();

    // Unix seconds.
    int64_t lastDownloadAttempt = 0;
};
