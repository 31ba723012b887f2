#pragma once

#include <cstdint>
#include <string>
#include <vector>

class InAppItemV2;
class SaleInAppItemV2;

// Decides when a sale starts for this player, and fetches its pictures. Main thread only.
class SaleManager {
public:
    static SaleManager& getInstance();

    // Those that run for the player, in the catalogue's order.
    std::vector<SaleInAppItemV2*> getActiveSaleItems() const;
    // The one that the player sees; null when none runs.
    SaleInAppItemV2* getOneActiveSale() const;
    // One between two times that is compared with that pack.
    SaleInAppItemV2* getActiveSaleAgainst(const std::string& productId) const;
    // When any sale started last; -1 for never.
    int64_t getLastTimeAnySaleSeen() const;
    // Neither end counts.
    bool isSaleDurationValidWRTCurrentTime(const InAppItemV2* sale) const;

    // Starts one sale at most, and shows nothing: the lobby notices it. The event is not looked at; callers give 1.
    void checkAndTriggerSales(int event);
    // For testers: starts each sale in turn, then none.
    void test_checkAndTriggerSales(int event);

    void initializeSaleAssetDownload();
    // At most once an hour.
    void checkAndRestartAssetDownloads();
    bool isDownloading(const InAppItemV2* item) const;
    bool areSaleAssetsReady(const InAppItemV2* item) const;

private:
    size_t nextTestSale = 0;
};
