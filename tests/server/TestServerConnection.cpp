#include "Classes/server/ServerHandShaker.h"
#include "tests/server/RawPeer.h"

using Connections = ServerTest;

namespace {

// A server that accepts one client, completes the handshake if shakesHands is set, and runs a script.
class ScriptedServer {
public:
    using Script = std::function<void(EncryptedSocket& client)>;

    explicit ScriptedServer(Script script, bool shakesHands = true) {
        listener->Create();
        listener->Bind(0, true);
        listener->Listen();
        port = listener->GetSockBindPort();
        thread = std::thread([this, script, shakesHands] {
            const auto client = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
            if (client && (!shakesHands || ServerHandShaker(client, true, FlatBufferMessageValidator()).shakeHands())) {
                script(*client);
                // Keep the connection open until the test ends.
                std::lock_guard waiting(untilEnd);
            }
        });
    }
    ~ScriptedServer() {
        listener->CloseListeningSock();
        untilEnd.unlock();
        thread.join();
    }

    int port = 0;

private:
    struct LockedMutex : std::mutex {
        LockedMutex() { lock(); }
    };
    LockedMutex untilEnd;
    std::shared_ptr<EncryptedSocket> listener = std::make_shared<EncryptedSocket>();
    std::thread thread;
};

void sendMessage(EncryptedSocket& socket, int type, const std::vector<uint8_t>& body, int announced = -1) {
    const vadClientToServerMsg header{
        static_cast<MsgType>(type),
        static_cast<uint16_t>(announced < 0 ? body.size() : static_cast<size_t>(announced))};
    socket.sendExact(&header, sizeof(header));
    socket.sendExact(body.data(), static_cast<int>(body.size()));
}

std::vector<uint8_t> chat() {
    flatbuffers::FlatBufferBuilder builder;
    ChatMessage::create("hello", 1, 2, 3)->serializeToFlatBuffer(builder);
    const Bytes body = finishedBody(builder);
    return {body.begin(), body.end()};
}

} // namespace

TEST_F(Connections, EachLossIsReportedOnceWithItsCause) {
    const std::vector<uint8_t> line = chat();
    const TestPlayer* client = nullptr;
    // A reset discards what the client hasn't read yet. A ping that arrives after the server has closed the connection
    // causes one, too.
    const auto letClientRead = [&] { waitUntil([&] { return client->count(MsgType::vadChatMessage) == 1; }); };
    const struct {
        const char* what;
        ScriptedServer::Script script;
        MsgType expected;
        int chats;
        double silence = 15;
    } cases[] = {
        {"clean end",
         [&](auto& s) {
             sendMessage(s, 24, line);
             letClientRead();
             s.Close();
         },
         MsgType::vadDisconnectedRetrying, 1},
        {"reset",
         [&](auto& s) {
             sendMessage(s, 24, line);
             letClientRead();
             s.markToClose(false);
         },
         MsgType::vadDisconnectedRetrying, 1},
        {"reset before any message", [&](auto& s) { s.markToClose(false); }, MsgType::vadDisconnected, 0},
        {"unresponsive server", [&](auto& s) { sendMessage(s, 24, line); }, MsgType::vadDisconnectedRetrying, 1, 1},
        {"damaged body",
         [&](auto& s) {
             sendMessage(s, 24, line);
             sendMessage(s, 24, {1, 2, 3, 4, 5, 6, 7, 8});
         },
         MsgType::vadDisconnectedRetrying, 1},
        {"body too long",
         [&](auto& s) {
             sendMessage(s, 24, line);
             sendMessage(s, 24, {}, 10001);
         },
         MsgType::vadDisconnectedRetrying, 1},
        // An unknown message and a ping with a body are read and ignored.
        {"unknown but harmless messages",
         [&](auto& s) {
             sendMessage(s, 99, line);
             sendMessage(s, 11, line);
             sendMessage(s, 24, line);
             letClientRead();
             s.Close();
         },
         MsgType::vadDisconnectedRetrying, 1},
    };
    AppConfig::Ins().ping_enabled = true;
    for (const auto& each : cases) {
        ScriptedServer server(each.script);
        TestPlayer player(server.port);
        client = &player;
        player.connection->waits.ping = 0.01;
        player.connection->waits.silence = each.silence;
        player.connection->connectAndShakeHands(false);
        const auto events = [&] {
            return player.count(MsgType::vadCouldNotConnect) + player.count(MsgType::vadDisconnected) +
                   player.count(MsgType::vadDisconnectedRetrying);
        };
        EXPECT_TRUE(waitUntil([&] { return events() > 0; })) << each.what;
        EXPECT_EQ(player.count(MsgType::vadChatMessage), each.chats) << each.what;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_EQ(events(), 1) << each.what;
        EXPECT_EQ(player.count(each.expected), 1) << each.what;
        EXPECT_EQ(player.connection->state(), EServerConnectionState::FAILED);
    }
}

// A turn takes as long as a server without regular pings may be silent. But on a slow network, the second connection
// may take longer than the silence.
TEST_F(Connections, AreKeptUntilASecondOneIsMadeDuringASilence) {
    AppConfig::Ins().ping_enabled = true;
    for (const double secondsBetweenPings : {0.2, 0.1}) {
        const bool isRegular = secondsBetweenPings < 0.15;
        const auto triesAgain = [] { return engine::testing::logged("Trying to reconnect"); };
        const TestPlayer* client = nullptr;
        // It accepts the second connection, but doesn't respond.
        ScriptedServer server([&](auto& socket) {
            sendMessage(socket, 24, chat());
            for (int i = 1; i <= 3; ++i) {
                sendMessage(socket, 11, {});
                EXPECT_TRUE(waitUntil([&] { return client->count(MsgType::vadPing) == i; }));
                engine::testing::moveClocks(secondsBetweenPings);
            }
            engine::testing::moveClocks(0.4);
            EXPECT_EQ(waitUntil(triesAgain, isRegular ? 10 : 0.2), isRegular);
            sendMessage(socket, 24, chat());
        });
        TestPlayer player(server.port);
        client = &player;
        player.connection->waits.missingPings = 0.3;
        player.connection->waits.ping = 0.01;
        player.connection->connectAndShakeHands(false);
        EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadChatMessage) == 2; }));
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        EXPECT_EQ(player.connection->state(), EServerConnectionState::CONNECTED);
    }
}

// If the server noticed that the player was away for a moment, a tournament could begin without them.
TEST_F(Connections, EndForTheServerOnlyWhenAPlayerReturnsAfterASilence) {
    AppConfig::Ins().ping_enabled = true;
    const auto listener = std::make_shared<EncryptedSocket>();
    listener->Create();
    listener->Bind(0, true);
    listener->Listen();
    // How far the player has come: two losses, and then the last message.
    std::atomic<int> stage{0};
    std::atomic<bool> wasOpen{false};
    std::thread serving([&] {
        std::shared_ptr<EncryptedSocket> connections[3];
        for (auto& each : connections) {
            each = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
            if (!each)
                return;
            ServerHandShaker(each, true, FlatBufferMessageValidator()).shakeHands();
            if (each == connections[0]) {
                for (const int type : {24, 11, 11})
                    sendMessage(*each, type, type == 24 ? chat() : std::vector<uint8_t>());
            } else if (each == connections[1]) {
                // The second connection is lost before the server could recognise the player.
                waitUntil([&] { return stage == 1; });
                each->markToClose(false);
            }
        }
        wasOpen = connections[0]->sendExact("", 1) == 1;
        sendMessage(*connections[2], 24, chat());
        waitUntil([&] { return stage == 3; });
    });
    TestPlayer player(listener->GetSockBindPort());
    player.connection->waits.missingPings = 0.1;
    player.connection->waits.ping = 0.01;
    player.connection->connectAndShakeHands(false);
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadPing) == 2; }));
    engine::testing::moveClocks(0.2);
    for (const int loss : {1, 2}) {
        EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == loss; }));
        player.use(std::make_shared<ServerConnection>(*player.connection));
        // The server keeps the seat for 40 seconds, but only from the time when it notices the silence.
        engine::testing::moveClocks(loss == 2 ? 50 : 0);
        player.connection->connectAndShakeHands(true);
        stage = loss;
    }
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadChatMessage) == 2; }));
    EXPECT_TRUE(wasOpen);
    stage = 3;
    listener->CloseListeningSock();
    serving.join();
}

TEST_F(Connections, DoNotReconnectAfterThePlayerLeft) {
    std::atomic<int> lastType{0};
    ScriptedServer server([&](auto& socket) {
        sendMessage(socket, 24, chat());
        vadClientToServerMsg header;
        socket.readExact(&header, sizeof(header));
        lastType = static_cast<int>(header.type);
        socket.markToClose(false);
    });
    TestPlayer player(server.port);
    player.connection->connectAndShakeHands(false);
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadChatMessage) == 1; }));
    player.connection->closeConnectionUserTriggerred();
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnected) == 1; }));
    EXPECT_EQ(lastType, 51);
    EXPECT_EQ(player.count(MsgType::vadDisconnectedRetrying), 0);
}

// If the player leaves during the handshake, nothing more may be sent, and no other server may be tried.
TEST_F(Connections, StopConnectingIfThePlayerLeaves) {
    std::atomic<bool> gotSomething{false};
    ScriptedServer silent(
        [&](auto& socket) {
            char byte = 0;
            try {
                socket.readExact(&byte, 1);
                gotSomething = true;
            } catch (const SocketException&) {
            }
        },
        false);
    TestPlayer player(silent.port);
    std::thread connecting([&] { player.connection->connectAndShakeHands(false); });
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    const auto start = std::chrono::steady_clock::now();
    player.connection->closeConnectionUserTriggerred();
    connecting.join();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
    EXPECT_EQ(player.count(MsgType::vadCouldNotConnect), 1);
    EXPECT_EQ(player.count(MsgType::vadDisconnected), 0);
    EXPECT_FALSE(gotSomething);
}

// If a server accepts the connection and sends nothing, the attempt fails after the time limit for one read.
TEST_F(Connections, FailIfTheServerSendsNoHandshake) {
    ScriptedServer silent([](auto&) {}, false);
    TestPlayer player(silent.port);
    player.connection->waits.connect = 0.05;
    player.connection->connectAndShakeHands(false);
    EXPECT_EQ(player.count(MsgType::vadCouldNotConnect), 1);
}

TEST_F(Connections, AddressesAreTriedInOrder) {
    enum EPlace { CUSTOM, FIRST, SECOND, THIRD, LOCAL, NOWHERE };
    const struct {
        EConnectionMode mode;
        std::vector<EPlace> alive;
        EPlace expected;
    } cases[] = {
        {EConnectionMode::ONLINE, {CUSTOM, FIRST, LOCAL}, CUSTOM},
        {EConnectionMode::ONLINE, {FIRST, SECOND}, FIRST},
        {EConnectionMode::ONLINE, {THIRD, LOCAL}, THIRD},
        {EConnectionMode::ONLINE, {LOCAL}, NOWHERE},
        {EConnectionMode::ONLINE_OR_LOCAL, {LOCAL}, LOCAL},
        {EConnectionMode::ONLINE_OR_LOCAL, {SECOND, LOCAL}, SECOND},
        {EConnectionMode::OFFLINE, {CUSTOM, FIRST, LOCAL}, LOCAL},
        {EConnectionMode::OFFLINE, {FIRST}, NOWHERE},
    };
    AppConfig& app = AppConfig::Ins();
    for (const auto& each : cases) {
        EPlace reached = NOWHERE;
        std::map<EPlace, std::unique_ptr<ScriptedServer>> servers;
        for (const EPlace place : each.alive)
            servers[place] = std::make_unique<ScriptedServer>([&reached, place](auto&) { reached = place; });
        // Port 1 refuses connections immediately.
        const auto portOf = [&](EPlace place) { return servers.contains(place) ? servers[place]->port : 1; };
        app.remote_poker_server_port = portOf(FIRST);
        app.remote_poker_server_ip2 = "127.0.0.1";
        app.remote_poker_server_port2 = portOf(SECOND);
        app.remote_poker_server_ip3 = "127.0.0.1";
        app.remote_poker_server_port3 = portOf(THIRD);
        app.local_poker_server_port = portOf(LOCAL);

        const auto connection = std::make_shared<ServerConnection>(EGameId::POKER, EGameVariation::NONE, each.mode,
                                                                   "127.0.0.1", portOf(CUSTOM));
        connection->connectAndShakeHands(false);
        EXPECT_EQ(connection->state() == EServerConnectionState::CONNECTED, each.expected != NOWHERE);
        connection->waits.leave = 0;
        connection->closeConnectionUserTriggerred();
        servers.clear();
        EXPECT_EQ(reached, each.expected);
    }
}

// If a server accepts each connection and closes it again, the client retries with pauses, and no longer than a server
// would keep the seat.
TEST_F(Connections, ReconnectOnlyForALimitedTime) {
    const auto listener = std::make_shared<EncryptedSocket>();
    listener->Create();
    listener->Bind(0, true);
    listener->Listen();
    std::thread dropping([&] {
        for (bool isFirst = true; const auto client = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
             isFirst = false) {
            ServerHandShaker(client, true, FlatBufferMessageValidator()).shakeHands();
            if (isFirst) {
                sendMessage(*client, 24, chat());
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
            client->markToClose(false);
        }
    });
    TestPlayer player(listener->GetSockBindPort());
    player.connection->connectAndShakeHands(false);
    int losses = 0;
    const auto start = std::chrono::steady_clock::now();
    while (player.count(MsgType::vadCouldNotConnect) == 0 && losses < 20) {
        ++losses;
        ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == losses; }));
        player.comeBack();
        engine::testing::moveClocks(10);
    }
    EXPECT_EQ(losses, 5) << "the seat is kept for 40 seconds";
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(20));
    listener->CloseListeningSock();
    dropping.join();
}

// The system repeats an unanswered request to connect more and more rarely. So after a tunnel, the player returns soon
// only if new sockets are tried all the time.
TEST_F(Connections, TryNewSocketsDuringAnOutage) {
    ScriptedServer server([](auto&) {});
    TestPlayer player(server.port);
    player.connection->connectAndShakeHands(false);
    // The server's queue is full, so it doesn't respond to further requests.
    std::list<RawPeer> queue;
    while (queue.size() <= 100)
        queue.emplace_back(server.port);
    const auto back = std::make_shared<ServerConnection>(*player.connection);
    back->waits.reconnect = 0.05;
    back->waits.retry = 0.02;
    const auto start = std::chrono::steady_clock::now();
    std::thread trying([&] { back->connectAndShakeHands(true); });
    EXPECT_TRUE(waitUntil([] { return engine::testing::logged("Timeout in select()"); }));
    // The server no longer keeps the seat, so this was the last attempt.
    engine::testing::moveClocks(41);
    trying.join();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}

// A connection that breaks during the handshake isn't a refusal, which would cost the player their seat. Neither is one
// on which nothing arrives, such as the first attempt here: networks can accept it before they reach the server.
TEST_F(Connections, ReconnectEvenIfTheHandshakeIsInterrupted) {
    const auto listener = std::make_shared<EncryptedSocket>();
    listener->Create();
    listener->Bind(0, true);
    listener->Listen();
    std::shared_ptr<EncryptedSocket> last;
    std::shared_ptr<EncryptedSocket> silent;
    std::thread serving([&] {
        constexpr int interrupted = 30;
        for (int i = 0; i <= interrupted + 1; ++i) {
            last = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
            if (!last)
                return;
            if (i == 1) {
                silent = last;
                continue;
            }
            if (i > 0 && i <= interrupted) {
                last->sendExact("PRO 001.001\n", 12);
            } else {
                ServerHandShaker(last, true, FlatBufferMessageValidator()).shakeHands();
                sendMessage(*last, 24, chat());
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
            if (i <= interrupted)
                last->markToClose(false);
        }
    });
    TestPlayer player(listener->GetSockBindPort());
    player.connection->waits.reconnect = 0.05;
    player.connection->connectAndShakeHands(false);
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(player.comeBack());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
    listener->CloseListeningSock();
    serving.join();
}
