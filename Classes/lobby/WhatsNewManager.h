#pragma once

#include <string>

// Whether there is something new to tell, and the package that tells it. Main thread only.
class WhatsNewManager {
public:
    static WhatsNewManager& getInstance();

    void checkAndDownloadBasePackageAsset();
    bool isBasePackageAssetDownloaded() const;
    std::string getPathForWhatsNewPopupCSB() const;
    bool qualifiesForPopupShow() const;
    void onPopupShow();
    // Where the popup's button leads.
    int getPopupButtonDestination() const;
};
