/*
 * Measures three frequent or heavy jobs of a player's account: saving a changed balance, updating
 * the gem timer and loading the collectables. They work on the app's shared instances, whose state
 * outlasts a single run, so the first two set their starting balance each time. Those two also
 * need prepareDevice() first, while the third writes the file that it loads. Setup stays outside
 * the timed loops.
 */
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PreferenceSecurityManager.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <benchmark/benchmark.h>

using enum ECurrency;

namespace {

// Simulates the device of a long-time player, with 300 preferences and 200 levels for coins.
void prepareDevice() {
    // The benchmark library calls each function several times, but a static variable is
    // initialized only once. Running this again would fail at CREATE TABLE, since the table exists
    // by then.
    [[maybe_unused]] static const bool once = [] {
        const std::string package = engine::files::writablePath() + "package/";
        engine::files::makeDirectory(package);
        {
            // The inner block closes the database before the levels are cached.
            SQLite::Database database(package + "STATIC.db", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
            database.exec("CREATE TABLE currency_level (currency_id, levelId, min, max, name, reward1, reward2, extra, "
                          "safe)");
            // The levels adjoin without gaps: level 1 covers 0 to 999, and level 200 covers
            // 199'000 to 199'999.
            for (int id = 1; id <= 200; ++id)
                database.exec("INSERT INTO currency_level VALUES (0, " + std::to_string(id) + ", " +
                              std::to_string((id - 1) * 1000) + ", " + std::to_string(id * 1000 - 1) +
                              ", '', 0, 0, '', -1)");
        }
        engine::files::addSearchPath(package, true);
        DbCurrencyLevel::cacheAllLevels();
        // The largest value, 299 * 1'000'003 = 299'000'897, still fits into an int.
        for (int i = 0; i < 300; ++i)
            engine::store().setString("SOME_PREFERENCE_" + std::to_string(i), std::to_string(i * 1'000'003));
        GameUserPreferences::Inst().getSecurityManager().addSecuredKey(
            UserCurrencyManager::getInstance().getPrefKeyForCurrencyBalance(COIN), UserPreferenceKey::EKeyType::INT64);
        return true;
    }();
}

// Changes the balance, as after every hand at a table.
void changeCoins(benchmark::State& state) {
    prepareDevice();
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // This is the lower end of level 200, the last one in the table.
    wallet.setUserBalance(COIN, 199'000, ECurrencySource::INIT_USER_BALANCE);
    // The amount differs from the previous one in every iteration: 7, 14 and so on up to 994, then
    // 1. Saving the same amount again might cost less.
    int64_t chips = 0;
    for (auto _ : state)
        wallet.saveOnInGameAmountChange(COIN, chips = (chips + 7) % 1000);
}

// Updates the timer that refills gems, as in every frame of the main menu.
void watchTheGenerator(benchmark::State& state) {
    prepareDevice();
    UserCurrencyManager::getInstance().setUserBalance(GEMS, state.range(0), ECurrencySource::INIT_USER_BALANCE);
    CurrencyGenerator& generator = CurrencyGenerator::getInstance(GEMS);
    generator.initialize(GEMS, 7200, 1, 3);
    // The time is simulated in milliseconds and advances by 16 for each frame, so the result
    // doesn't depend on the real clock.
    int64_t now = 1'700'000'000'000;
    for (auto _ : state) {
        now += 16;
        generator.checkAndResetTimer(now);
        // Without DoNotOptimize, the compiler could drop calls whose results nobody uses.
        benchmark::DoNotOptimize(generator.getRemainingTime(now));
        benchmark::DoNotOptimize(generator.isSaturated());
    }
}

// Loads the list of collectables, as when the day's configuration arrives. From the second time on, it replaces the
// loaded list.
void loadCatalogue(benchmark::State& state) {
    engine::files::addSearchPath(engine::files::writablePath(), true);
    // Builds 1000 entries with the ids 1001 to 2000, with a comma before each but the first.
    std::string text = R"({"collectables":[)";
    for (int i = 0; i < 1000; ++i)
        text += std::string(i == 0 ? "" : ",") + R"({"collectableId":)" + std::to_string(1001 + i) +
                R"(,"type":1080,"name":"Collectable )" + std::to_string(i) +
                R"(","description":"A banner for your profile","costCurrencyId":"GEMS","costAmount":5})";
    // The file goes to the path that the configuration manager gives for collectables. It is
    // written before the loop, so only loading is timed.
    ZvFileUtils::getInstance().saveStringToEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::COLLECTABLEV2_CONFIG,
                                                                                ""),
        text + "]}");
    for (auto _ : state)
        UserCollectableManagerV2::getInstance().parseCDNConfigJsonFile();
    // A load that fails would look very fast, and one that appended to the old list would end with
    // more than 1000 entries. Both are reported as errors here.
    if (UserCollectableManagerV2::getInstance().getCollectables()->size() != 1000)
        state.SkipWithError("the catalogue was not loaded");
}

BENCHMARK(changeCoins)->Unit(benchmark::kMicrosecond);
// Runs once without gems and once with 3, which is also the last argument of initialize().
BENCHMARK(watchTheGenerator)->Arg(0)->Arg(3);
BENCHMARK(loadCatalogue)->Unit(benchmark::kMillisecond);

} // namespace
