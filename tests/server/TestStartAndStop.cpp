#include "Classes/server/HttpManager.h"
#include "Classes/server/IGameServerEventListener.h"
#include "tests/server/RawPeer.h"

#include <sys/resource.h>

using StartAndStop = ServerTest;

namespace {

struct Listener : IGameServerEventListener {
    void onGameServerStopped() override { ++stops; }
    std::atomic<int> stops{0};
};

} // namespace

// The server restarts again and again, while clients connect, play and leave. A seated player can continue after a
// restart, with the same chips.
TEST_F(StartAndStop, PlayersCanContinueAfterRestarts) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000000\n"));
    Listener listener;
    TestServer server(config);
    server.setEventListner(&listener);
    config.game_server_port = server.startServer();
    ASSERT_NE(config.game_server_port, 0);
    EXPECT_EQ(server.startServer(), config.game_server_port);
    const int threads = GameThreads::count();

    TestPlayer stayer(config.game_server_port, 1);
    ASSERT_TRUE(stayer.join());

    std::atomic<bool> isOver{false};
    std::vector<std::thread> crowd;
    for (int i = 0; i < 4; ++i) {
        crowd.emplace_back([&, i] {
            while (!isOver) {
                RawPeer peer(config.game_server_port);
                ClientInfo info;
                info.userId = 100 + i;
                peer.join(info, i % 2 == 0);
                std::this_thread::sleep_for(std::chrono::milliseconds(i));
            }
        });
    }
    for (int i = 0; i < 20; ++i) {
        server.stopServer();
        EXPECT_EQ(listener.stops, i + 1);
        server.stopServer();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        EXPECT_EQ(server.startServer(), config.game_server_port);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    isOver = true;
    for (std::thread& thread : crowd)
        thread.join();
    EXPECT_EQ(listener.stops, 20);

    ASSERT_TRUE(playUntil([&] { return stayer.playing(); }));
    const int64_t before = stayer.balance();
    stayer.bet(5);
    EXPECT_TRUE(waitUntil([&] { return stayer.balance() == before - 5; }));
    // Two threads for the player's socket on the server, and one for their own connection.
    EXPECT_TRUE(playUntil([&] { return GameThreads::count() == threads + 3; })) << GameThreads::count() - threads;
}

TEST_F(StartAndStop, StartsOnceThePortIsFree) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer first(config);
    config.game_server_port = first.startServer();
    TestServer second(config);
    EXPECT_EQ(second.startServer(), 0);
    EXPECT_FALSE(second.isRunning());
    first.stopServer();
    EXPECT_EQ(second.startServer(), config.game_server_port);
}

// If a client connects while there is no free file descriptor, it's served as soon as there is one.
TEST_F(StartAndStop, SurvivesALackOfFileDescriptors) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "the sanitizers need descriptors themselves";
#endif
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    RawPeer peer;
    rlimit normal{};
    ::getrlimit(RLIMIT_NOFILE, &normal);
    const int next = ::dup(0);
    ::close(next);
    // Leave only one descriptor, with which the server listens. Set the limit before the server starts, since accept()
    // reserves a descriptor before it waits for a client.
    const rlimit oneMore{static_cast<rlim_t>(next + 1), normal.rlim_max};
    ::setrlimit(RLIMIT_NOFILE, &oneMore);
    peer.connect(server.startServer());
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    ::setrlimit(RLIMIT_NOFILE, &normal);

    ClientInfo info;
    info.money = 100;
    peer.sendInfo(info);
    EXPECT_EQ(peer.readType(), static_cast<int>(MsgType::rfbclientidentity));
    EXPECT_TRUE(server.isRunning());
}

TEST_F(StartAndStop, MonitorStartsTheServer) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    server.startMonitorThread();
    EXPECT_TRUE(waitUntil([&] { return server.isRunning(); }));
}

// Stopping the server interrupts running handshakes instead of waiting for them.
TEST_F(StartAndStop, StopsAtOnceDuringHandshakes) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    const int port = server.startServer();
    RawPeer silent(port);
    RawPeer half(port);
    half.send(std::string("PRO"));
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    const auto start = std::chrono::steady_clock::now();
    server.stopServer();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
    EXPECT_EQ(silent.waitForEnd(), RawPeer::EEnd::RESET);
}

// If frames are late, the game loop takes its lock again immediately. Other threads, such as the administrator's, must
// still get it in between.
TEST_F(StartAndStop, LateFramesDoNotBlockOtherThreads) {
    ServerLock lock;
    std::atomic<bool> isOver{false};
    std::thread loop([&] {
        while (!isOver) {
            std::lock_guard frame(lock);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    });
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 20; ++i)
        std::lock_guard request(lock);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(500));
    isOver = true;
    loop.join();
}

// All addresses that begin with 127 belong to this machine. A server that is only for this machine listens just at the
// first one.
TEST_F(StartAndStop, CanBeLimitedToThisMachine) {
    for (const bool isClosed : {false, true}) {
        ServerConfig config(ServerConfig::ESource::TEXT, testConfig(isClosed ? "only_this_machine=true\n" : ""));
        TestServer server(config);
        const int port = server.startServer();
        HttpManager forAdministrator(server, 0);
        forAdministrator.startServer();
        const int descriptors = openDescriptors();
        for (const int each : {port, forAdministrator.getPort()}) {
            for (const char* address : {"127.0.0.1", "127.0.0.2"}) {
                const auto socket = std::make_shared<Socket>();
                socket->Create();
                EXPECT_EQ(socket->Connect(address, each), !isClosed || address == std::string("127.0.0.1")) << address;
            }
        }
        EXPECT_TRUE(waitUntil([&] { return openDescriptors() <= descriptors; }))
            << "both servers must close their connections";
    }
}
