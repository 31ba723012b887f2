#include "Classes/store/ShopItemDataManager.h"

#include "Classes/store/ShopItemConfig.h"
#include "app_core/CDNCentralConfigManager.h"
#include "app_core/RestAPIDataState.h"
#include "app_core/SignalManager.h"
#include "app_core/ZvFileUtils.h"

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
    bool success = true;
    try {
        const std::string path =
            CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(configType, "");
        const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(path);
        if (!text.empty()) {
            rapidjson::Document document;
            document.Parse(text.c_str());
            config = ShopItemConfig::createFromJsonObject(document);
        }
    } catch (const std::exception&) {
        success = false;
    }
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), success, nullptr);
}
