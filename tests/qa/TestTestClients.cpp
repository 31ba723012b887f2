#include "Classes/qa/AdminRoomListPopup.h"
#include "Classes/qa/Test_GameManager.h"
#include "Classes/qa/TestingDebugLayer.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/RoomManager.h"
#include "Classes/table/GameManager.h"
#include "desktop/RemoteServers.h"
#include "tests/qa/TestersRig.h"
#include "tests/table/TableRig.h"

namespace {

// Waits for the threads that still notify the server when a player leaves a table.
struct LastThreads {
    ~LastThreads() { EXPECT_TRUE(GameThreads::waitForAll(10)) << GameThreads::count() << " threads"; }
};

// The online poker tables of this machine. waitFor() also runs the frames that automatic players need.
struct Tables {
    Tables() { poker = servers.find(EGameId::POKER); }

    // Returns the room of each player, by user id.
    std::map<int64_t, int64_t> players() const {
        std::map<int64_t, int64_t> found;
        std::lock_guard lock(poker->getLock());
        for (const auto& [id, room] : poker->getRoomManager()->getRooms())
            for (const std::vector<int64_t>* seats : {&room->players, &room->waitingPlayers, &room->bankruptPlayers})
                for (const auto& client : room->getClientsOfId(*seats))
                    found[client->userId] = id;
        return found;
    }
    // Steps slowly enough for the servers' threads. Otherwise players would be disconnected, since several seconds of
    // game time would pass without a message.
    template <typename Condition>
    static bool waitFor(const Condition& condition) {
        for (int frame = 0; frame < 4000 && !condition(); ++frame) {
            engine::testing::step();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return condition();
    }
    bool waitForPlayers(size_t count) const {
        return waitFor([&] { return players().size() >= count; });
    }

    LastThreads last;
    desktop::RemoteServers servers;
    GameServer* poker;
};

// With these random numbers, automatic players act immediately.
struct Hasty : engine::RandomSource {
    int32_t random31() override { return 1099; }
};

// Lets the automatic players check several times whether to act.
void letThemPlay() {
    for (int second = 0; second < 4; ++second) {
        engine::testing::advance(1.1);
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
}

} // namespace

TEST(TestClients, ActOnceInEachOfTheirTurns) {
    TableRig rig;
    Hasty random;
    engine::setRandom(&random);
    TableRig::scenes().setCustomTCPServerIP("127.0.0.1");
    TableRig::scenes().setCustomTCPServerPort(static_cast<uint32_t>(rig.server.port));
    Test_GameManager::startTestClients(1);
    using Types = std::vector<int>;
    ASSERT_TRUE(engine::testing::stepUntil([&] { return rig.server.receivedTypes() == Types{12, 21}; }, 20));
    // The tester uses the same secret at this server.
    EXPECT_NE(rig.server.received()[0]->as<FBSClientInfo>().seatSecret(), 0);

    // Automatic players don't act if it's somebody else's turn, if the betting is over, or if they have no hand.
    const auto betting = TableRig::state(3);
    betting->turnHandId = ScriptedServer::clientSid + 1;
    const auto over = TableRig::state(3, PokerPhase::showdown);
    over->turnHandId = ScriptedServer::clientSid;
    const auto without = TableRig::state(0);
    without->turnHandId = ScriptedServer::clientSid;
    for (const auto& state : {betting, over, without}) {
        rig.server.send(*state);
        letThemPlay();
        EXPECT_EQ(rig.server.receivedTypes(), (Types{12, 21})) << state->phase;
    }

    betting->turnHandId = ScriptedServer::clientSid;
    for (const int64_t player : {0, 1, 2})
        for (const int card : {1, 2})
            betting->getHandById(ScriptedServer::clientSid + player)->addCard(static_cast<int>(player) * 2 + card, 0);
    rig.server.send(*betting);
    EXPECT_TRUE(engine::testing::stepUntil([&] { return rig.server.receivedTypes() == Types{12, 21, 16}; }, 20));
    letThemPlay();
    EXPECT_EQ(rig.server.receivedTypes(), (Types{12, 21, 16}));
    Test_GameManager::endTestClients();
    engine::setRandom(nullptr);
}

TEST(TestClients, DoNotChangeTheTestersOwnGame) {
    const TestersRig rig;
    const Tables tables;
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    scenes.setContextVariables(EGameId::TEENPATTI, EGameVariation::NONE, EConnectionMode::OFFLINE);
    const int64_t chips = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);

    const auto layer = TestingDebugLayer::create();
    SceneManager::getInst()->getScene()->addChild(layer);
    engine::testing::step();
    engine::testing::tap(layer->children().front());
    EXPECT_EQ(scenes.getCurrentGameId(), EGameId::TEENPATTI);
    EXPECT_EQ(scenes.getCurrentConnectionMode(), EConnectionMode::OFFLINE);

    ASSERT_TRUE(tables.waitForPlayers(10));
    const auto players = tables.players();
    EXPECT_GE(players.begin()->first, 20000);
    EXPECT_LE(players.begin()->first, 24999);
    EXPECT_EQ(players.rbegin()->first - players.begin()->first, 9);

    // By now some automatic players are pausing before they act.
    engine::testing::stepUntil([] { return false; }, 1);
    const auto start = std::chrono::steady_clock::now();
    Test_GameManager::endTestClients();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), chips);
    EXPECT_TRUE(Tables::waitFor([&] { return tables.players().empty(); }));
}

TEST(TestClients, CanBeJoinedByAnAdministrator) {
    TestersRig rig;
    Tables tables;
    rig.console.watch(tables.poker);
    EXPECT_EQ(rig.console.tell("open\nsesame"), "");
    engine::http().setAnswer([&](const engine::RefPtr<engine::HttpRequest>& request) {
        const bool isStatus = request->url().find("/poker/json") != std::string::npos;
        return engine::make<engine::HttpResponse>(request, isStatus ? 200 : -1,
                                                  isStatus ? rig.console.tell(TestersRig::credentials()) : "");
    });
    GameRig::setUserId(42);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 100'000, ECurrencySource::QA_INTERFACE);
    rig.closePopups();
    Test_GameManager::startTestClients(1);
    ASSERT_TRUE(tables.waitForPlayers(1));

    AppConfig::Ins().runTimeAdmin = true;
    AdminRoomListPopup::show();
    ASSERT_TRUE(Tables::waitFor([&] { return rig.shows("join_button"); }));
    rig.advance(1);
    rig.savePicture("qa_online_players");
    const int64_t room = tables.players().begin()->second;
    rig.tap("join_button");
    rig.advance(1);
    rig.tap("ok");
    // The other player may lose their seat in the meantime.
    ASSERT_TRUE(Tables::waitFor([&] { return tables.players().contains(42); }));
    EXPECT_EQ(tables.players()[42], room);

    Test_GameManager::endTestClients();
    SceneManager::getInst()->disconnectBeforeSceneChage();
    rig.console.watch(nullptr);
    engine::http().setAnswer({});
}
