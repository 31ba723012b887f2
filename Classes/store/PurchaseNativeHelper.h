#pragma once

#include "Classes/store/ZvPurchaseProduct.h"

#include <functional>
#include <memory>
#include <vector>

class ZvIAPListener;

// The bridge to the phone's store: knows its products, starts purchases and passes the results to the listener. Java
// may call back on any thread. These calls are handled on the main thread, in a later frame. Everything else here is
// main thread only.
class PurchaseNativeHelper {
public:
    static PurchaseNativeHelper& getInstance();

    void init();
    void initializeNativeData();
    void parseStoreProductList();
    // Requests the country of the player's billing account. PlatformUtilities returns it once it has arrived.
    void fetchPlayStoreBillingLocale();
    // Also passes on the results that arrived before.
    void setListener(ZvIAPListener* value);
    // Runs the task once there is a listener.
    void whenListenerIsSet(std::function<void()> task);
    void purchase(const std::string& productId);

    // Updates the products with the store's details, which are in JSON.
    void addProductDetails(const std::string& details);
    // Updates one product. If the name is empty, the product keeps the one that it has.
    void addProductDetails(const std::string& id, const std::string& name, const std::string& title,
                           const std::string& description, const std::string& currencyCode, const std::string& price);
    void onProductRequestSuccess();
    // These return null for an unknown product.
    std::shared_ptr<ZvPurchaseProduct> getProductDetails(const std::string& id) const;
    std::shared_ptr<ZvPurchaseProduct> getProductDetailByName(const std::string& name) const;

    // Pass the store's result for a product to the listener. Results for unknown products are ignored.
    void onPurchaseFlowStarted(const std::string& id);
    void onSuccess(const std::string& id, const std::string& receipt, const std::string& orderId);
    void onFailure(const std::string& id);
    void onCancel(const std::string& id);

private:
    PurchaseNativeHelper();
    void listenToJava();

    ZvIAPListener* listener = nullptr;
    // Tasks that wait for the listener.
    std::vector<std::function<void()>> early;
    std::vector<std::shared_ptr<ZvPurchaseProduct>> products;
};
