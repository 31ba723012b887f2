#pragma once

#include <cstdint>
#include <string>

// One thing that the player can buy.
class InAppItemV2 {
public:
    InAppItemV2() = default;
    virtual ~InAppItemV2() = default;
    InAppItemV2(const InAppItemV2&) = delete;
    InAppItemV2& operator=(const InAppItemV2&) = delete;

    // The phone's store knows it by this.
    std::string getProductId() const { return productId; }
    void setProductId(const std::string& id) { productId = id; }
    // The server's list has it too.
    bool getValidatedByServer() const { return validatedByServer; }
    void setValidatedByServer(bool valid) { validatedByServer = valid; }
    // As the store shows it.
    std::string getPriceStr() const { return priceStr; }
    void setPriceStr(const std::string& text) { priceStr = text; }
    int64_t getCurrency1Amount() const { return currency1Amount; }
    void setCurrency1Amount(int64_t amount) { currency1Amount = amount; }

private:
    std::string productId;
    std::string priceStr;
    int64_t currency1Amount = 0;
    bool validatedByServer = false;
};
