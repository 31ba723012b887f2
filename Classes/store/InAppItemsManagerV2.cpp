#include "Classes/store/InAppItemsManagerV2.h"

// The catalogue is missing: there is nothing to buy.

InAppItemsManagerV2& InAppItemsManagerV2::getInstance() {
    static InAppItemsManagerV2 instance;
    return instance;
}

void InAppItemsManagerV2::setRewardValidator(const std::shared_ptr<GenericPrizeValidator>&) {}

InAppItemV2* InAppItemsManagerV2::getItemWithId(const std::string&) const {
    return nullptr;
}

void InAppItemsManagerV2::onItemListFromServer(const rapidjson::Document&) {}
