#pragma once

class InAppItemV2;
class SaleInAppItemV2;

// Decides when a sale starts for this player, and fetches its pictures. Main thread only.
class SaleManager {
public:
    static SaleManager& getInstance();

    // The one that the player sees; null when none runs.
    SaleInAppItemV2* getOneActiveSale() const;
    // The event is not looked at; callers give 1.
    void checkAndTriggerSales(int event);
    void initializeSaleAssetDownload();
    // At most once an hour.
    void checkAndRestartAssetDownloads();
    bool areSaleAssetsReady(const InAppItemV2* item) const;
};
