/*
 * Times what active quests add to settling a poker hand, what a progress banner costs, and how
 * long the quest screen takes to refresh. Each benchmark starts with giveQuests, which fills the
 * quest singletons directly instead of downloading a config. settledHand then passes a fixed pair
 * of game states to the quest handlers and watches the saved file to see when progress is written.
 * The other two work in the LOGIN scene, on the toast layer and on an open popup.
 */
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestHUDProgressAnimationHandler.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/quests/QuestsConfig.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rooms/PokerGameState.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/ui_core/SceneEnum.h"
#include "benchmarks/TableOnStage.h"

#include <benchmark/benchmark.h>
#include <sys/stat.h>

// Measures what quests cost at the table and on their own screen. Prints the figures with their limits.
namespace {

// In seconds. The setting for the server's time takes milliseconds, so it's multiplied by 1000
// there.
constexpr int64_t now = 1'700'000'000;
constexpr int64_t me = 5;

// Gives the player this many quests. Every poker hand counts towards all of them.
void giveQuests(int count) {
    prepareDevice();
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
    QuestDataManager& offers = QuestDataManager::getInstance();
    offers.supportedQuestDurationTypes = {EQuestDurationType::DAILY};
    // The configs are built below, so their data states are marked as fetched by hand.
    for (const ECDNConfigType type : {ECDNConfigType::CENTRAL_CONFIG, ECDNConfigType::QUEST_CONFIG})
        CDNCentralConfigManager::getInstance().getDataState(type)->successFullyFetched();
    const auto config = std::make_shared<QuestsConfig>();
    for (int id = 1; id <= count; ++id) {
        const auto quest = std::make_shared<Quest>();
        quest->questID = id;
        // So many tasks that no quest is completed while measuring: settledHand settles 201 hands
        // at most per run.
        quest->numTasksForQuestCompletion = 1'000'000'000;
        quest->questGoButtonDestination = 0;
        quest->textMap = {{"title", "At the Table"}, {"description", "Play hands of poker"}};
        quest->taskEligibilityCriterionMap = {{"gameID", 10}, {"minTableCards", 0}};
        for (const int32_t currency : {0, 1, 5})
            quest->rewards.push_back(std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, currency, 25'000));
        config->quests.push_back(quest);
    }
    // Needs the complete list of quests, so it comes after the loop.
    config->updateDerivedMap();
    offers.questConfigs = {{EQuestDurationType::DAILY, config}};
    // Uses the same IDs, 1 to count, as the config above, so that each running quest has its
    // definition.
    for (int id = 1; id <= count; ++id)
        UserQuestsDataManager::getInstance().addUserQuest(
            id, EUserQuestStatus::RUNNING, offers.getExpiryTimeBasedOnDurationType(EQuestDurationType::DAILY));
    // The return values aren't needed. The calls make sure that both handlers exist before a
    // benchmark sends them anything.
    QuestTaskSignalHandler::getInstance();
    QuestHUDProgressAnimationHandler::getInstance();
    engine::testing::step();
}

std::shared_ptr<PokerGameState> handInPhase(int32_t phase) {
    auto state = std::make_shared<PokerGameState>(9, 50, 1000, 20000, 15000);
    state->gameId = EGameId::POKER;
    state->phase = phase;
    for (const int card : {1, 14})
        state->addHand(me, false)->addCard(card, 0);
    // The board gets no cards, and the quests accept that with a minTableCards of 0.
    state->addHand(VADHandClass::boardId, false);
    return state;
}

// Returns the inode of the saved file. It changes with each save, since that creates a new file.
ino_t storeOnDisk() {
    // Starts zeroed, so a file that doesn't exist yet gives inode 0, and its first save also
    // counts as a change.
    struct stat file{};
    stat(FutureEventsManager::getInstance().getDataFilePath().c_str(), &file);
    return file.st_ino;
}

void settledHand(benchmark::State& state) {
    giveQuests(6);
    const auto betting = handInPhase(PokerPhase::betting);
    const auto result = handInPhase(PokerPhase::result);
    // Both calls get the new state first and the previous one second, as when a hand goes from
    // betting to its result.
    const auto settle = [&] {
        SignalManager::onGameStateUpdate(result, betting, me, true);
        QuestTaskSignalHandler::getInstance().onStateBooked(result, betting, me);
    };
    // Settle one hand before measuring, since the first one also creates the records of progress that the player hasn't
    // seen.
    settle();
    engine::testing::step();
    double writesAtOnce = 0;
    double writesLater = 0;
    for (auto _ : state) {
        state.PauseTiming();
        const ino_t before = storeOnDisk();
        state.ResumeTiming();
        settle();
        state.PauseTiming();
        // Taken before the next step, to tell a save during settling from one put off to the
        // following frame. Each comparison adds 0 or 1, so several saves within one of these spans
        // count once.
        const ino_t after = storeOnDisk();
        writesAtOnce += after != before;
        engine::testing::step();
        writesLater += storeOnDisk() != after;
        state.ResumeTiming();
    }
    // Guards against measuring hands that the quests ignore. The hand settled before the loop
    // counts too, so 200 iterations must leave at least 201 tasks completed on the last of the six
    // quests.
    const auto last = UserQuestsDataManager::getInstance().getUserQuest(6);
    if (!last || last->numTasksCompleted <= state.iterations())
        state.SkipWithError("the hands did not count");
    const auto hands = static_cast<double>(state.iterations());
    state.counters["limit_ms"] = 1;
    // Divided by the number of hands: 1 means a save for each hand, 0 means none.
    state.counters["writes_at_once"] = writesAtOnce / hands;
    state.counters["writes_in_next_frame"] = writesLater / hands;
}
BENCHMARK(settledHand)->Unit(benchmark::kMillisecond)->Iterations(200);

// Shows the banner with a quest's progress. It appears while a hand is being settled.
void banner(benchmark::State& state) {
    giveQuests(1);
    SceneManager::getInst()->changeScene(SceneEnum::LOGIN);
    engine::testing::step();
    for (auto _ : state) {
        QuestHUDProgressAnimationHandler::getInstance().showAnimationNow(1, 0);
        state.PauseTiming();
        // Shows that the banner was really created. The layer is then emptied, so that the next
        // iteration can't pass this check thanks to an old banner, and banners don't pile up.
        engine::Node* toasts = SceneManager::getInst()->getToastLayer();
        if (toasts->children().empty())
            state.SkipWithError("the banner did not open");
        toasts->removeAllChildren();
        state.ResumeTiming();
    }
    state.counters["limit_ms"] = 2;
}
BENCHMARK(banner)->Unit(benchmark::kMillisecond)->Iterations(200);

void listOfNine(benchmark::State& state) {
    giveQuests(9);
    SceneManager::getInst()->changeScene(SceneEnum::LOGIN);
    engine::testing::step();
    const auto popup = QuestMainPopup::show(QuestMainPopup::EQuestMainPopupTab::QUESTS);
    // Lets the popup run for a while first, so that the loop times refreshing and not opening.
    for (int i = 0; i < 60; ++i)
        engine::testing::step();
    for (auto _ : state)
        popup->refreshUIAndTranslations();
    state.counters["limit_ms"] = 16;
}
BENCHMARK(listOfNine)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
