#pragma once

#include "Classes/platform/FacebookHelper.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/GameThreads.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/shell/TableSceneOf.h"
#include "Classes/table/SitNGoGameManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerLog.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "tests/ScreenRig.h"
#include "tests/table/SampleTable.h"

#include <gtest/gtest.h>

#include "cmake/Places.h"
#include "tests/table/ScriptedServer.h"

// A table with its real layers and game manager, connected over a real socket to a server that the test controls. The
// test steps the frames. While it waits for the network, the game's time stands still.
class TableRig : public ScreenRig {
public:
    using StatePtr = std::shared_ptr<PokerGameState>;
    using AnyStatePtr = std::shared_ptr<VADGameStateClass>;

    TableRig() : TableRig(Options{}) {}
    explicit TableRig(Options options) : ScreenRig(withGame(std::move(options))) {
        engine::files::addSearchPath(inBuild("/assets"));
        ServerLog::setLogLevel(0);
        // Simulated time passes faster than pings can arrive. With pings enabled, the connection would count as lost.
        AppConfig::Ins().ping_enabled = false;
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, -1);
        });
        UserDetailManager::initSharedInstance(&FacebookHelper::Ins());
        UserDetailManager::inst()->setUserIdInPreferences(501);
        UserDetailManager::inst()->setNameInPreferences("Priya");
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 50'000, ECurrencySource::UNKOWN);
        UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, 20'000);
        use<SampleCardLayer, SampleHUDLayer, PokerGameManager>(EGameId::POKER);
    }
    ~TableRig() {
        scenes().disconnectBeforeSceneChage();
        server.stop();
        EXPECT_TRUE(GameThreads::waitForAll(10)) << GameThreads::count() << " threads";
    }

    static SceneManager& scenes() { return *SceneManager::getInst(); }
    // Makes the game's tables use these classes for their cards, their HUD and their game manager.
    template <typename Cards, typename HUD, typename Manager>
    static void use(EGameId game) {
        *TableScene::makerFor(game) = &TableSceneOf<Cards, HUD, Manager>::make;
    }

    // Opens a table, as if the player had tapped it in the lobby.
    void open(EGameId game = EGameId::POKER) { open(game, server.port); }
    // With its name instead of its address, the server stands for one on another device.
    static void open(EGameId game, int port, EConnectionMode mode = EConnectionMode::ONLINE,
                     const std::string& host = "localhost") {
        scenes().setCurrentGameId(game);
        scenes().setCurrentConnectionMode(mode);
        scenes().setCustomTCPServerIP(host);
        scenes().setCustomTCPServerPort(static_cast<uint32_t>(port));
        scenes().changeScene(SceneEnum::IN_GAME);
    }
    // Opens the table and waits until the server has responded, so that the player can act.
    void join(EGameId game = EGameId::POKER) {
        open(game);
        EXPECT_TRUE(waitFor([&] { return server.receivedTypes() == std::vector{12, 21}; }));
        EXPECT_TRUE(waitFor([] { return table()->canSend(); }));
        engine::testing::step(0);
    }

    // leaveApp() and comeBack() do what the game's application does when the player switches to another app and
    // returns.
    static void leaveApp() {
        engine::stopLoop();
        SignalManager::applicationDidEnterBackground();
    }
    static void comeBack() {
        engine::startLoop();
        scenes().applicationWillEnterForeground();
        SignalManager::applicationWillEnterForeground();
    }

    static std::shared_ptr<GameManager> table() { return scenes().getGameManager(); }
    static SampleCardLayer& cards() { return *static_cast<SampleCardLayer*>(scenes().getCardLayer()); }

    // Steps frames in which no time passes until the condition holds. Returns false after a timeout.
    template <typename Condition>
    static bool waitFor(Condition condition, double realSeconds = 10) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(realSeconds);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            engine::testing::step(0);
        }
        return true;
    }
    // Sends a state of any game, and waits until the table shows it.
    void show(const AnyStatePtr& state) {
        const auto before = table()->currentGameState;
        ASSERT_TRUE(server.send(*state));
        ASSERT_TRUE(waitFor([&] { return table()->currentGameState != before; }));
        engine::testing::step(0);
    }

    // Passes a message to the game manager as if it had arrived from the server.
    static void receive(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        receive(type, finishedBody(builder));
    }
    static void receive(MsgType type, Bytes body = {}) {
        table()->OnServerResponse(type, body);
        engine::runMainThreadTasks();
    }
    static void receive(const AnyStatePtr& state) {
        flatbuffers::FlatBufferBuilder builder;
        state->serializeToFlatBufferFinal(builder);
        receive(MsgType::vadGameState, builder);
    }
    static void receive(const VADClientListClass& list) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(list.serializeToFlatBuffer(builder));
        receive(MsgType::vadClientList, builder);
    }
    // Passes a state to the game manager, and lets the table show it.
    static void see(const AnyStatePtr& state) {
        receive(state);
        engine::testing::step(0);
        engine::testing::step(0);
    }
    // Opens a table that shows this state. The server never sends anything.
    void sitDown(int players, const AnyStatePtr& first, EGameId game = EGameId::POKER) {
        server.manners = ScriptedServer::EManners::SILENT;
        open(game);
        ClientInfo own;
        own.sid = ScriptedServer::clientSid;
        flatbuffers::FlatBufferBuilder answer;
        answer.Finish(own.serializeToFlatBuffer(answer, false));
        receive(MsgType::rfbclientidentity, answer);
        receive(clients(players));
        engine::testing::step(0);
        see(first);
        // In this frame, the sign that the table is connecting disappears.
        engine::testing::step(0);
    }

    // Returns the state of a table with nine seats and this many players. The first is the player, and the others sit
    // to their left in this order.
    static StatePtr state(int players, int32_t phase = PokerPhase::betting) {
        auto result = std::make_shared<PokerGameState>(9, 50, 1000, 20000, 15000);
        result->gameId = EGameId::POKER;
        result->phase = phase;
        for (int i = 0; i < players; ++i) {
            const auto hand = result->addHand(ScriptedServer::clientSid + i, false);
            hand->tableIndex = (9 - i) % 9;
            hand->balance = 5000;
        }
        for (const int64_t id : {VADHandClass::boardId, VADHandClass::potId, VADHandClass::deckId})
            result->addHand(id, false);
        return result;
    }
    // Returns the client list for a state() with this many players.
    static VADClientListClass clients(int players, int64_t first = ScriptedServer::clientSid) {
        static constexpr const char* names[] = {"Priya", "Oleksandra", "Ben",   "Chidi",    "Maximilian",
                                                "Yuki",  "Fatima",     "Diego", "Annika M."};
        VADClientListClass list;
        for (int i = 0; i < players; ++i) {
            const auto client = std::make_shared<ClientInfo>();
            client->sid = first + i;
            client->userId = 501 + i;
            client->name = names[static_cast<size_t>(i) % std::size(names)];
            client->profilePicIdV2 = 3 + 7 * i;
            client->famePoints = 100 * i;
            list.addClient(client);
        }
        return list;
    }

    ScriptedServer server;

private:
    static Options withGame(Options options) {
        options.sceneManager = [] { return SceneManager::getInst(); };
        return options;
    }
};
