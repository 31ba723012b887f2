#pragma once

#include "Classes/store/ZvPurchaseProduct.h"

#include <memory>
#include <vector>

class ZvIAPListener;

// The bridge to the phone's store: knows its products, asks it for a purchase, and hands its answers to the listener.
// Java calls back on any thread; all of it is handled in a later frame of the main thread, which everything else here
// belongs to.
class PurchaseNativeHelper {
public:
    static PurchaseNativeHelper& getInstance();

    void init();
    void initializeNativeData();
    void parseStoreProductList();
    // The country by which the player pays; PlatformUtilities knows it then.
    void fetchPlayStoreBillingLocale();
    void setListener(ZvIAPListener* value) { listener = value; }
    void purchase(const std::string& productId);

    // What the store tells about its products, as JSON text.
    void addProductDetails(const std::string& details);
    // An empty name keeps the one that the product has.
    void addProductDetails(const std::string& id, const std::string& name, const std::string& title,
                           const std::string& description, const std::string& currencyCode, const std::string& price);
    void onProductRequestSuccess();
    // Null when there is none.
    std::shared_ptr<ZvPurchaseProduct> getProductDetails(const std::string& id) const;
    std::shared_ptr<ZvPurchaseProduct> getProductDetailByName(const std::string& name) const;

    // Of products that are not known, nothing is heard.
    void onPurchaseFlowStarted(const std::string& id);
    void onSuccess(const std::string& id, const std::string& receipt, const std::string& orderId);
    void onFailure(const std::string& id);
    void onCancel(const std::string& id);

private:
    void listenToJava();

    ZvIAPListener* listener = nullptr;
    bool isListening = false;
    std::vector<std::shared_ptr<ZvPurchaseProduct>> products;
};
