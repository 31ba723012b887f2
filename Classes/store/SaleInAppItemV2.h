#pragma once

#include "Classes/store/InAppItemV2.h"

// A sale that runs for this player for a limited time, with its own popup and icon. The preferences store when it last
// started for them, and how often.
class SaleInAppItemV2 : public InAppItemV2 {
public:
    using InAppItemV2::InAppItemV2;

    void checkAndInitializeTimings() override {}

    std::string getPrefereceKeyForStartTime() const;
    std::string getPrefereceKeyForNumTimesShown() const;
    // Returns seconds since 1970, by the server's clock, or -1 if the sale has never started.
    int64_t getStartTime() const;
    void setStartTime(int64_t seconds);
    int64_t getNumberOfTimesShown() const;
    void incrementNumberOfTimesShown();
    // Returns 0 or less if the sale is over or hasn't started, or if the server's time is unknown.
    int64_t getRemainingTimeInSeconds() const;

    std::string getDownloadUniqueID() const { return "sale_download_" + getProductId(); }
    std::string getPopupCSBFilePath() const { return getAssetsLocalStoragePath() + "/sale_popup.csb"; }
    std::string getIconCSBFilePath() const { return getAssetsLocalStoragePath() + "/sale_icon.csb"; }
};
