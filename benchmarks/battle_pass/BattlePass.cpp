/*
 * Prepares a battle pass season without a server and times rebuilding the strip of tiles,
 * unlocking the upper row and reading the claimable rewards. All three begin with beginSeason(),
 * which puts the configuration on the disk, marks it as fetched and gives the player points. They
 * then work on the one shared BattlePassDataManager, so what a benchmark unlocks stays there
 * unless it is cleared.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/QuestMainPopup.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/Content.h"
#include "benchmarks/TableOnStage.h"
#include "cmake/Places.h"

#include <benchmark/benchmark.h>

// Measures the battle pass screen, and how long it takes to save a purchase. Prints the figures with their limits.
namespace {

// The time of the season in seconds. beginSeason() multiplies it by 1000, since the configuration
// holds milliseconds.
constexpr int64_t now = 1'782'864'000;

// Starts the season of the local backend, with a player in its last tier.
void beginSeason() {
    prepareDevice();
    AppConfig::Ins().battlepass_feature_enabled = true;
    SceneManager::getInst()->changeScene(SceneEnum::LOGIN);
    engine::files::addSearchPath(engine::files::writablePath(), true);
    engine::files::addSearchPath(inSource("/backend/content/files"));
    // A fixed time keeps the season running whatever the day on which the benchmark runs.
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
    // Names the prizes that rewards may contain: coins, gems, collectables in the range from 2001
    // to 8000, and the treasure boxes 0, 1 and 2. A new kind of prize in the backend's
    // configuration has to be added here as well.
    const auto validator = std::make_shared<GenericPrizeValidator>();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        validator->addValidCurrency(currency);
    validator->addValidCollectableV2Range(2001, 8000);
    for (const int box : {0, 1, 2})
        validator->addValidTreasureBoxes(box);
    BattlePassDataManager::getInstance().rewardValidator = validator;
    // The address only serves to construct the content. No server is started for it, since the
    // configuration is read by a direct call below.
    backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
    CDNCentralConfigManager& configs = CDNCentralConfigManager::getInstance();
    // Writes the configuration to the path where the manager expects its local copy, in the same
    // enciphered form. If the content has no such file, an empty text is saved.
    ZvFileUtils::getInstance().saveStringToEncryptedFile(
        configs.getLocalPathForJsonEncryptedFile(ECDNConfigType::BATTLE_PASS_CONFIG, ""),
        content.json("configs/battle_pass_config/battle_pass_config.json").value_or(""));
    // Marks both configurations as fetched, as after a download. The file has to be saved before
    // this, so that whoever reads the configuration from now on finds it.
    for (const ECDNConfigType type : {ECDNConfigType::CENTRAL_CONFIG, ECDNConfigType::BATTLE_PASS_CONFIG})
        configs.getDataState(type)->successFullyFetched();
    engine::testing::step();
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::BATTLE_PASS_POINTS, 600,
                                                         ECurrencySource::QUEST_COMPLETION_REWARD);
}

void rebuildStrip(benchmark::State& state) {
    beginSeason();
    const auto popup = QuestMainPopup::show(QuestMainPopup::EQuestMainPopupTab::BATTLE_PASS);
    // Gives the popup time to open and create its tiles before the list is looked up.
    engine::testing::advance(2);
    auto* list = ZvUI::find<ZvScrollViewControllerNode>(ZvUI::findNodeWithName(popup, "panel_battlepass_scroll_view"),
                                                        ZvScrollViewControllerNode::CONTROLLER_NODE_NAME);
    // Tile 12 stands for a filled strip. Without this check, the benchmark could measure the
    // rebuilding of an empty list and report a very good time.
    if (!list || !list->getTile(12)) {
        state.SkipWithError("there are no tiles");
        return;
    }
    for (auto _ : state)
        list->repopulateTiles();
    state.counters["limit_ms"] = 16;
}
BENCHMARK(rebuildStrip)->Unit(benchmark::kMillisecond);

// Unlocks all rewards of the upper row at once. Each save waits for the disk.
void unlockUpperRow(benchmark::State& state) {
    beginSeason();
    BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    for (auto _ : state) {
        pass.checkAndMakeRewardsClaimableOnBattlePassLevelChange(0, 1);
        state.PauseTiming();
        // Takes the rewards back, so that the next iteration has the same ones to unlock and save
        // again. This is left out of the time.
        pass.clearAllPendingRewardsFromFutureEvent();
        state.ResumeTiming();
    }
}
BENCHMARK(unlockUpperRow)->Unit(benchmark::kMillisecond);

// Reads the claimable rewards, as the lobby does whenever it refreshes.
void askForRewards(benchmark::State& state) {
    beginSeason();
    // The rewards are unlocked once before the loop, so the loop measures only reading them.
    BattlePassDataManager::getInstance().checkAndMakeRewardsClaimableOnBattlePassLevelChange(0, 1);
    for (auto _ : state)
        benchmark::DoNotOptimize(BattlePassDataManager::getInstance().getAllClaimableRewards());
    state.counters["limit_us"] = 20;
}
BENCHMARK(askForRewards)->Unit(benchmark::kMicrosecond);

} // namespace

BENCHMARK_MAIN();
