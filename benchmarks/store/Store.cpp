#include "Classes/lobby/MainMenuLayer.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for the shop, and for a purchase. Prints the figures with their limits.
namespace {

// Opens the lobby of a device that has the shop's items and their pictures.
void enterLobby() {
    static GameApp app;
    [[maybe_unused]] static const bool once = [] {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-store-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        engine::files::addSearchPath(inSource("/backend/content/files"));
        desktop::answerForJava();
        engine::java::answer("PlatformUtilities", "isConnectedToInternet",
                             [](const engine::java::Arguments&) -> engine::java::Value { return true; });
        engine::launchApp(app);
        AppConfig::Ins().setValueForKey("server_unix_timestamp", "1700000000000");
        LocalInAppItemDefinitions::getInstance().initializeInAppItems();
        PurchaseHelper::getInstance();
        backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
        CDNCentralConfigManager& configs = CDNCentralConfigManager::getInstance();
        ZvFileUtils::getInstance().saveStringToEncryptedFile(
            configs.getLocalPathForJsonEncryptedFile(ECDNConfigType::SHOP_ITEM_CONFIG, ""),
            content.json("configs/shop_item_config/shop_item_config.json").value_or(""));
        engine::runFrame(1.0 / 60);
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::runFrame(1.0 / 60);
        configs.getDataState(ECDNConfigType::SHOP_ITEM_CONFIG)->successFullyFetched();
        return true;
    }();
}

// Opens the shop and closes it again. Returns the seconds until the player saw it.
double openAndClose() {
    const auto start = std::chrono::steady_clock::now();
    const auto shop = ShopMainPopup::show();
    engine::runFrame(1.0 / 60);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    shop->close(false);
    for (int i = 0; i < 3; ++i)
        engine::runFrame(1.0 / 60);
    return taken.count();
}

void openShop(benchmark::State& state) {
    enterLobby();
    // Open it once before measuring, since the first time loads the pictures.
    openAndClose();
    for (auto _ : state)
        state.SetIterationTime(openAndClose());
    state.counters["limit_ms"] = 50;
}
BENCHMARK(openShop)->UseManualTime()->Unit(benchmark::kMillisecond);

// Grants a purchase. This saves the preferences once.
void grantPurchase(benchmark::State& state) {
    enterLobby();
    int64_t order = 0;
    for (auto _ : state) {
        ZvPurchaseProduct product;
        product.name = product.id = "v2_regular_inapp_2";
        product.transactionID = std::to_string(++order);
        PurchaseHelper::getInstance().onSuccess(product);
    }
}
BENCHMARK(grantPurchase)->Unit(benchmark::kMicrosecond);

// Opens the lobby during a sale, which it checks in every frame. When the lobby refreshes, it does more.
MainMenuLayer* lobbyWithSale() {
    enterLobby();
    auto* sale = dynamic_cast<SaleInAppItemV2*>(InAppItemsManagerV2::getInstance().getItemWithId("v2_sale_king"));
    sale->setIsActive(true);
    sale->setValidatedByServer(true);
    sale->setAssetsLocalStoragePath("sale_starter_pack");
    sale->setStartTime(AppConfig::Ins().getCurrentServerTimeSecs());
    MainMenuLayer* lobby = SceneManager::getInst()->getMainMenuLayer();
    lobby->updateUIElements();
    return lobby;
}

void updateLobbyInSale(benchmark::State& state) {
    MainMenuLayer* lobby = lobbyWithSale();
    for (auto _ : state)
        lobby->update(1.0f / 60);
    state.counters["limit_us"] = 50;
}
BENCHMARK(updateLobbyInSale)->Unit(benchmark::kMicrosecond);

void refreshLobbyInSale(benchmark::State& state) {
    MainMenuLayer* lobby = lobbyWithSale();
    for (auto _ : state)
        lobby->updateUIElements();
    state.counters["limit_us"] = 1000;
}
BENCHMARK(refreshLobbyInSale)->Unit(benchmark::kMicrosecond);

} // namespace

BENCHMARK_MAIN();
