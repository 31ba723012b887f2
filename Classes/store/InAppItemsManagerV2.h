#pragma once

#include "Classes/store/InAppItemV2.h"
#include "app_core/http/RestAPIDataState.h"

class GenericPrizeValidator;

// Everything that the player can buy. Main thread only.
class InAppItemsManagerV2 {
public:
    using Items = std::vector<std::unique_ptr<InAppItemV2>>;

    static InAppItemsManagerV2& getInstance();

    // Of two items with one id the first counts.
    void addInAppItem(std::unique_ptr<InAppItemV2> item) { items.push_back(std::move(item)); }
    // Null when there is none.
    InAppItemV2* getItemWithId(const std::string& productId) const;
    // In the order in which they were added. They live as long as the app.
    const Items& getAllItems() const { return items; }
    std::vector<InAppItemV2*> getAllItems(EInAppType type) const;
    // Those that bring this currency and no second one. VIP memberships whatever they bring.
    std::vector<InAppItemV2*> getAllItems(EInAppType type, ECurrency currency) const;
    // The smallest pack that brings more than the player lacks, with what a discount adds. Null when none does.
    InAppItemV2* getBestAvailableInAppItemForAdaptivePurchase(const std::shared_ptr<GenericPrize>& lack) const;

    // What an item may bring on top of its currencies.
    void setRewardValidator(const std::shared_ptr<GenericPrizeValidator>& validator) { rewardValidator = validator; }
    std::shared_ptr<GenericPrizeValidator> getRewardValidator() const { return rewardValidator; }
    // Changes the items that the server names, and never adds one. Throws on a malformed item; those before it are
    // changed then, but the list has not come.
    void onItemListFromServer(const rapidjson::Document& document);
    const RestAPIDataState& getDSForItemList() const { return itemList; }

    // Under which the preferences count the purchases of an item; empty for none.
    static std::string getKeyForNumOfTimesItemPurchased(const InAppItemV2* item);

private:
    Items items;
    RestAPIDataState itemList{RestAPIDataState::SALES};
    std::shared_ptr<GenericPrizeValidator> rewardValidator;
};
