#pragma once

#include "engine/core/JsonFwd.h"

#include <string>

class InAppItemV2;

// Everything that the player can buy. Main thread only.
class InAppItemsManagerV2 {
public:
    static InAppItemsManagerV2& getInstance();

    // Null when there is none.
    InAppItemV2* getItemWithId(const std::string& productId) const;
    // The sales that are on now. Throws on a malformed item.
    void onItemListFromServer(const rapidjson::Document& document);
};
