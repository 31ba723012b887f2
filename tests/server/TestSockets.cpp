#include "tests/server/RawPeer.h"

#include <netinet/tcp.h>

using Sockets = ServerTest;

namespace {

// Both ends of one connection.
struct Pair {
    Pair() {
        listener->Create();
        listener->Bind(0, true);
        listener->Listen();
        client->Create();
        EXPECT_TRUE(client->Connect("127.0.0.1", listener->GetSockBindPort()));
        server = std::static_pointer_cast<EncryptedSocket>(listener->Accept());
        client->readSeconds = 5;
        server->readSeconds = 5;
    }
    ~Pair() {
        listener->CloseListeningSock();
        client->markToClose(false);
        server->markToClose(false);
    }

    std::shared_ptr<EncryptedSocket> listener = std::make_shared<EncryptedSocket>();
    std::shared_ptr<EncryptedSocket> client = std::make_shared<EncryptedSocket>();
    std::shared_ptr<EncryptedSocket> server;
};

Bytes bytesOf(const std::string& text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

} // namespace

TEST_F(Sockets, EncryptionContinuesAcrossMessages) {
    Pair pair;
    EncryptionContext& a = pair.client->encryptionContext;
    EncryptionContext& b = pair.server->encryptionContext;
    a.init();
    b.init();
    a.setB(b.getA());
    b.setB(a.getA());
    a.calculateSecret();
    b.calculateSecret();
    pair.client->encryptionEnabled = true;

    // Text that is sent in pieces is encrypted like text that is sent at once.
    const std::string text = "one two three four five six seven eight nine ten";
    for (size_t i = 0; i < text.size(); i += 7) {
        const std::string part = text.substr(i, 7);
        pair.client->sendExact(part.data(), static_cast<int>(part.size()));
    }
    std::string received(text.size(), ' ');
    pair.server->readExact(received.data(), static_cast<int>(received.size()));
    EXPECT_NE(received, text);
    b.XOREncryptBuffInPlaceOnReceive(received.data(), received.size());
    EXPECT_EQ(received, text);

    // In the other direction, encryption starts at the beginning of the key.
    pair.server->encryptionEnabled = true;
    pair.server->sendExact(text.data(), static_cast<int>(text.size()));
    pair.client->readExact(received.data(), static_cast<int>(received.size()));
    EXPECT_EQ(received, text);
}

TEST_F(Sockets, QueuesDeliverWholeMessagesOfUpTo10000Bytes) {
    Pair pair;
    pair.server->readSeconds = 0;
    pair.server->startReading();
    pair.server->startWriting();

    const std::string body(10000, 'x');
    const std::vector<uint8_t> message = makeMessage(MsgType::vadChatMessage, bytesOf(body));
    pair.client->sendExact(message.data(), 3000);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(pair.server->isReadytoRead());
    pair.client->sendExact(message.data() + 3000, static_cast<int>(message.size()) - 3000);
    ASSERT_TRUE(waitUntil([&] { return pair.server->isReadytoRead(); }));
    std::vector<uint8_t> received(message.size());
    EXPECT_TRUE(pair.server->readExactSafe(received.data(), received.size()));
    EXPECT_EQ(received, message);

    // Messages that the game loop puts into the queue arrive in order.
    EXPECT_EQ(pair.server->sendExactSafe(message), static_cast<int>(message.size()));
    pair.client->readExact(received.data(), static_cast<int>(received.size()));
    EXPECT_EQ(received, message);

    // Reading more than has arrived ends the connection.
    EXPECT_FALSE(pair.server->readExactSafe(received.data(), 1));
    EXPECT_FALSE(pair.server->isConnected);
    EXPECT_EQ(pair.server->sendExactSafe(message), 0);
}

// The threads of one end are blocked: one waits for data, the other for space to write. Closing wakes both, and the
// peer sees a reset, which makes it reconnect.
TEST_F(Sockets, MarkToCloseWakesThreadsAndResetsThePeer) {
    Pair pair;
    pair.server->readSeconds = 0;
    pair.server->startReading();
    pair.server->startWriting();
    const std::vector<uint8_t> junk(90000);
    for (int i = 0; i < 100; ++i) {
        pair.server->sendExactSafe(junk);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (!pair.server->isConnected)
            break;
    }
    const auto start = std::chrono::steady_clock::now();
    pair.server->markToClose(false);
    EXPECT_TRUE(GameThreads::waitForAll(1));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
    EXPECT_FALSE(pair.server->peerClosed());

    char byte = 0;
    EXPECT_THROW(while (true) { pair.client->readExact(&byte, 1); }, SocketException);
    EXPECT_FALSE(pair.client->peerClosed());
}

TEST_F(Sockets, CloseEndsTheConnectionCleanly) {
    Pair pair;
    pair.server->sendExact("x", 1);
    pair.server->Close();
    const int64_t closedAt = pair.server->disconnectionTime;
    engine::testing::moveClocks(10);
    pair.server->Close();
    EXPECT_EQ(pair.server->disconnectionTime, closedAt);

    char byte = 0;
    pair.client->readExact(&byte, 1);
    EXPECT_THROW(pair.client->readExact(&byte, 1), SocketException);
    EXPECT_TRUE(pair.client->peerClosed());
}

// When a phone loses its network, the system ends the connection. It reports the error to only one of the threads.
TEST_F(Sockets, PeersDoNotCloseConnectionsThatTheSystemEnds) {
    Pair pair;
    // The peer reads nothing, and the system gives up after this time.
    const int milliseconds = 50;
    for (int descriptor = 3; descriptor < 100; ++descriptor)
        ::setsockopt(descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof(milliseconds));
    const std::vector<char> junk(20'000'000);
    EXPECT_LT(pair.client->sendExact(junk.data(), static_cast<int>(junk.size())), 20'000'000);
    char byte = 0;
    EXPECT_THROW(pair.client->readExact(&byte, 1), SocketException);
    EXPECT_FALSE(pair.client->peerClosed());
}

TEST_F(Sockets, AFullQueueEndsTheConnection) {
    {
        Pair pair;
        // No thread sends the messages, so the queue fills up.
        const std::vector<uint8_t> part(60000);
        EXPECT_EQ(pair.server->sendExactSafe(part), 60000);
        EXPECT_EQ(pair.server->sendExactSafe(part), 60000);
        EXPECT_EQ(pair.server->sendExactSafe(part), 0);
        EXPECT_FALSE(pair.server->isConnected);
        EXPECT_FALSE(pair.server->isDoubtFulPeer);
    }
    {
        Pair pair;
        // Nobody takes the received messages, so the queue fills up.
        pair.server->readSeconds = 0;
        pair.server->startReading();
        const std::vector<uint8_t> message = makeMessage(MsgType::vadChatMessage, std::vector<uint8_t>(9996));
        for (int i = 0; i < 12; ++i)
            pair.client->sendExact(message.data(), static_cast<int>(message.size()));
        EXPECT_TRUE(waitUntil([&] { return !pair.server->isConnected; }));
        EXPECT_TRUE(pair.server->isDoubtFulPeer);
    }
}

TEST_F(Sockets, ConnectCanFailOrBeInterrupted) {
    const auto socket = std::make_shared<Socket>();
    socket->Create();
    EXPECT_FALSE(socket->Connect("no-such-host.invalid", 80));

    // No machine in this network responds.
    socket->connectSeconds = 30;
    std::thread closer([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        socket->markToClose(false);
    });
    const auto start = std::chrono::steady_clock::now();
    EXPECT_FALSE(socket->Connect("192.0.2.1", 80));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    closer.join();
}
