#pragma once

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/ShopItemDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

// A screen with a player who is online and may buy. The phone's store is simulated, and every purchase succeeds.
class StoreRig : public ScreenRig {
public:
    static constexpr int64_t now = 1'700'000'000;
    static constexpr int64_t me = 11;

    explicit StoreRig(Options options = {}, int32_t edition = 6) : ScreenRig(std::move(options)) {
        // Find downloaded files, and treat all other files of the content network as downloaded too.
        engine::files::addSearchPath(engine::files::writablePath());
        engine::files::addSearchPath(inSource("/backend/content/files"));
        AppConfig::Ins().app_id = edition;
        AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
        setOnline(true);
        engine::java::answer(store, "purchase", [this](const engine::java::Arguments& given) -> engine::java::Value {
            sell(std::get<std::string>(given.at(0)));
            return true;
        });
        LocalInAppItemDefinitions::getInstance().initializeInAppItems();
        PurchaseHelper::getInstance();
        ShopItemDataManager::getInstance();
        fetchSales("[]");
        engine::java::deliver(store, "nativeOnRequestResult", 0, "", "[]", "");
        UserDetailManager::initSharedInstance(nullptr);
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, me);
        setBalance(ECurrency::COIN, 30'000);
        setBalance(ECurrency::GEMS, 0);
        learnOwned("[]");
        engine::testing::step();
    }

    static void setOnline(bool online) {
        engine::java::answer("PlatformUtilities", "isConnectedToInternet",
                             [online](const engine::java::Arguments&) -> engine::java::Value { return online; });
    }
    // Simulates the store's report that the product was bought. The game receives it in the next frame.
    void sell(const std::string& product) {
        engine::java::deliver(store, "nativeOnPayResult2", 0, product, "", "", "order " + std::to_string(++orders), "");
    }
    static InAppItemV2* item(const std::string& id) { return InAppItemsManagerV2::getInstance().getItemWithId(id); }

    static int64_t balance(ECurrency currency) { return UserCurrencyManager::getInstance().getUserBalance(currency); }
    static void setBalance(ECurrency currency, int64_t amount) {
        UserCurrencyManager::getInstance().setUserBalance(currency, amount, ECurrencySource::UNKOWN);
    }
    // Simulates the server's response with the collectables that the player owns, a JSON array.
    static void learnOwned(const std::string& list) {
        rapidjson::Document document;
        document.Parse(list);
        UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(document, true, me);
    }
    static int64_t owned(int32_t collectable) {
        const auto record = UserCollectableManagerV2::getInstance().getUserCollectableById(me, collectable);
        return record ? record->count : 0;
    }

    // Returns a JSON file as the local backend publishes it. The backend runs its events and offers in rotation. `turn`
    // chooses the current ones, counted from 1, and 0 follows the date.
    static std::string published(const std::string& path, int32_t turn = 0) {
        backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
        content.setTurn(turn);
        return content.json(path).value_or("");
    }
    // Installs a configuration of the shop as if it had just been downloaded.
    static void fetchShopConfig(const std::string& text) {
        CDNCentralConfigManager& content = CDNCentralConfigManager::getInstance();
        ZvFileUtils::getInstance().saveStringToEncryptedFile(
            content.getLocalPathForJsonEncryptedFile(ECDNConfigType::SHOP_ITEM_CONFIG, ""), text);
        content.getDataState(ECDNConfigType::SHOP_ITEM_CONFIG)->successFullyFetched();
    }
    static void fetchSales(const std::string& text) {
        rapidjson::Document document;
        document.Parse(text.c_str());
        ASSERT_TRUE(document.IsArray()) << text;
        InAppItemsManagerV2::getInstance().onItemListFromServer(document);
    }
    // Copies the layouts of a sale to the device as if they had been downloaded.
    static void unpackSale(const std::string& folder) {
        const std::string content = engine::files::writablePath() + "cdn_others/";
        std::filesystem::create_directories(content);
        std::filesystem::copy(inSource("/backend/content/files/") + folder, content + folder,
                              std::filesystem::copy_options::recursive | std::filesystem::copy_options::skip_existing);
    }

private:
    static constexpr const char* store = "PurchaseNativeHelperInJava";
    int orders = 0;
};
