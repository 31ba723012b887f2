#include "tests/server/RawPeer.h"

using HostilePeers = ServerTest;

namespace {

struct Case {
    const char* what;
    void (*act)(RawPeer& peer);
    // Whether the server throws the peer out by itself.
    bool isThrownOut;
};

const Case cases[] = {
    {"silent after connecting", [](RawPeer&) {}, true},
    {"half a version line", [](RawPeer& peer) { peer.send(std::string("PRO 00")); }, true},
    {"key agreement of 250 bytes",
     [](RawPeer& peer) {
         peer.send(handshake::versionLine(1, 2));
         peer.send(37, 250);
         peer.send(std::string(250, '\0'));
     },
     true},
    {"half a header",
     [](RawPeer& peer) {
         peer.join();
         peer.send(std::string(2, '\0'));
     },
     false},
    {"half a body",
     [](RawPeer& peer) {
         peer.join();
         peer.send(24, 500);
         peer.send(std::string(250, '\0'));
     },
     false},
    {"body of 10001 bytes",
     [](RawPeer& peer) {
         peer.join();
         peer.send(24, 10001);
     },
     true},
    {"damaged body",
     [](RawPeer& peer) {
         peer.join();
         peer.send(24, 100);
         peer.send(std::string(100, '\x7f'));
     },
     true},
    {"flood",
     [](RawPeer& peer) {
         peer.join();
         for (int i = 0; i < 5000 && peer.send(11, 0); ++i) {
         }
     },
     true},
    {"never reading", [](RawPeer& peer) { peer.join(); }, false},
    {"closing its sending side",
     [](RawPeer& peer) {
         peer.join();
         peer.endSending();
     },
     true},
    {"type without a handler",
     [](RawPeer& peer) {
         peer.join();
         peer.send(20, 0);
     },
     true},
    {"9000 bytes of text",
     [](RawPeer& peer) {
         ClientInfo info;
         info.fbId = std::string(4500, 'f');
         info.nameV2 = std::string(4500, 'n');
         peer.join(info);
     },
     false},
    {"joining without having said who he is",
     [](RawPeer& peer) {
         peer.shakeHands();
         peer.askForSeat();
     },
     true},
    {"bet before joining",
     [](RawPeer& peer) {
         peer.shakeHands();
         flatbuffers::FlatBufferBuilder builder;
         builder.Finish(CreateFBSBetAction(builder, 4, 0, 10));
         peer.send(MsgType::vadBetAction, builder);
     },
     true},
};

} // namespace

// Whatever one peer does, the players at the table go on playing, and nothing of him stays.
TEST_F(HostilePeers, CostTheOthersNothing) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    server.handshakeReadSeconds = 0.1;
    const int port = server.startServer();
    TestPlayer first(port, 1);
    TestPlayer second(port, 2);
    ASSERT_TRUE(first.join());
    ASSERT_TRUE(second.join());

    const int threads = GameThreads::count();
    const int descriptors = openDescriptors();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        {
            RawPeer peer(port);
            each.act(peer);
            if (each.isThrownOut) {
                EXPECT_NE(peer.waitForEnd(), RawPeer::EEnd::NONE);
            }
            // A bet comes back to both at once, in a state and with a client list that can be read.
            const int states = second.count(MsgType::vadGameState);
            const int lists = second.count(MsgType::vadClientList);
            ASSERT_TRUE(playUntil([&] { return first.playing(); }, 2));
            const int64_t before = first.balance();
            first.bet(10);
            EXPECT_TRUE(waitUntil([&] { return first.balance() == before - 10; }, 0.5));
            EXPECT_TRUE(waitUntil([&] { return second.count(MsgType::vadGameState) > states; }, 0.5));
            EXPECT_TRUE(playUntil([&] { return second.count(MsgType::vadClientList) > lists; }, 2));
        }
        EXPECT_TRUE(playUntil([&] { return GameThreads::count() == threads && openDescriptors() == descriptors; }, 5))
            << GameThreads::count() - threads << " threads, " << openDescriptors() - descriptors << " descriptors";
    }
    EXPECT_EQ(first.connection->state(), EServerConnectionState::CONNECTED);
    EXPECT_EQ(second.connection->state(), EServerConnectionState::CONNECTED);
}

// Name and user id stand in the client list, for everybody at the table to read.
TEST_F(HostilePeers, TakeNobodysSeatUnderHisName) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    const int port = server.startServer();
    TestPlayer player(port, 1);
    ASSERT_TRUE(player.join());
    const int64_t sid = player.sid();

    TestPlayer newcomer(port, 1);
    ASSERT_TRUE(newcomer.join());
    EXPECT_NE(newcomer.sid(), sid);
    // Neither does one who claims to come back and doesn't know the player's SID.
    TestPlayer impostor(port, 1);
    impostor.sidToClaim = sid + 100;
    impostor.connection->connectAndShakeHands(false);
    impostor.sendInfo(true);
    EXPECT_TRUE(waitUntil([&] { return impostor.count(MsgType::vadDisconnected) == 1; }));
    EXPECT_EQ(player.connection->state(), EServerConnectionState::CONNECTED);
    EXPECT_EQ(newcomer.connection->state(), EServerConnectionState::CONNECTED);

    // The player loses his line while the newcomer sits there, and finds his seat again.
    {
        std::lock_guard lock(server.getLock());
        server.getClientTable()->getClientOfId(sid)->socket->markToClose(false);
    }
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));
    ASSERT_TRUE(player.comeBack());
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) == 2; }));
    EXPECT_EQ(player.sid(), sid);
    EXPECT_EQ(newcomer.connection->state(), EServerConnectionState::CONNECTED);
}

// Whoever names somebody at a table as his friend may wait there, while there is room.
TEST_F(HostilePeers, FriendsWithLongNamesSilenceNoTable) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    server.roundTime = 1'000'000;
    const int port = server.startServer();
    TestPlayer player(port, 1);
    ASSERT_TRUE(player.join());

    ClientInfo info;
    info.name = "";
    for (int i = 0; i < 50; ++i) {
        info.name += "\u0905";
    }
    info.nameV2 = std::string(200, 'n');
    info.fbId = std::string(200, 'f');
    std::vector<std::unique_ptr<RawPeer>> friends;
    const auto countClients = [&] {
        std::lock_guard lock(server.getLock());
        size_t seated = 0;
        for (const auto& [sid, client] : server.getClientTable()->getClients()) {
            seated += client->roomId != -1;
        }
        return seated;
    };
    for (int i = 0; i < 20; ++i) {
        info.userId = 100 + i;
        const int lists = player.count(MsgType::vadClientList);
        friends.push_back(std::make_unique<RawPeer>(port));
        friends.back()->join(info, false);
        friends.back()->askForSeat(player.userId);
        ASSERT_TRUE(waitUntil([&] { return countClients() == friends.size() + 1; })) << i;
        std::lock_guard lock(server.getLock());
        const auto room = server.getRoomManager()->getRooms().begin()->second;
        EXPECT_EQ(room->waitingPlayers.size(), std::min<size_t>(friends.size(), 7));
        if (i < 7) {
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadClientList) > lists; })) << i;
        }
    }
}
