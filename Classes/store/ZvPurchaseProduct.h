#pragma once

#include <string>

// One product as the phone's store knows it, and, in a result, what the store says about the purchase.
struct ZvPurchaseProduct {
    // By which the catalogue finds it; results name it by the id.
    std::string name;
    std::string id;
    std::string title;
    std::string description;
    std::string priceStr;
    std::string currencyCode;
    std::string receiptCipheredPayload;
    std::string receipt;
    // The order. The store repeats one with the same id.
    std::string transactionID;
};
