#pragma once

#include "Classes/store/InAppItemV2.h"
#include "app_core/http/RestAPIDataState.h"

class GenericPrizeValidator;

// The catalogue of everything that the player can buy. Main thread only.
class InAppItemsManagerV2 {
public:
    using Items = std::vector<std::unique_ptr<InAppItemV2>>;

    static InAppItemsManagerV2& getInstance();

    // If two items have the same id, the first one counts.
    void addInAppItem(std::unique_ptr<InAppItemV2> item) { items.push_back(std::move(item)); }
    // Returns null for an unknown id.
    InAppItemV2* getItemWithId(const std::string& productId) const;
    // Returns the items in the order in which they were added. Items are never removed, so pointers to them stay valid.
    const Items& getAllItems() const { return items; }
    std::vector<InAppItemV2*> getAllItems(EInAppType type) const;
    // Returns the items whose only currency is this one. For VIP memberships, the currency is ignored.
    std::vector<InAppItemV2*> getAllItems(EInAppType type, ECurrency currency) const;
    // Returns the smallest pack that brings more than the player lacks, including discounts, or null.
    InAppItemV2* getBestAvailableInAppItemForAdaptivePurchase(const std::shared_ptr<GenericPrize>& lack) const;

    // Decides which extra rewards an item may have.
    void setRewardValidator(const std::shared_ptr<GenericPrizeValidator>& validator) { rewardValidator = validator; }
    std::shared_ptr<GenericPrizeValidator> getRewardValidator() const { return rewardValidator; }
    // Updates the items that are in the server's list, but never adds one. Throws if an item is invalid. The items
    // before it are updated by then, but the list doesn't count as received.
    void onItemListFromServer(const rapidjson::Document& document);
    const RestAPIDataState& getDSForItemList() const { return itemList; }

    // Returns the preferences key that counts the purchases of the item, or an empty string for null.
    static std::string getKeyForNumOfTimesItemPurchased(const InAppItemV2* item);

private:
    Items items;
    RestAPIDataState itemList{RestAPIDataState::SALES};
    std::shared_ptr<GenericPrizeValidator> rewardValidator;
};
