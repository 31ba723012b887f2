#pragma once

#include <string>

// A product as the phone's store knows it. In a result, also what the store says about the purchase.
struct ZvPurchaseProduct {
    // `name` is the product's id in this app (see InAppItemV2::getProductId), and `id` is its id in the phone's store.
    std::string name;
    std::string id;
    std::string title;
    std::string description;
    std::string priceStr;
    std::string currencyCode;
    std::string receiptCipheredPayload;
    std::string receipt;
    // The id of the order. If the store repeats the result, the id is the same.
    std::string transactionID;
};
