/*
 * Defines the callbacks for setup, purchases, restoring and product requests. A listener must
 * implement the pure virtual ones, while the others have defaults that do nothing or agree.
 * Results of a purchase carry the product, so one listener can serve several purchases at once.
 */
#pragma once

#include "Classes/store/ZvPurchaseProduct.h"

#include <vector>

// Receives the responses of the phone's store. Main thread only.
class ZvIAPListener {
public:
    // Virtual, so that a listener can be deleted through a pointer to this class.
    virtual ~ZvIAPListener() = default;

    virtual void zvonInitialized(bool success) = 0;
    virtual void zvonPurchaseFlowStarted(const ZvPurchaseProduct& product) = 0;
    // The store may repeat a result. The product's transactionID tells whether the order is
    // already known.
    virtual void zvonSuccess(const ZvPurchaseProduct& product) = 0;
    virtual void zvonFailure(const ZvPurchaseProduct& product, const std::string& message) = 0;
    virtual void zvonCanceled(const ZvPurchaseProduct& product) = 0;
    virtual void zvonRestored(const ZvPurchaseProduct& product) = 0;
    virtual void zvonProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products) = 0;
    virtual void zvonProductRequestFailure(const std::string& message) = 0;
    virtual void zvonRestoreComplete(bool success, const std::string& message) = 0;

    // Without an override, the answer is yes.
    virtual bool zvonShouldAddStorePayment(const std::string&) { return true; }
    virtual void zvonFetchStorePromotionOrder(const std::vector<std::string>&, const std::string&) {}
    virtual void zvonFetchStorePromotionVisibility(std::string, bool, const std::string&) {}
    virtual void zvonUpdateStorePromotionOrder(const std::string&) {}
    virtual void zvonUpdateStorePromotionVisibility(const std::string&) {}
    virtual void zvonPurchaseHistory(const std::string&) {}
    virtual void zvonConsumed(const ZvPurchaseProduct&, const std::string&) {}
    virtual void zvonDeferred(const ZvPurchaseProduct&) {}
};
