#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>
#include <string>

class GenericPrizeValidator;
class InAppItemV2;

// Everything that the player can buy. Main thread only.
class InAppItemsManagerV2 {
public:
    static InAppItemsManagerV2& getInstance();

    // What an item may bring on top of its chips.
    void setRewardValidator(const std::shared_ptr<GenericPrizeValidator>& validator);
    // Null when there is none.
    InAppItemV2* getItemWithId(const std::string& productId) const;
    // The sales that are on now. Throws on a malformed item.
    void onItemListFromServer(const rapidjson::Document& document);
};
