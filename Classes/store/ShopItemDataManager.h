#pragma once

// What the tabs of the shop offer, as the downloaded configuration says. Main thread only.
class ShopItemDataManager {
public:
    static ShopItemDataManager& getInstance();
};
