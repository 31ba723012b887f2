#pragma once

#include "Classes/store/InAppItemV2.h"

// Something that is on sale for this player for a while, with a popup and an icon of its own. The preferences keep when
// it started for him, and how often.
class SaleInAppItemV2 : public InAppItemV2 {
public:
    using InAppItemV2::InAppItemV2;

    void checkAndInitializeTimings() override {}

    std::string getPrefereceKeyForStartTime() const;
    std::string getPrefereceKeyForNumTimesShown() const;
    // Server seconds; -1 when it never started.
    int64_t getStartTime() const;
    void setStartTime(int64_t seconds);
    int64_t getNumberOfTimesShown() const;
    void incrementNumberOfTimesShown();
    // 0 or less when the sale is over, has not begun, or nobody knows the time.
    int64_t getRemainingTimeInSeconds() const;

    std::string getDownloadUniqueID() const { return "sale_download_" + getProductId(); }
    std::string getPopupCSBFilePath() const { return getAssetsLocalStoragePath() + "/sale_popup.csb"; }
    std::string getIconCSBFilePath() const { return getAssetsLocalStoragePath() + "/sale_icon.csb"; }
};
