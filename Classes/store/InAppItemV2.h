#pragma once

#include "Classes/store/EInAppType.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

// Something that the player can buy: its price, its content, and when it's offered. Main thread only.
class InAppItemV2 {
public:
    InAppItemV2(const std::string& productId, const std::string& priceStr, int64_t currency1Amount, bool isActive,
                EInAppType type, ECurrency currency1 = ECurrency::COIN);
    virtual ~InAppItemV2() = default;
    InAppItemV2(const InAppItemV2&) = delete;
    InAppItemV2& operator=(const InAppItemV2&) = delete;

    // Updates the members that the JSON object contains. Throws if one of them has the wrong type, after updating those
    // before it.
    void populateFromJson(const rapidjson::Value& json);
    // Does nothing. Called after the server's list has changed the item.
    virtual void checkAndInitializeTimings() {}

    // The item's id in this app. The phone's store has its own id for it (see ZvPurchaseProduct).
    std::string getProductId() const { return productId; }
    void setProductId(const std::string& value) { productId = value; }
    EInAppType getType() const { return type; }
    void setType(EInAppType value) { type = value; }

    // The price as the store displays it.
    std::string getPriceStr() const { return priceStr; }
    void setPriceStr(const std::string& value) { priceStr = value; }
    float getPriceValue() const { return priceValue; }
    void setPriceValue(float value) { priceValue = value; }

    // What the player gets: an amount of one or two currencies. The second currency is UNKNOWN if there is none.
    ECurrency getCurrency1() const { return currency1; }
    void setCurrency1(ECurrency value) { currency1 = value; }
    int64_t getCurrency1Amount() const { return currency1Amount; }
    void setCurrency1Amount(int64_t value) { currency1Amount = value; }
    ECurrency getCurrency2() const { return currency2; }
    void setCurrency2(ECurrency value) { currency2 = value; }
    int64_t getCurrency2Amount() const { return currency2Amount; }
    void setCurrency2Amount(int64_t value) { currency2Amount = value; }
    bool getIsActive() const { return isActive; }
    void setIsActive(bool value) { isActive = value; }

    // Whether AdaptivePurchasePopupHelper may offer this pack to players who lack chips or gems.
    bool getDoSupportAdaptivePurchase() const { return doSupportAdaptivePurchase; }
    void setDoSupportAdaptivePurchase(bool value) { doSupportAdaptivePurchase = value; }
    bool getShouldShowInPacks() const { return shouldShowInPacks; }
    void setShouldShowInPacks(bool value) { shouldShowInPacks = value; }
    int64_t getPriorityInPacks() const { return priorityInPacks; }
    void setPriorityInPacks(int64_t value) { priorityInPacks = value; }

    // Whether the server's list contains the item, and whether the phone's store does.
    bool getValidatedByServer() const { return validatedByServer; }
    void setValidatedByServer(bool value) { validatedByServer = value; }
    bool getValidatedByAppStore() const { return validatedByAppStore; }
    void setValidatedByAppStore(bool value) { validatedByAppStore = value; }

    // For sales: the packs whose prices are shown for comparison, the server times in seconds between which the sale
    // can run, how many seconds it lasts for each player, and its priority over other sales.
    std::string getSaleAgainstProductId1() const { return saleAgainstProductId1; }
    void setSaleAgainstProductId1(const std::string& value) { saleAgainstProductId1 = value; }
    std::string getSaleAgainstProductId2() const { return saleAgainstProductId2; }
    void setSaleAgainstProductId2(const std::string& value) { saleAgainstProductId2 = value; }
    int64_t getSaleStartTime() const { return saleStartTime; }
    void setSaleStartTime(int64_t value) { saleStartTime = value; }
    int64_t getSaleEndTime() const { return saleEndTime; }
    void setSaleEndTime(int64_t value) { saleEndTime = value; }
    int64_t getValidityDuration() const { return validityDuration; }
    void setValidityDuration(int64_t value) { validityDuration = value; }
    int64_t getSaleVisibilityPriority() const { return saleVisibilityPriority; }
    void setSaleVisibilityPriority(int64_t value) { saleVisibilityPriority = value; }
    bool getHasDashboardIcon() const { return hasDashboardIcon; }
    void setHasDashboardIcon(bool value) { hasDashboardIcon = value; }
    int64_t getSalePopupOpacity() const { return salePopupOpacity; }
    void setSalePopupOpacity(int64_t value) { salePopupOpacity = value; }

    // Where the layouts of a sale are downloaded from, and where they are stored.
    std::string getAssetsZIPURL() const { return assetsZIPURL; }
    void setAssetsZIPURL(const std::string& value) { assetsZIPURL = value; }
    std::string getAssetsVersionURL() const { return assetsVersionURL; }
    void setAssetsVersionURL(const std::string& value) { assetsVersionURL = value; }
    std::string getAssetsLocalStoragePath() const { return assetsLocalStoragePath; }
    void setAssetsLocalStoragePath(const std::string& value) { assetsLocalStoragePath = value; }

    // Prices of the packs that a sale is compared with. Empty if there is none.
    std::string getSaleAgainstPrice1() const;
    std::string getSaleAgainstPrice2() const;
    std::string getOriginalPriceString1() const { return getSaleAgainstPrice1(); }
    std::string getOriginalPriceString2() const { return getSaleAgainstPrice2(); }

    // What the player gets in addition to the currencies.
    GenericPrize::Prizes getExtraRewards() const { return extraRewards; }
    void addExtraReward(const std::shared_ptr<GenericPrize>& prize) { extraRewards.push_back(prize); }
    void removeExtraReward(GenericPrize::EType prizeType, int32_t prizeId);
    void removeAllExtraRewards() { extraRewards.clear(); }
    // Returns null if there is none.
    std::shared_ptr<GenericPrize> getSpecificRewardFromExtraRewards(GenericPrize::EType prizeType,
                                                                    int32_t prizeId) const;

    // Numbers that only certain kinds of packs have, by name.
    std::map<std::string, int64_t> getGenericStrLongMap1() const { return genericStrLongMap1; }
    int64_t getIntegerFromMap(const std::string& key, int64_t defaultValue) const;
    void setKeyValueInGenericStrLongMap1(const std::string& key, int64_t value) { genericStrLongMap1[key] = value; }

private:
    std::string productId;
    EInAppType type;
    std::string priceStr;
    float priceValue = 0;
    ECurrency currency1 = ECurrency::COIN;
    int64_t currency1Amount = 0;
    ECurrency currency2 = ECurrency::UNKNOWN;
    int64_t currency2Amount = 0;
    bool isActive = false;
    bool doSupportAdaptivePurchase = false;
    bool shouldShowInPacks = true;
    int64_t priorityInPacks = 0;
    bool validatedByServer = false;
    bool validatedByAppStore = false;
    std::string saleAgainstProductId1;
    std::string saleAgainstProductId2;
    int64_t saleStartTime = -1;
    int64_t saleEndTime = -1;
    int64_t validityDuration = -1;
    int64_t saleVisibilityPriority = -1;
    bool hasDashboardIcon = false;
    int64_t salePopupOpacity = 255;
    std::string assetsZIPURL;
    std::string assetsVersionURL;
    std::string assetsLocalStoragePath;
    GenericPrize::Prizes extraRewards;
    std::map<std::string, int64_t> genericStrLongMap1;
};
