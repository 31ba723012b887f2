#pragma once

#include "Classes/server/ChatMessage.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/server/SocketException.h"
#include "app_core/http/ServerLog.h"
#include "app_core/settings/AppConfig.h"
#include "engine/testing/Testing.h"
#include "tests/server/TestGame.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>

// Helpers for the tests of the server.

// Returns a configuration with all required keys, a free port, and neither pings nor bots. The lines in `more` override
// it.
inline std::string testConfig(const std::string& more = "") {
    return "main_loop_fps=100\nmax_wait_time_for_opponent=10\nserver_log_level=0\ngame_server_port=0\n"
           "http_listen_port=0\nmax_players_in_room=7\nstarting_room_bots=0\nping_enabled=0\nenable_http_server=0\n"
           "kick_real_players=1\nprotocol_major_version=1\nprotocol_minor_version=2\nbet_timout=15000\n"
           "max_timeouts_to_kick=3\nbots_enabled=true\nmin_players_to_add_bot=0\nping_timeout=15000\n"
           "ping_interval=1000\nstats_server_base_url=none\nmax_timeout_after_bankrupt=60000\ngame_id=POKER\n" +
           more;
}

// Waits until the condition holds, for instance because of another thread. Returns false after a timeout. The game's
// clocks stand still in the meantime.
template <typename Condition>
bool waitUntil(Condition condition, double realSeconds = 10) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(realSeconds);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

// Like waitUntil, but the game's clocks run ten times as fast as real time. The limit counts steps, not time, so that
// other threads get enough time on a busy machine, too.
template <typename Condition>
bool playUntil(Condition condition, double realSeconds = 10) {
    for (int left = static_cast<int>(realSeconds * 1000); left > 0; --left) {
        engine::testing::moveClocks(0.01);
        if (condition())
            return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

inline int openDescriptors() {
    const std::filesystem::directory_iterator descriptors("/proc/self/fd");
    return static_cast<int>(std::distance(begin(descriptors), end(descriptors)));
}

// Sets the clocks and random numbers, and checks that each test ends its threads and closes its file descriptors.
class ServerTest : public testing::Test {
protected:
    ServerTest() {
        engine::testing::startTest();
        AppConfig::Ins().load();
        // testConfig() turns pings off for the servers, so turn them off for the clients, too. A test that needs pings
        // turns them on at both ends.
        AppConfig::Ins().ping_enabled = false;
        ServerLog::setLogLevel(0);
        descriptorsAtStart = openDescriptors();
    }
    void TearDown() override {
        EXPECT_TRUE(GameThreads::waitForAll(10)) << GameThreads::count() << " threads";
        EXPECT_EQ(openDescriptors(), descriptorsAtStart);
    }

    int descriptorsAtStart = 0;
};

// A player on a real connection who records the server's messages.
class TestPlayer : public ServerResponseHandler {
public:
    explicit TestPlayer(int serverPort, int64_t user = 0) : userId(user), port(serverPort) {
        use(std::make_shared<ServerConnection>(EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE,
                                               "127.0.0.1", port));
    }
    ~TestPlayer() override {
        connection->unregisterAllOnServerResponse();
        connection->closeConnectionUserTriggerred();
    }

    void use(std::shared_ptr<ServerConnection> next) {
        connection = std::move(next);
        connection->waits.leave = 0.05;
        connection->waits.retry = 0.02;
        for (const MsgType type : getTypesForClients())
            connection->registerForOnServerResponse(type, this);
    }

    void OnServerResponse(MsgType type, Bytes body) override {
        std::lock_guard lock(mutex);
        received.push_back(type);
        switch (type) {
        case MsgType::rfbclientidentity:
            info.deserializeFromBuffer(readBody<FBSClientInfo>(body.data()));
            break;
        case MsgType::vadGameState: {
            const auto& state = readBody<FBSPokerGameState>(body.data());
            phase = state.phase();
            hands.clear();
            for (const FBSPokerHand* hand : *state.hands())
                hands[hand->id()] = hand->balance();
            break;
        }
        default:
            break;
        }
    }

    bool send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        const Bytes body = finishedBody(builder);
        const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
        return connection->sendBufferMuliple({asBytes(header), body});
    }

    bool sendInfo(bool reconnecting = false) {
        ClientInfo own;
        own.name = name;
        own.userId = userId;
        own.money = money;
        own.gameId = EGameId::POKER;
        own.appVersion = appVersion;
        own.isReconnecting = reconnecting;
        own.sid = sidToClaim >= 0 ? sidToClaim : sid();
        own.seatSecret = seatSecret;
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(own.serializeToFlatBuffer(builder, true));
        return send(MsgType::rfbclientidentity, builder);
    }

    bool sendJoin() {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(CreateFBSJoinRoomRequstReply(builder, -1, 2));
        return send(MsgType::vadJoinRoomRequestReply, builder);
    }

    bool bet(int64_t amount) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(CreateFBSBetAction(builder, 4, 0, amount));
        return send(MsgType::vadBetAction, builder);
    }

    // Connects and waits for a seat. Returns false if the player doesn't get one.
    bool join() {
        connection->connectAndShakeHands(false);
        return connection->state() == EServerConnectionState::CONNECTED && sendInfo() && sendJoin() &&
               playUntil([this] { return seated(); });
    }

    // Reconnects, with a new connection that is a copy of the last one.
    bool comeBack() {
        const auto earlier = connection;
        use(std::make_shared<ServerConnection>(*earlier));
        earlier->unregisterAllOnServerResponse();
        connection->connectAndShakeHands(true);
        return connection->state() == EServerConnectionState::CONNECTED && sendInfo(true);
    }

    int count(MsgType type) const {
        std::lock_guard lock(mutex);
        return static_cast<int>(std::count(received.begin(), received.end(), type));
    }
    int64_t sid() const {
        std::lock_guard lock(mutex);
        return info.sid;
    }
    bool seated() const {
        std::lock_guard lock(mutex);
        return hands.contains(info.sid);
    }
    bool playing() const {
        std::lock_guard lock(mutex);
        return phase == TestRoom::PLAY;
    }
    int64_t balance() const {
        std::lock_guard lock(mutex);
        const auto found = hands.find(info.sid);
        return found == hands.end() ? -1 : found->second;
    }

    int64_t userId;
    std::string name = "Player" + std::to_string(userId);
    int64_t money = 50000;
    int32_t appVersion = 400;
    // The id that the player claims when they reconnect, or -1 for their own.
    int64_t sidToClaim = -1;
    int64_t seatSecret = 0;
    std::shared_ptr<ServerConnection> connection;

private:
    int port;
    mutable std::mutex mutex;
    std::vector<MsgType> received;
    ClientInfo info;
    std::map<int64_t, int64_t> hands;
    int32_t phase = 0;
};
