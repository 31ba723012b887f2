/*
 * Starts a server for each pair of protocol version and encryption setting, connects one client
 * and compares the connection state that the client ends up in. Clients that get through also
 * identify themselves, so that the server's own record shows whether their socket is encrypted.
 */
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/ServerHandShaker.h"
#include "tests/server/RawPeer.h"

using Handshakes = ServerTest;

// The client's version and the server's setting determine whether they connect, and whether they encrypt.
TEST_F(Handshakes, VersionsDecideConnectionAndEncryption) {
    const struct {
        int major;
        int minor;
        bool enciphering;
        EServerConnectionState expected;
    } cases[] = {
        {1, 1, true, EServerConnectionState::CONNECTED},  {1, 2, true, EServerConnectionState::CONNECTED},
        {1, 2, false, EServerConnectionState::CONNECTED}, {1, 3, true, EServerConnectionState::FAILED},
        {2, 1, true, EServerConnectionState::REFUSED},
    };
    for (const auto& each : cases) {
        ServerConfig config(ServerConfig::ESource::TEXT,
                            testConfig(std::string("encryption_enabled=") + (each.enciphering ? "true" : "false")));
        TestServer server(config);
        const int port = server.startServer();
        // AppConfig is shared by the whole process, so the version has to be set before the player
        // connects.
        AppConfig::Ins().protocol_major_version = each.major;
        AppConfig::Ins().protocol_minor_version = each.minor;
        TestPlayer player(port, 7);
        player.connection->connectAndShakeHands(false);
        EXPECT_EQ(player.connection->state(), each.expected) << each.major << "." << each.minor;
        const bool connected = each.expected == EServerConnectionState::CONNECTED;
        EXPECT_EQ(player.count(MsgType::vadCouldNotConnect), connected ? 0 : 1);
        if (connected) {
            player.sendInfo();
            EXPECT_TRUE(waitUntil([&] { return player.sid() > 0; }));
            // The record belongs to a running server, so it is read under the lock. Encryption
            // needs both sides: {1, 1, true} and {1, 2, false} connect without it, and only {1, 2,
            // true} gets it.
            std::lock_guard lock(server.getLock());
            const auto client = server.getClientTable()->getClientOfId(player.sid());
            EXPECT_EQ(client->socket->encryptionEnabled, each.enciphering && each.minor == 2);
        }
    }
}
