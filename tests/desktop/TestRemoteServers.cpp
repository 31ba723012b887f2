/*
 * Starts the servers for the online games and joins them with test players, as the app would. Each
 * test takes its own ports and loads AppConfig before it creates RemoteServers, since both sides
 * find each other through the ports in these settings. The servers live in an inner block, and
 * waitForAll checks after its end that their threads finish. Servers work on their own threads, so
 * the tests wait for a result in a loop instead of expecting it at once.
 */
#include "desktop/RemoteServers.h"

#include "Classes/server/BotDetails.h"
#include "Classes/shell/LocalServerManager.h"
#include "app_core/account/UserConnectionStatus.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "desktop/Ports.h"
#include "tests/OtherPlayer.h"
#include "tests/rooms/TablePlayer.h"
#include "tests/server/ServerRig.h"

namespace {

// A player who joins a table only to receive its state.
struct Onlooker {
    // read ignores the bytes, so the same type works for each game, whatever its states look like.
    // Any state that arrives makes lastState non-null, and that is all the tests need to know.
    struct State {};
    static std::shared_ptr<State> read(const uint8_t*) { return std::make_shared<State>(); }
    void look(const State&, int64_t) {}
};

// Joins with the given money and waits for the first state. Each round moves the rig on and then
// sleeps for a real millisecond, which gives the server's threads time to answer. After 5000
// rounds, at least five seconds, it gives up and returns false.
bool seesATable(RoomRig& rig, int port, EGameId game, int64_t money) {
    const TablePlayer<Onlooker> player(port, game, money);
    for (int i = 0; i < 5000 && !player.lastState(); ++i) {
        rig.advance(10);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return player.lastState() != nullptr;
}

} // namespace

// For each online game, a server must run on the port in the packaged settings.
TEST(RemoteServers, SeatAPlayerInEachGame) {
    RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    LocalServerManager::getInstance().checkAndInitServers();
    {
        const desktop::RemoteServers servers;
        const AppConfig& config = AppConfig::Ins();
        // TEENPATTI appears twice because two ports serve tables with this game id. The money
        // differs since each row must suit the tables on its port.
        const std::tuple<EGameId, int, int64_t> tables[] = {
            {EGameId::POKER, config.remote_poker_server_port, 50'000},
            {EGameId::SITNGO, config.remote_sitngo_server_port, 100'000},
            {EGameId::BLACKJACK, config.remote_blackjack_server_port, 50'000},
            {EGameId::TEENPATTI, config.remote_teenpatti_server_port, 150'000},
            {EGameId::TEENPATTI, config.remote_variations_server_port, 150'000},
            {EGameId::CHAADAR, config.remote_chaadar_server_port, 10'000},
        };
        for (const auto& [game, port, money] : tables)
            EXPECT_TRUE(seesATable(rig, port, game, money)) << EGameId_toString(game);
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

// The server reports that a simulated friend is playing, but they take a seat only when a player joins them, also from
// another copy of the game.
TEST(RemoteServers, SeatAFriendAtTheTableWhereThePlayerJoins) {
    RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    LocalServerManager::getInstance().checkAndInitServers();
    engine::testing::connectNetwork();
    backend::LocalBackend backend(inSource("/backend/content"));
    // Questions about places go directly to the servers of this process. Only the servers created
    // below can therefore add anything to the answers.
    backend.answerFor("places", desktop::RemoteServers::placesOf);
    ASSERT_TRUE(backend.start());
    const OtherPlayer ben(backend.address(), "Ben", "bens-device");
    // Asks, with Ben's token, where the simulated friend 900001 and Ben himself are playing. Users
    // without a place are left out, so the size tells who plays: 1 for the friend alone, 2 once
    // Ben has joined, and 0 when the servers are gone.
    const auto places = [&] {
        rapidjson::Document answer;
        answer.Parse(callBackend("GET",
                                 fmt::format("{}/tcpserverinfo/userconnectionstatus/getForUsers?userIdList=[900001,{}]",
                                             backend.address(), ben.userId),
                                 ben.token));
        return answer;
    };
    {
        const desktop::RemoteServers servers;
        const auto before = places();
        ASSERT_EQ(before.Size(), 1U);
        const auto place = UserConnectionStatus::createFromJsonObject(before[0]);
        EXPECT_TRUE(place->connected);
        EXPECT_EQ(place->tcpServerPort, static_cast<uint32_t>(AppConfig::Ins().remote_poker_server_port));
        EXPECT_LE(place->roomMinBuyIn, 3000);

        // Ben joins through the port that was reported for the friend, and names the friend. This
        // must bring both into the same room, which the equal room ids below confirm.
        const TablePlayer<Onlooker> player(static_cast<int>(place->tcpServerPort), EGameId::POKER, 20'000,
                                           {.userId = ben.userId, .friendUserId = 900001});
        for (int i = 0; i < 5000 && !player.lastState(); ++i) {
            rig.advance(10);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        const auto now = places();
        ASSERT_EQ(now.Size(), 2U);
        EXPECT_GE(now[0]["roomId"].GetInt64(), 1);
        EXPECT_EQ(now[0]["roomId"], now[1]["roomId"]);
    }
    EXPECT_EQ(places().Size(), 0U);
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

// The server notices a silent connection after fifteen seconds, but keeps the seat while the app may reconnect.
TEST(RemoteServers, KeepTheSeatOfAnUnresponsivePlayer) {
    const RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    {
        const desktop::RemoteServers servers;
        TestPlayer player(AppConfig::Ins().remote_poker_server_port, 7);
        // Send one ping at the start, and then no more.
        player.connection->waits.ping = 1000;
        ASSERT_TRUE(player.join());
        const int64_t sid = player.sid();
        // Just more than the fifteen seconds, so the server must now regard the connection as
        // lost.
        engine::testing::moveClocks(16);
        // On a busy machine, the ping may arrive only now, so the clock must go on.
        ASSERT_TRUE(playUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));
        // The silence now lasts 38 seconds in total, and the seat must still be there.
        engine::testing::moveClocks(22);
        ASSERT_TRUE(player.comeBack());
        // The first of these messages belongs to the join, so a second one shows that the server
        // has accepted the return. The unchanged sid then proves that it is the old seat and not a
        // new one.
        EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) == 2; }));
        EXPECT_EQ(player.sid(), sid);
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

// Friends must not be led to a seat that is only kept.
TEST(RemoteServers, ReportWhereAPlayerSitsAfterARestart) {
    RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    {
        const desktop::RemoteServers servers;
        // Returns the player even if no state has arrived after 5000 rounds, and leaves it to the
        // checks of getGame to notice. The caller keeps the result, so that the player stays
        // connected.
        const auto sitDown = [&](EGameId game, int port) {
            auto player = std::make_unique<TablePlayer<Onlooker>>(port, game, 50'000,
                                                                  TablePlayer<Onlooker>::Account{.userId = 7});
            for (int i = 0; i < 5000 && !player->lastState(); ++i) {
                rig.advance(10);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            return player;
        };
        // Asks only for the user 7. Anything but exactly one place gives an empty string, so
        // reporting both the kept seat and the new one would fail too.
        const auto getGame = [] {
            rapidjson::Document places;
            places.Parse(desktop::RemoteServers::placesOf("7 0 {}\n"));
            return places.Size() == 1 ? std::string(places[0]["gameId"].GetString()) : "";
        };
        const auto before = sitDown(EGameId::POKER, AppConfig::Ins().remote_poker_server_port);
        EXPECT_EQ(getGame(), "POKER");
        {
            // Ends the connection from the server's side while the player object still exists. The
            // client table is shared with the server's thread, so the lock is needed until the
            // socket is marked. It must be released before the next sitDown, or the poker server
            // couldn't go on.
            GameServer& poker = *servers.find(EGameId::POKER);
            std::lock_guard lock(poker.getLock());
            poker.getClientTable()->getClientOfUserId(7)->socket->markToClose(false);
        }
        const auto now = sitDown(EGameId::BLACKJACK, AppConfig::Ins().remote_blackjack_server_port);
        EXPECT_EQ(getGame(), "BLACKJACK");
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

// If another copy of the game uses a server's port, the server starts as soon as that copy ends.
TEST(RemoteServers, StartWhenTheirPortBecomesFree) {
    RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    const int port = AppConfig::Ins().remote_poker_server_port;
    // Takes the port before the servers are created, in the role of the other copy.
    const auto other = std::make_shared<Socket>();
    other->Create();
    other->setServerSocketOptions();
    ASSERT_TRUE(other->Bind(port, true) && other->Listen());
    {
        const desktop::RemoteServers servers;
        const GameServer& poker = *servers.find(EGameId::POKER);
        // find returns the server even while it is waiting for its port.
        EXPECT_FALSE(poker.isRunning());
        // Nothing tells the server that the port is free. It must find out by trying again.
        other->CloseListeningSock();
        ASSERT_TRUE(waitUntil([&] { return poker.isRunning(); }, 5));
        EXPECT_TRUE(seesATable(rig, port, EGameId::POKER, 50'000));
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}
