#pragma once

#include "Classes/store/EInAppType.h"
#include "Classes/store/ZvIAPListener.h"
#include "app_core/events/Signal.h"

#include <functional>

class InAppItemV2;

// The way of a purchase: from a tap over the phone's store to the wallet. What was bought is granted exactly once, also
// when the store repeats its result or the app is killed meanwhile, and it brings what its offer named, however late
// the store reports it. Who sells something hears SignalManager::onPurchaseSuccess, and books what belongs to the
// purchase at once. Main thread only.
class PurchaseHelper : public ZvIAPListener {
public:
    static PurchaseHelper& getInstance();

    // A product that nobody has confirmed yet can't be bought, and the player is told.
    void payForProductId(const std::string& productId, bool validatedByServer);
    // For a feature that may be unable to give what it sold: the order waits until it can, which is looked at with each
    // configuration and list that comes.
    static void askBeforeGrant(EInAppType type, std::function<bool(const std::string& productId)> canGive);
    // Asks the phone's store for the country by which the player pays.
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
    // New prices, and the word that these products can be bought.
    virtual void onProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products);
    virtual void onProductRequestFailure(const std::string& message);
    virtual void onRestoreComplete(bool, const std::string&) {}

private:
    void listen();
    // False when something is missing for it.
    bool grant(const ZvPurchaseProduct& product);
    void grantWaiting();
    void creditCurrencies(const InAppItemV2& item, const ZvPurchaseProduct& product);

    // Orders of this visit that can't be granted yet. The store repeats them at the next start.
    std::vector<ZvPurchaseProduct> waiting;
    ScopedConnection lists;
    ScopedConnection serverTimes;
};
