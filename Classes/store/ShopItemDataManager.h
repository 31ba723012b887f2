#pragma once

#include "app_core/events/Signal.h"

#include <memory>

class ShopItemConfig;

// What the tabs of the shop offer. It's read from the downloaded configuration whenever that is updated. Main thread
// only.
class ShopItemDataManager {
public:
    static ShopItemDataManager& getInstance();

    // Returns null until the first configuration has arrived. A shop that is open keeps its object when a new one
    // replaces it.
    std::shared_ptr<ShopItemConfig> getShopItemConfig() const { return config; }
    void parseCDNConfigJsonFile();

private:
    ShopItemDataManager();

    std::shared_ptr<ShopItemConfig> config;
    ScopedConnection refreshes;
};
