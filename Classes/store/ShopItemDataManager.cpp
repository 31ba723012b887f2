/*
 * Keeps the shop's current configuration. The constructor subscribes to data changes, so
 * getInstance() must have been called once before updates are noticed. Each change of the shop's
 * configuration makes it read the file again.
 */
#include "Classes/store/ShopItemDataManager.h"

#include "Classes/store/ShopItemConfig.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"

namespace {

constexpr ECDNConfigType configType = ECDNConfigType::SHOP_ITEM_CONFIG;

} // namespace

ShopItemDataManager& ShopItemDataManager::getInstance() {
    static ShopItemDataManager instance;
    return instance;
}

ShopItemDataManager::ShopItemDataManager() {
    refreshes = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == static_cast<int64_t>(configType))
            parseCDNConfigJsonFile();
    });
}

void ShopItemDataManager::parseCDNConfigJsonFile() {
    const bool success = readCDNConfigFile(configType, config);
    // Sent after the read, and on failure too, so listeners can call getShopItemConfig() right
    // away.
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), success, nullptr);
}
