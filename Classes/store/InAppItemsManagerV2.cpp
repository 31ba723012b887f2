#include "Classes/store/InAppItemsManagerV2.h"

// The server's list is missing: items keep what they were made with.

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
            return item->getCurrency1() != currency || item->getCurrency2() != ECurrency::UNKNOWN;
        });
    return found;
}

void InAppItemsManagerV2::onItemListFromServer(const rapidjson::Document&) {}
