#pragma once

#include "Classes/store/EInAppType.h"
#include "Classes/store/ZvIAPListener.h"
#include "app_core/events/Signal.h"

#include <functional>

class InAppItemV2;

// Handles purchases from the tap to the wallet. Each order is granted exactly once, even if the phone's store repeats
// its result or the app is killed in between. It brings what the offer said, however late the store reports it.
// Features that credit their own purchases must do so while SignalManager::onPurchaseSuccess is emitted, so that
// everything is saved together. Main thread only.
class PurchaseHelper : public ZvIAPListener {
public:
    // Connects to the phone's store on first use, so the catalogue must exist before (LocalInAppItemDefinitions).
    static PurchaseHelper& getInstance();
    // Lets ServerReports report purchases to the server. Call it before ServerReports::start().
    static void registerReports();

    // Starts a purchase. If neither the server nor the store has confirmed the product yet, tells the player to go
    // online. A feature that credits its own purchases saves in `noteOffer` what it promised, using OfferNotes. It's
    // called only if the purchase can start.
    void payForProductId(const std::string& productId, bool validatedByServer,
                         const std::function<void()>& noteOffer = {});
    // For features that can't always deliver what they sold. Their orders wait until `canGive` returns true, which is
    // checked whenever a new configuration or list arrives.
    static void askBeforeGrant(EInAppType type, std::function<bool(const std::string& productId)> canGive);
    // Updates the country of the player's billing account, which the phone's store knows.
    void updateUserPlayStoreBillingLocale();

    void zvonInitialized(bool success) override { onInitialized(success); }
    void zvonPurchaseFlowStarted(const ZvPurchaseProduct& product) override;
    void zvonSuccess(const ZvPurchaseProduct& product) override { onSuccess(product); }
    void zvonFailure(const ZvPurchaseProduct& product, const std::string& message) override {
        onFailure(product, message);
    }
    void zvonCanceled(const ZvPurchaseProduct& product) override { onCanceled(product); }
    void zvonRestored(const ZvPurchaseProduct& product) override { onRestored(product); }
    void zvonProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products) override {
        onProductRequestSuccess(products);
    }
    void zvonProductRequestFailure(const std::string& message) override { onProductRequestFailure(message); }
    void zvonRestoreComplete(bool success, const std::string& message) override { onRestoreComplete(success, message); }

    virtual void onInitialized(bool success);
    virtual void onSuccess(const ZvPurchaseProduct& product);
    virtual void onFailure(const ZvPurchaseProduct& product, const std::string& message);
    virtual void onCanceled(const ZvPurchaseProduct& product);
    virtual void onRestored(const ZvPurchaseProduct& product);
    // Updates the prices and marks the products as available.
    virtual void onProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products);
    virtual void onProductRequestFailure(const std::string& message);
    virtual void onRestoreComplete(bool, const std::string&) {}

private:
    void listen();
    // Returns false if the order can't be granted yet.
    bool grant(const ZvPurchaseProduct& product);
    void grantWaiting();
    void creditCurrencies(const InAppItemV2& item, const ZvPurchaseProduct& product);

    // Orders of this session that can't be granted yet. The store reports them again at the next launch.
    std::vector<ZvPurchaseProduct> waiting;
    ScopedConnection lists;
    ScopedConnection serverTimes;
};
