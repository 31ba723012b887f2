/*
 * Keeps the catalogue in the order of insertion and searches it from front to back by id, type and
 * currency. It owns the items and hands out plain pointers to them. The server's list only updates
 * items that are already here, so the catalogue must be filled before that list arrives.
 */
#include "Classes/store/InAppItemsManagerV2.h"

#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/settings/GameUserPreferencesKeys.h"

InAppItemsManagerV2& InAppItemsManagerV2::getInstance() {
    static InAppItemsManagerV2 instance;
    return instance;
}

InAppItemV2* InAppItemsManagerV2::getItemWithId(const std::string& productId) const {
    const auto found = std::ranges::find_if(items, [&](const auto& item) { return item->getProductId() == productId; });
    return found == items.end() ? nullptr : found->get();
}

std::vector<InAppItemV2*> InAppItemsManagerV2::getAllItems(EInAppType type) const {
    std::vector<InAppItemV2*> found;
    for (const auto& item : items) {
        if (item->getType() == type)
            found.push_back(item.get());
    }
    return found;
}

std::vector<InAppItemV2*> InAppItemsManagerV2::getAllItems(EInAppType type, ECurrency currency) const {
    std::vector<InAppItemV2*> found = getAllItems(type);
    if (type != EInAppType::VIP_MEMBERSHIP)
        std::erase_if(found, [currency](const InAppItemV2* item) {
            // A pack with a second currency is left out even if the first one matches. The starter
            // pack with chips and gems is therefore not found when asking for chips.
            return item->getCurrency1() != currency || item->getCurrency2() != ECurrency::UNKNOWN;
        });
    return found;
}

InAppItemV2*
InAppItemsManagerV2::getBestAvailableInAppItemForAdaptivePurchase(const std::shared_ptr<GenericPrize>& lack) const {
    // Only for a currency does prizeID hold an ECurrency value, which the cast below relies on.
    if (!lack || lack->type != GenericPrize::EType::CURRENCY)
        return nullptr;
    const auto brings = [](const InAppItemV2* item) {
        return StoreDiscountSaleManager::getInstance().getFinalAmountAfterDiscount(item, true);
    };
    auto packs = getAllItems(EInAppType::RAGULAR, ECurrency{lack->prizeID});
    std::erase_if(packs, [&](const InAppItemV2* item) {
        // The pack must bring strictly more than what is lacking. If 150'000 chips are lacking and
        // no discount applies, the pack with 150'000 is dropped and the one with 500'000 is
        // chosen.
        return !item->getDoSupportAdaptivePurchase() || !item->getShouldShowInPacks() || brings(item) <= lack->amount;
    });
    // Of packs that bring the same amount, the one added first wins.
    const auto smallest = std::ranges::min_element(packs, {}, brings);
    return smallest == packs.end() ? nullptr : *smallest;
}

void InAppItemsManagerV2::onItemListFromServer(const rapidjson::Document& document) {
    if (!document.IsArray())
        return;
    for (const rapidjson::Value& element : document.GetArray()) {
        if (!element.HasMember("productId") || !element.HasMember("type"))
            continue;
        InAppItemV2* item = getItemWithId(element["productId"].GetString());
        if (!item)
            continue;
        // The new data must be in place before checkAndInitializeTimings runs. If this throws, the
        // item isn't marked as validated by this update.
        item->populateFromJson(element);
        item->setValidatedByServer(true);
        item->checkAndInitializeTimings();
    }
    // Reached only if no element has thrown. Skipped elements don't prevent it.
    itemList.successFullyFetched();
}

std::string InAppItemsManagerV2::getKeyForNumOfTimesItemPurchased(const InAppItemV2* item) {
    return item ? std::string(GameUserPreferencesKeys::NUM_OF_TIMES_PACK_PURCHASED) + "_" + item->getProductId() : "";
}
