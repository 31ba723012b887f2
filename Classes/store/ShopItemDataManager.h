#pragma once

#include "app_core/events/Signal.h"

#include <memory>

class ShopItemConfig;

// What the tabs of the shop offer, as the downloaded configuration says: read again whenever that was refreshed. Main
// thread only.
class ShopItemDataManager {
public:
    static ShopItemDataManager& getInstance();

    // Null until the first one has come. It lives on in an open shop when the next one takes its place.
    std::shared_ptr<ShopItemConfig> getShopItemConfig() const { return config; }
    void parseCDNConfigJsonFile();

private:
    ShopItemDataManager();

    std::shared_ptr<ShopItemConfig> config;
    ScopedConnection refreshes;
};
