/*
 * Runs a real server with well-behaved TestPlayers and lets RawPeers or impostors misbehave beside
 * them. The peers send raw headers and bodies, so they can break the protocol at a chosen point.
 * The checks are made from both ends: the players' message counts and balances show what they
 * notice, and the server's tables, read under its lock, show what it keeps. As the server works on
 * its own threads, results are polled with a time limit instead of being read once.
 */
#include "tests/server/RawPeer.h"

using HostilePeers = ServerTest;

namespace {

// The actions capture nothing, so they convert to plain function pointers. Each one starts on a
// new connection and has to shake hands or join by itself if its case needs that.
struct Case {
    const char* what;
    void (*act)(RawPeer& peer);
    // Whether the server disconnects the peer on its own.
    bool isThrownOut;
};

const Case cases[] = {
    {"sending nothing after connecting", [](RawPeer&) {}, true},
    {"half a version line", [](RawPeer& peer) { peer.send(std::string("PRO 00")); }, true},
    {"key agreement of 250 bytes",
     [](RawPeer& peer) {
         peer.send(handshake::versionLine(1, 2));
         // The header announces 250 bytes and all of them follow, so the server isn't left waiting
         // for the rest of the message.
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
         // Only 250 of the announced 500 bytes arrive. The peer keeps its connection, so the
         // server has to wait for the rest without holding up the others.
         peer.send(24, 500);
         peer.send(std::string(250, '\0'));
     },
     false},
    {"body of 10001 bytes",
     [](RawPeer& peer) {
         peer.join();
         // No body follows. The announced length alone must be enough for the server to end the
         // connection.
         peer.send(24, 10001);
     },
     true},
    {"damaged body",
     [](RawPeer& peer) {
         peer.join();
         peer.send(24, 100);
         // The length is right here, so only the content can be the reason for the disconnection.
         peer.send(std::string(100, '\x7f'));
     },
     true},
    {"flood",
     [](RawPeer& peer) {
         peer.join();
         // The loop ends early when sending fails, which is expected once the server has closed
         // the connection.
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
    {"joining without an identification",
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

// Whatever one peer does, the players at the table can go on playing, and no thread or descriptor of the peer is left.
TEST_F(HostilePeers, DoNotDisturbOtherPlayers) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    // Must be short, because the peers that fall silent during the handshake are only thrown out
    // when this time is over.
    server.handshakeReadSeconds = 0.1;
    const int port = server.startServer();
    TestPlayer first(port, 1);
    TestPlayer second(port, 2);
    ASSERT_TRUE(first.join());
    ASSERT_TRUE(second.join());

    // Counted after both players have joined, so that their own threads and descriptors are part
    // of the baseline and a difference comes from the peer.
    const int threads = GameThreads::count();
    const int descriptors = openDescriptors();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        {
            // The peer is destroyed at the end of this block. That ends the connections which the
            // server has kept, before the threads and descriptors are compared.
            RawPeer peer(port);
            each.act(peer);
            if (each.isThrownOut) {
                EXPECT_NE(peer.waitForEnd(), RawPeer::EEnd::NONE);
            }
            // Both players receive a bet immediately, and then valid states and client lists.
            const int states = second.count(MsgType::vadGameState);
            const int lists = second.count(MsgType::vadClientList);
            ASSERT_TRUE(playUntil([&] { return first.playing(); }, 2));
            const int64_t before = first.balance();
            first.bet(10);
            EXPECT_TRUE(waitUntil([&] { return first.balance() == before - 10; }, 0.5));
            EXPECT_TRUE(waitUntil([&] { return second.count(MsgType::vadGameState) > states; }, 0.5));
            EXPECT_TRUE(playUntil([&] { return second.count(MsgType::vadClientList) > lists; }, 2));
        }
        // The server cleans up some time after the connection has ended, so the counts may be too
        // high at first.
        EXPECT_TRUE(playUntil([&] { return GameThreads::count() == threads && openDescriptors() == descriptors; }, 5))
            << GameThreads::count() - threads << " threads, " << openDescriptors() - descriptors << " descriptors";
    }
    EXPECT_EQ(first.connection->state(), EServerConnectionState::CONNECTED);
    EXPECT_EQ(second.connection->state(), EServerConnectionState::CONNECTED);
}

// Everybody at the table can read a player's name, user id and SID in the client list. These must not be enough to take
// over a seat.
TEST_F(HostilePeers, CannotTakeOverAnotherPlayersSeat) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    const int port = server.startServer();
    TestPlayer player(port, 1);
    player.seatSecret = 77;
    ASSERT_TRUE(player.join());
    // A player with an older app, which doesn't send a secret for its seat.
    TestPlayer old(port, 2);
    ASSERT_TRUE(old.join());
    // The lock is held only for the lookup. The returned pointer keeps the record alive after
    // that.
    const auto record = [&](const TestPlayer& of) {
        std::lock_guard lock(server.getLock());
        return server.getClientTable()->getClientOfId(of.sid());
    };
    std::vector<uint8_t> listed(500);
    listed.resize(record(player)->serializeToBuffer(listed, false));
    // A number missing from a FlatBuffers table is read as its default, 0. So the player's secret,
    // 77, doesn't appear in the list.
    EXPECT_EQ(readBody<FBSClientInfo>(listed.data()).seatSecret(), 0);

    // The same user ids as before, but without claiming a SID. These players get seats of their
    // own instead of replacing the first ones.
    TestPlayer newcomer(port, 1);
    ASSERT_TRUE(newcomer.join());
    EXPECT_NE(newcomer.sid(), player.sid());
    TestPlayer newcomerToOld(port, 2);
    ASSERT_TRUE(newcomerToOld.join());
    // Each claim has exactly one wrong item. For the player with a secret, it is the SID, a
    // missing secret (0) or a wrong one (78). For the older app it is the SID or the user id.
    const struct {
        const TestPlayer& victim;
        int64_t userId;
        int64_t sidOffset;
        int64_t secret;
    } claims[] = {{player, 1, 100, 77}, {player, 1, 0, 0}, {player, 1, 0, 78}, {old, 2, 100, 0}, {old, 3, 0, 0}};
    const auto expectThatNobodyGetsASeat = [&] {
        for (const auto& claim : claims) {
            TestPlayer impostor(port, claim.userId);
            impostor.name = claim.victim.name;
            impostor.sidToClaim = claim.victim.sid() + claim.sidOffset;
            impostor.seatSecret = claim.secret;
            impostor.connection->connectAndShakeHands(false);
            impostor.sendInfo(true);
            EXPECT_TRUE(waitUntil([&] { return impostor.count(MsgType::vadDisconnected) == 1; }))
                << impostor.name << " " << claim.userId << " " << claim.sidOffset << " " << claim.secret;
        }
    };
    expectThatNobodyGetsASeat();
    for (const TestPlayer* seated : {&player, &old, &newcomer, &newcomerToOld})
        EXPECT_EQ(seated->connection->state(), EServerConnectionState::CONNECTED);

    // Both lose their connections. Even then nobody else can take their seats, and they get them back.
    for (TestPlayer* lost : {&player, &old}) {
        record(*lost)->socket->markToClose(false);
        ASSERT_TRUE(waitUntil([&] { return lost->count(MsgType::vadDisconnectedRetrying) == 1; }));
    }
    expectThatNobodyGetsASeat();
    for (TestPlayer* back : {&player, &old}) {
        // Saved before coming back, because the server then sends a second identity, which must
        // contain the same SID.
        const int64_t sid = back->sid();
        ASSERT_TRUE(back->comeBack());
        EXPECT_TRUE(waitUntil([&] { return back->count(MsgType::rfbclientidentity) == 2; }));
        EXPECT_EQ(back->sid(), sid);
    }
    EXPECT_EQ(newcomer.connection->state(), EServerConnectionState::CONNECTED);
}

// If one peer's message ends its connection, the server must still read those of the others in the same frame.
// Otherwise they could miss their turns.
TEST_F(HostilePeers, LoseOnlyTheirOwnConnections) {
    struct CountingServer : TestServer {
        using TestServer::TestServer;
        // The server has to stop while this class is still complete. Otherwise a running frame
        // could use the overrides and the map after their destruction.
        ~CountingServer() override { stopForGood(); }
        void runFrame() override {
            ++frame;
            TestServer::runFrame();
        }
        void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                                 const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                                 Bytes body) override {
            // emplace() doesn't replace an existing entry, so later messages of a type leave the
            // first frame unchanged.
            frames.emplace(header.type, frame);
            TestServer::onMessageFromClient(client, room, socket, header, body);
        }
        int frame = 0;
        // The frame in which the first message of each type was read.
        std::map<MsgType, int> frames;
    };
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    CountingServer server(config);
    const int port = server.startServer();
    std::vector<std::unique_ptr<RawPeer>> peers;
    const auto countClients = [&] {
        std::lock_guard lock(server.getLock());
        return server.getClientTable()->getClients().size();
    };
    // Each peer is in the client table before the next one connects, and all five are there before
    // the player.
    for (size_t i = 1; i <= 5; ++i) {
        peers.push_back(std::make_unique<RawPeer>(port));
        peers.back()->shakeHands();
        ASSERT_TRUE(waitUntil([&] { return countClients() == i; }));
    }
    TestPlayer player(port, 1);
    ASSERT_TRUE(player.join());
    {
        // Hold the lock until everybody has sent something, so that no frame begins before that.
        std::lock_guard lock(server.getLock());
        for (const auto& peer : peers)
            peer->send(14, 0);
        player.bet(10);
        // This thread already holds the lock, so the condition looks at the table directly instead
        // of calling countClients().
        EXPECT_TRUE(waitUntil([&] {
            return std::ranges::all_of(server.getClientTable()->getClients(),
                                       [](const auto& each) { return each.second->socket->isReadytoRead(); });
        }));
    }
    EXPECT_TRUE(waitUntil([&] { return player.balance() == 49990; }));
    EXPECT_TRUE(waitUntil([&] { return countClients() == 1; }));
    std::lock_guard lock(server.getLock());
    // A type that was never read would give 0 here, so the checks for the bet and the lost peers
    // come first.
    EXPECT_EQ(server.frames[MsgType::vadBetAction], server.frames[MsgType{14}]);
}

// Anybody can name a player as their friend and wait at that player's table. Only a few may wait there, so that the
// client list isn't too long to be sent.
TEST_F(HostilePeers, CannotBlockATableWithLongNames) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    // Waiting players sit down between rounds. With such a long round, they remain in the waiting
    // list while it is checked.
    server.roundTime = 1'000'000;
    const int port = server.startServer();
    TestPlayer player(port, 1);
    ASSERT_TRUE(player.join());

    ClientInfo info;
    info.name = "";
    // This letter takes three bytes in UTF-8, so the name has 150 bytes. With the other two texts,
    // each peer brings 550.
    for (int i = 0; i < 50; ++i)
        info.name += "\u0905";
    info.nameV2 = std::string(200, 'n');
    info.fbId = std::string(200, 'f');
    std::vector<std::unique_ptr<RawPeer>> friends;
    // Counts only clients that have been given a room, not those that are merely connected.
    const auto countClients = [&] {
        std::lock_guard lock(server.getLock());
        size_t seated = 0;
        for (const auto& [sid, client] : server.getClientTable()->getClients())
            seated += client->roomId != -1;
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
        // With three friends, three are waiting here. The eighth also gets a room, as the count
        // above shows, but this list stays at seven.
        EXPECT_EQ(room->waitingPlayers.size(), std::min<size_t>(friends.size(), 7));
        // Later peers don't join this table, so no new client list is expected for them.
        if (i < 7) {
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadClientList) > lists; })) << i;
        }
    }
}
