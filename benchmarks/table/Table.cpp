#include "Classes/server/ClientInfo.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/shell/TableSceneOf.h"
#include "Classes/table/PokerGameManager.h"
#include "app_core/AppConfig.h"
#include "app_core/DbCurrencyLevel.h"
#include "app_core/UserCurrencyManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "benchmarks/Allocations.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "tests/table/SampleTable.h"

#include <benchmark/benchmark.h>

// What a table of nine costs, drawing left out. The limits stand beside the times.
namespace {

constexpr int players = 9;
constexpr int64_t ownId = 9001;

using Builder = flatbuffers::FlatBufferBuilder;

// The middle of a hand: everybody has two cards and a bet, three lie on the board, the deck holds the rest.
void writeState(Builder& builder, int64_t firstBet) {
    PokerGameState state(players, 50, 1000, 20000, 15000);
    state.gameId = EGameId::POKER;
    state.phase = PokerPhase::betting;
    int card = 1;
    for (int i = 0; i < players; ++i) {
        const auto hand = state.addHand(ownId + i, false);
        hand->tableIndex = i;
        hand->balance = 5000 * (i + 1);
        hand->betAmounts[0] = i == 0 ? firstBet : 100 * i;
        hand->betStates[0] = VadBetActionClass::ActionType::CALL;
        hand->addCard(card++, 0);
        hand->addCard(card++, 0);
    }
    const auto board = state.addHand(VADHandClass::boardId, false);
    for (int i = 0; i < 3; ++i)
        board->addCard(card++, 0)->setFaceUpPublic(true);
    state.addHand(VADHandClass::potId, false)->balance = 12'000;
    state.addHand(VADHandClass::deckId, false);
    state.turnHandId = ownId + 3;
    state.serializeToFlatBufferFinal(builder);
}

void writeClients(Builder& builder) {
    VADClientListClass list;
    for (int i = 0; i < players; ++i) {
        const auto client = std::make_shared<ClientInfo>();
        client->sid = ownId + i;
        client->userId = 500 + i;
        client->name = "Player " + std::to_string(i);
        client->profilePicIdV2 = i + 1;
        client->famePoints = 1000 * i;
        list.addClient(client);
    }
    builder.Finish(list.serializeToFlatBuffer(builder));
}

// What the game runs on.
struct Device {
    Device() {
        static bool isPrepared = false;
        if (std::exchange(isPrepared, true))
            return;
        engine::testing::startTest();
        engine::files::addSearchPath(BUILD_DIR "/assets");
        engine::setDesignSize({1040, 608});
        AppConfig::Ins().setScreenSizeRelatedConfigs();
        DbCurrencyLevel::cacheAllLevels();
        PopupManager::initSharedInstance(nullptr, SceneManager::getInst());
        SceneManager::getInst()->setCurrentGameId(EGameId::POKER);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 50'000, ECurrencySource::UNKOWN);
    }
};

// A table without a server, in the running scene.
class Table : Device {
public:
    Table() {
        table.addLayersTo(*scene);
        engine::showScene(scene);
        engine::testing::step();
        ClientInfo own;
        own.sid = ownId;
        Builder answer;
        answer.Finish(own.serializeToFlatBuffer(answer, false));
        receive(MsgType::rfbclientidentity, answer);
        Builder clients;
        writeClients(clients);
        receive(MsgType::vadClientList, clients);
        engine::testing::step();
    }
    ~Table() {
        table.leave();
        engine::showScene(ZvScene::create());
        engine::testing::step();
    }

    const engine::RefPtr<ZvScene> scene = ZvScene::create();

    void receive(MsgType type, const Builder& builder) {
        table.gameManager->OnServerResponse(type, builder.GetBufferPointer());
    }
    int seats() const { return static_cast<int>(table.cardLayer->getProfilePics().size()); }
    // The controller hands the state on in one frame, the layers take it in the next.
    static void show() {
        engine::testing::step();
        engine::testing::step();
    }

private:
    TableSceneOf<SampleCardLayer, SampleHUDLayer, PokerGameManager> table;
};

void oneBetChanged(benchmark::State& state) {
    Table table;
    Builder states[2];
    writeState(states[0], 100);
    writeState(states[1], 200);
    table.receive(MsgType::vadGameState, states[0]);
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    size_t next = 0;
    for (auto _ : state) {
        state.PauseTiming();
        table.receive(MsgType::vadGameState, states[++next % 2]);
        state.ResumeTiming();
        table.show();
    }
    state.counters["limit_ms"] = 1;
}
BENCHMARK(oneBetChanged)->Unit(benchmark::kMillisecond);

void frameWithoutAState(benchmark::State& state) {
    Table table;
    Builder only;
    writeState(only, 100);
    table.receive(MsgType::vadGameState, only);
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    const int64_t before = allocations();
    for (auto _ : state)
        engine::testing::step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
    state.counters["limit_ms"] = 0.1;
}
BENCHMARK(frameWithoutAState)->Unit(benchmark::kMillisecond);

// All seats and cards are made. Their pictures were loaded for an earlier table.
void firstState(benchmark::State& state) {
    Builder only;
    writeState(only, 100);
    engine::RefPtr<ZvScene> keepsPictures;
    {
        Table earlier;
        earlier.receive(MsgType::vadGameState, only);
        earlier.show();
        keepsPictures = earlier.scene;
    }
    for (auto _ : state) {
        state.PauseTiming();
        auto table = std::make_unique<Table>();
        table->receive(MsgType::vadGameState, only);
        state.ResumeTiming();
        table->show();
        state.PauseTiming();
        if (table->seats() != players)
            state.SkipWithError("the state does not show");
        table = nullptr;
        state.ResumeTiming();
    }
    state.counters["limit_ms"] = 10;
}
BENCHMARK(firstState)->Unit(benchmark::kMillisecond);

// Leaving the table waits for it.
void readingAState(benchmark::State& state) {
    Table table;
    Builder only;
    writeState(only, 100);
    int waiting = 0;
    for (auto _ : state) {
        table.receive(MsgType::vadGameState, only);
        if (++waiting == 1000) {
            state.PauseTiming();
            table.show();
            waiting = 0;
            state.ResumeTiming();
        }
    }
    state.counters["limit_ms"] = 0.2;
}
BENCHMARK(readingAState)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
