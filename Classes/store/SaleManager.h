#pragma once

#include <cstdint>
#include <string>
#include <vector>

class InAppItemV2;
class SaleInAppItemV2;

// Decides when sales start for this player, and downloads the layouts of their popups. Main thread only.
class SaleManager {
public:
    static SaleManager& getInstance();

    // Returns the sales that are running for the player, in the catalogue's order.
    std::vector<SaleInAppItemV2*> getActiveSaleItems() const;
    // Returns the sale that the player sees, or null if none is running.
    SaleInAppItemV2* getOneActiveSale() const;
    // Returns the running sale that shows this pack's price for comparison, or null. Considers only sales of the type
    // ONCE_BETWEEN_TIME.
    SaleInAppItemV2* getActiveSaleAgainst(const std::string& productId) const;
    // Returns when the latest sale started, or -1 if there was none.
    int64_t getLastTimeAnySaleSeen() const;
    // Returns whether the current time is after the sale's start and before its end.
    bool isSaleDurationValidWRTCurrentTime(const InAppItemV2* sale) const;

    // Starts at most one sale. The lobby then shows it. `event` is ignored; callers pass 1.
    void checkAndTriggerSales(int event);
    // Starts the next sale with each call, for testers. After the last one, a call starts none.
    void test_checkAndTriggerSales(int event);

    void initializeSaleAssetDownload();
    // Downloads missing and outdated layouts of sales. Does so at most once an hour.
    void checkAndRestartAssetDownloads();
    bool isDownloading(const InAppItemV2* item) const;
    bool areSaleAssetsReady(const InAppItemV2* item) const;

private:
    size_t nextTestSale = 0;
};
