#include "Classes/store/ShopItemDataManager.h"

// The configuration is not read yet.

ShopItemDataManager& ShopItemDataManager::getInstance() {
    static ShopItemDataManager instance;
    return instance;
}
