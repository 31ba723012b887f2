#include "tests/server/RawPeer.h"

using Leaving = ServerTest;

namespace {

constexpr int64_t leaverId = 77;

enum class EStep { CONNECTED, IDENTIFIED, WAITING, PLAYING, BANKRUPT };
enum class EWay { CLOSE_MESSAGE, CLEAN_END, RESET, SILENCE };

class Table {
public:
    // A connection ends after 20 seconds without a message. The player's place is kept for 10 more.
    Table()
        : config(ServerConfig::ESource::TEXT,
                 testConfig("ping_enabled=1\nping_timeout=20000\nsocket_reconnect_timeout_secs=10\n"
                            "all_msg_rate_limit=1000000\nmax_timeouts_to_kick=1000\n")),
          server(config), port(server.startServer()) {
        server.roundTime = 500;
    }

    std::shared_ptr<ClientInfo> client() {
        std::lock_guard lock(server.getLock());
        // If the client hasn't identified itself yet, it's the one with the highest id.
        const auto& clients = server.getClientTable()->getClients();
        const auto known = server.getClientTable()->getClientOfUserId(leaverId);
        return known || clients.empty() || clients.rbegin()->second->userId != 0 ? known : clients.rbegin()->second;
    }
    std::shared_ptr<TestRoom> room() {
        std::lock_guard lock(server.getLock());
        const auto& rooms = server.getRoomManager()->getRooms();
        return rooms.empty() ? nullptr : std::static_pointer_cast<TestRoom>(rooms.begin()->second);
    }
    std::shared_ptr<VADHandClass> hand(int64_t sid) {
        const auto table = room();
        std::lock_guard lock(server.getLock());
        return table ? table->gameState->getHandById(sid) : nullptr;
    }
    // Lets time pass in steps. After each of them, waits until the server has received a ping from this player.
    void passTime(const TestPlayer& player, int seconds) {
        constexpr int step = 8;
        for (int passed = 0; passed < seconds; passed += step) {
            engine::testing::moveClocks(step);
            EXPECT_TRUE(waitUntil([&] {
                std::lock_guard lock(server.getLock());
                const auto record = server.getClientTable()->getClientOfId(player.sid());
                return record && record->socket->lastPingTime == Utils::getTimeInMillis();
            }));
        }
    }
    int64_t chips() {
        const auto table = room();
        std::lock_guard lock(server.getLock());
        return table->chips();
    }

    ServerConfig config;
    TestServer server;
    const int port;
};

bool isAt(Table& table, EStep step) {
    const auto client = table.client();
    const auto room = table.room();
    std::lock_guard lock(table.server.getLock());
    if (!client)
        return false;
    const auto isIn = [&](const std::vector<int64_t>& list) {
        return room && std::find(list.begin(), list.end(), client->sid) != list.end();
    };
    switch (step) {
    case EStep::CONNECTED:
        return true;
    case EStep::IDENTIFIED:
        return client->userId == leaverId;
    case EStep::WAITING:
        return isIn(room->waitingPlayers);
    case EStep::PLAYING:
        return room->gameState->getHandById(client->sid) != nullptr;
    case EStep::BANKRUPT:
        return isIn(room->bankruptPlayers);
    }
    return false;
}

void leave(RawPeer& peer, EWay way) {
    if (way == EWay::SILENCE) {
        // Send one ping and then nothing, since the server expects pings only from a client that has sent one.
        peer.send(11, 0);
    } else if (way == EWay::CLOSE_MESSAGE) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(CreateFBSConnectionCloseMessage(builder, 1));
        peer.send(MsgType::vadConnectionClose, builder);
    } else if (way == EWay::CLEAN_END) {
        peer.end(false);
    } else if (way == EWay::RESET) {
        peer.end(true);
    }
}

} // namespace

TEST_F(Leaving, FreesTheSeatAndLosesNoChips) {
    AppConfig::Ins().ping_enabled = true;
    Table table;
    TestPlayer other(table.port, 1);
    other.connection->waits.ping = 0.02;
    // The clocks move on in larger steps than this usually is.
    other.connection->waits.missingPings = 60;
    ASSERT_TRUE(other.join());

    for (const EStep step : {EStep::CONNECTED, EStep::IDENTIFIED, EStep::WAITING, EStep::PLAYING, EStep::BANKRUPT}) {
        for (const EWay way : {EWay::CLOSE_MESSAGE, EWay::CLEAN_END, EWay::RESET, EWay::SILENCE}) {
            SCOPED_TRACE(std::to_string(static_cast<int>(step)) + " " + std::to_string(static_cast<int>(way)));
            RawPeer peer(table.port);
            const auto playOnUntil = [&](const std::function<bool()>& condition) {
                // The server accepts only five messages in ten milliseconds, so don't send one at every check.
                int looks = 0;
                return playUntil([&] { return (++looks % 20 != 0 || peer.send(11, 0)) && condition(); });
            };
            if (step == EStep::CONNECTED) {
                peer.shakeHands();
            } else {
                ClientInfo info;
                info.userId = leaverId;
                info.appVersion = 400;
                peer.join(info, step != EStep::IDENTIFIED);
            }
            if (step == EStep::BANKRUPT) {
                ASSERT_TRUE(playOnUntil([&] { return isAt(table, EStep::PLAYING); }));
                const auto hand = table.hand(table.client()->sid);
                std::lock_guard lock(table.server.getLock());
                table.server.getRoomManager()->getRooms().begin()->second->applyDeltaToHandAndClientInfo(
                    hand->id, -hand->balance);
            }
            ASSERT_TRUE(playOnUntil([&] { return isAt(table, step); }));

            const auto client = table.client();
            const auto hand = table.hand(client->sid);
            const int64_t chips = table.chips();
            const int lists = other.count(MsgType::vadClientList);
            leave(peer, way);

            // Players who announce that they leave, or whose app is unknown, are removed immediately. For others the
            // place is kept.
            const bool isKept = way == EWay::SILENCE || (way != EWay::CLOSE_MESSAGE && step != EStep::CONNECTED);
            if (isKept) {
                // The server measures the absence from the moment when it notices the end of the connection.
                EXPECT_TRUE(way == EWay::SILENCE || waitUntil([&] { return !client->socket->isConnected; }));
                std::this_thread::sleep_for(std::chrono::milliseconds(30));
                EXPECT_EQ(table.client(), client);
                EXPECT_EQ(table.hand(client->sid), hand);
            } else {
                EXPECT_TRUE(waitUntil([&] { return table.client() == nullptr; }, 1));
            }
            if (isKept) {
                // The server may read a silent player's last ping only after the first step of the clock, so they need
                // more time.
                table.passTime(other, way == EWay::SILENCE ? 48 : 16);
            }
            // On a busy machine, the server may notice the silence later, and the place is kept from then on. So the
            // clock must go on.
            ASSERT_TRUE(playUntil([&] { return table.client() == nullptr; }));
            EXPECT_EQ(table.hand(client->sid), nullptr);
            if (step >= EStep::WAITING) {
                EXPECT_TRUE(playUntil([&] { return other.count(MsgType::vadClientList) > lists; }));
            }
            EXPECT_EQ(table.chips() + (hand ? hand->balance : 0), chips);
        }
    }
    other.connection->closeConnectionUserTriggerred();
    EXPECT_TRUE(playUntil([&] { return table.room() == nullptr; }));
}

TEST_F(Leaving, PlayerCanReconnectToTheirSeat) {
    const struct {
        const char* what;
        int32_t appVersion;
        int64_t sidOffset;
        double secondsAway;
        bool hasTwin;
        bool succeeds;
        int64_t userId = 7;
    } cases[] = {
        {"right away", 400, 0, 1, false, true},
        {"wrong id", 400, 1, 1, false, false},
        {"the seat is no longer kept", 400, 0, 16, false, false},
        {"app too old", 200, 0, 1, false, false},
        {"somebody else has the same name", 400, 0, 1, true, true},
        {"not registered yet", 400, 0, 1, false, true, -1},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\nping_enabled=1\n"));
        TestServer server(config);
        const int port = server.startServer();
        TestPlayer player(port, each.userId);
        player.seatSecret = each.userId > 0 ? 0 : 77;
        ASSERT_TRUE(player.join());
        const int64_t sid = player.sid();
        ASSERT_TRUE(playUntil([&] { return player.playing(); }));
        const vadClientToServerMsg ping{MsgType::vadPing, 0};
        player.connection->sendBufferMuliple({asBytes(ping)});
        player.bet(123);
        ASSERT_TRUE(waitUntil([&] { return player.balance() == 50000 - 123; }));

        if (each.hasTwin) {
            std::lock_guard lock(server.getLock());
            const auto twin = ClientInfo::createNew(std::make_shared<EncryptedSocket>());
            twin->userId = player.userId;
            twin->name = "Player7";
            twin->appVersion = 400;
            twin->socket->disconnectionTime = Utils::getTimeInSecs() + 16;
            server.getClientTable()->addNewClient(twin);
        }
        // The player was unresponsive for too long. The server resets the connection, which makes the client reconnect.
        engine::testing::moveClocks(16);
        EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }, 1));
        engine::testing::moveClocks(each.secondsAway);
        std::this_thread::sleep_for(std::chrono::milliseconds(50));

        player.appVersion = each.appVersion;
        // Players may return with 0 chips, since all of them may be in the pot.
        player.money = 0;
        player.sidToClaim = sid + each.sidOffset;
        const int lists = player.count(MsgType::vadClientList);
        const int states = player.count(MsgType::vadGameState);
        ASSERT_TRUE(player.comeBack());
        if (each.succeeds) {
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) == 2; }));
            EXPECT_EQ(player.sid(), sid);
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadGameState) > states; }));
            EXPECT_TRUE(player.seated());
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadClientList) > lists; }, 2))
                << "other players may have joined in the meantime";
            player.bet(1);
            EXPECT_TRUE(playUntil([&] { return player.balance() != 50000 - 123; }));
        } else {
            EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnected) == 1; }))
                << "the client must stop reconnecting";
            EXPECT_EQ(player.count(MsgType::rfbclientidentity), 1);
            EXPECT_TRUE(playUntil([&] {
                std::lock_guard lock(server.getLock());
                return server.getClientTable()->getClients().empty() && server.getRoomManager()->getRooms().empty();
            }));
        }
    }
}

// The player loses their connection, returns to the lobby, changes their name and joins again, while the server still
// keeps their seat.
TEST_F(Leaving, JoiningAgainFreesTheKeptSeat) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    const int port = server.startServer();
    TestPlayer host(port, 1);
    ASSERT_TRUE(host.join());
    TestPlayer before(port, 7);
    before.seatSecret = 77;
    ASSERT_TRUE(before.join());
    {
        std::lock_guard lock(server.getLock());
        server.getClientTable()->getClientOfId(before.sid())->socket->markToClose(false);
    }
    ASSERT_TRUE(waitUntil([&] { return before.count(MsgType::vadDisconnectedRetrying) == 1; }));

    // The network holds back what the player's first attempt to join again sends.
    RawPeer late(port);
    TestPlayer now(port, 7);
    now.name = "New name";
    now.seatSecret = 77;
    ASSERT_TRUE(now.join());
    ClientInfo player;
    player.userId = now.userId;
    player.name = now.name;
    player.appVersion = now.appVersion;
    player.seatSecret = now.seatSecret;
    late.join(player);
    EXPECT_EQ(late.waitForEnd(), RawPeer::EEnd::CLEAN);

    std::lock_guard lock(server.getLock());
    const auto& room = *server.getRoomManager()->getRooms().begin()->second;
    EXPECT_EQ(room.gameState->getHandById(before.sid()), nullptr);
    EXPECT_EQ(room.players, (std::vector{host.sid(), now.sid()}));
    EXPECT_TRUE(room.waitingPlayers.empty());
}

// The network holds back the player's first attempt to reconnect until the second one has succeeded.
TEST_F(Leaving, ALateAttemptToReconnectDoesNotEndANewerOne) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    const int port = server.startServer();
    TestPlayer player(port, 7);
    player.seatSecret = 77;
    ASSERT_TRUE(player.join());
    const auto record = [&] {
        std::lock_guard lock(server.getLock());
        return server.getClientTable()->getClientOfId(player.sid());
    };
    record()->socket->markToClose(false);
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));

    RawPeer late(port);
    ASSERT_TRUE(player.comeBack());
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) == 2; }));
    ClientInfo info;
    info.userId = player.userId;
    info.name = player.name;
    info.appVersion = player.appVersion;
    info.seatSecret = player.seatSecret;
    info.isReconnecting = true;
    info.sid = player.sid();
    late.sendInfo(info);
    EXPECT_EQ(late.waitForEnd(), RawPeer::EEnd::CLEAN);
    EXPECT_TRUE(record()->socket->isConnected);
    EXPECT_EQ(player.count(MsgType::vadDisconnectedRetrying), 1);
}

// Older apps never send pings.
TEST_F(Leaving, AnAppWithoutPingsKeepsItsSeat) {
    Table table;
    TestPlayer player(table.port, 7);
    ASSERT_TRUE(player.join());
    const auto getsStates = [&] {
        // Wait for several states, since the first may be from a frame that the server began earlier.
        const int states = player.count(MsgType::vadGameState);
        return playUntil([&] { return player.count(MsgType::vadGameState) > states + 3; }, 2);
    };
    for (const bool afterRestart : {false, true}) {
        if (afterRestart) {
            table.server.stopServer();
            ASSERT_NE(table.server.startServer(), 0);
            ASSERT_TRUE(getsStates());
        }
        engine::testing::moveClocks(60);
        EXPECT_TRUE(getsStates()) << afterRestart;
    }
}

// If the connection breaks, the player keeps their seat, even if it breaks again before they have received anything
// from the server.
TEST_F(Leaving, RepeatedConnectionLossesKeepTheSeat) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000\n"));
    TestServer server(config);
    TestPlayer player(server.startServer(), 7);
    ASSERT_TRUE(player.join());
    const int64_t sid = player.sid();
    const auto closeAllSockets = [&] {
        std::lock_guard lock(server.getLock());
        bool wasAnyOpen = false;
        for (const auto& [id, client] : server.getClientTable()->getClients()) {
            wasAnyOpen = wasAnyOpen || client->socket->isConnected;
            client->socket->markToClose(false);
        }
        return wasAnyOpen;
    };
    for (int losses = 1; losses <= 3; ++losses) {
        ASSERT_TRUE(waitUntil(closeAllSockets));
        ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == losses; }));
        ASSERT_TRUE(player.comeBack());
    }
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) >= 2; }));
    const int states = player.count(MsgType::vadGameState);
    EXPECT_TRUE(playUntil([&] { return player.count(MsgType::vadGameState) > states; }));
    EXPECT_TRUE(player.seated());
    EXPECT_EQ(player.sid(), sid);
    EXPECT_EQ(player.count(MsgType::vadDisconnected), 0);
}

// A player's last messages count, even if the server receives them together with the end of the connection.
TEST_F(Leaving, LastMessagesBeforeADisconnectCount) {
    AppConfig::Ins().ping_enabled = true;
    Table table;
    TestPlayer other(table.port, 1);
    other.connection->waits.ping = 0.02;
    // The clocks move on in larger steps than this usually is.
    other.connection->waits.missingPings = 60;
    ASSERT_TRUE(other.join());
    for (const bool saysGoodbye : {false, true}) {
        RawPeer peer(table.port);
        ClientInfo info;
        info.userId = leaverId;
        info.appVersion = 400;
        peer.join(info);
        ASSERT_TRUE(playUntil([&] { return isAt(table, EStep::PLAYING); }));
        const auto client = table.client();
        const auto hand = table.hand(client->sid);
        {
            std::lock_guard lock(table.server.getLock());
            flatbuffers::FlatBufferBuilder bet;
            bet.Finish(CreateFBSBetAction(bet, 4, 0, 10));
            hand->totalBet = 0;
            peer.send(MsgType::vadBetAction, bet);
            if (saysGoodbye)
                leave(peer, EWay::CLOSE_MESSAGE);
            leave(peer, EWay::CLEAN_END);
            ASSERT_TRUE(waitUntil([&] { return !client->socket->isConnected; }));
        }
        EXPECT_TRUE(waitUntil([&] {
            std::lock_guard lock(table.server.getLock());
            return hand->totalBet == 10;
        }));
        if (!saysGoodbye) {
            EXPECT_EQ(table.client(), client) << "the player may reconnect";
            table.passTime(other, 16);
        }
        EXPECT_TRUE(waitUntil([&] { return table.client() == nullptr; }, 1));
    }
}
