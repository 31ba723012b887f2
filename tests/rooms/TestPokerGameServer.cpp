#include "Classes/rooms/PokerGameServer.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "app_core/AppConfig.h"
#include "tests/rooms/PokerTable.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

using StatePtr = std::shared_ptr<PokerGameState>;

// A player on a real connection who checks or calls at his turns.
class CallingPlayer : public ServerResponseHandler {
public:
    explicit CallingPlayer(int port)
        : connection(std::make_shared<ServerConnection>(EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE,
                                                        "127.0.0.1", port)) {
        connection->waits.leave = 0.05;
        connection->registerForOnServerResponse(MsgType::rfbclientidentity, this);
        connection->registerForOnServerResponse(MsgType::vadGameState, this);
        connection->connectAndShakeHands(false);
    }
    ~CallingPlayer() override {
        connection->unregisterAllOnServerResponse();
        connection->closeConnectionUserTriggerred();
    }

    void OnServerResponse(MsgType type, const uint8_t* body) override {
        std::lock_guard lock(mutex);
        if (type == MsgType::rfbclientidentity) {
            sid = readBody<FBSClientInfo>(body).sid();
            return;
        }
        state = std::make_shared<PokerGameState>(0, 0, 0, 0, 0);
        state->deserializeFromFlatBuffer(&readBody<FBSPokerGameState>(body));
        answered = false;
    }

    void join(int64_t money) {
        ClientInfo own;
        own.name = "Player";
        own.userId = 7;
        own.money = money;
        own.gameId = EGameId::POKER;
        own.appVersion = 400;
        flatbuffers::FlatBufferBuilder info;
        info.Finish(own.serializeToFlatBuffer(info, true));
        send(MsgType::rfbclientidentity, info);
        flatbuffers::FlatBufferBuilder request;
        request.Finish(CreateFBSJoinRoomRequstReply(request));
        send(MsgType::vadJoinRoomRequestReply, request);
    }

    // True while it is his turn; he acts once for each state that he gets.
    bool takeTurn() {
        std::lock_guard lock(mutex);
        const auto own = state ? state->getHandById(sid) : nullptr;
        if (!own || state->phase != PokerPhase::betting || state->turnHandId != sid)
            return false;
        if (!answered) {
            const int64_t missing = state->currentBet - own->getBetAmount(0);
            const auto action = missing > 0 ? ActionType::CALL : ActionType::CHECK;
            flatbuffers::FlatBufferBuilder bet;
            bet.Finish(CreateFBSBetAction(bet, static_cast<int16_t>(action), 0, missing));
            send(MsgType::vadBetAction, bet);
            answered = true;
        }
        return true;
    }

    StatePtr lastState() const {
        std::lock_guard lock(mutex);
        return state;
    }

    int64_t sid = -1;

private:
    void send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        const Bytes body = finishedBody(builder);
        const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
        EXPECT_TRUE(connection->sendBufferMuliple({asBytes(header), body}));
    }

    std::shared_ptr<ServerConnection> connection;
    mutable std::mutex mutex;
    StatePtr state;
    bool answered = false;
};

int64_t chipsAtTheTable(const PokerGameState& state) {
    int64_t chips = state.getHandById(VADHandClass::potId)->balance;
    for (const auto& hand : state.getPlayerHandList())
        chips += hand->balance + hand->betAmounts[0];
    return chips;
}

} // namespace

TEST(PokerGameServer, aHandOverTcp) {
    RoomRig rig("poker", "game_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n");
    AppConfig::Ins().protocol_major_version = 1;
    AppConfig::Ins().protocol_minor_version = 2;
    {
        PokerGameServer server(rig.config);
        const int port = server.startServer();
        ASSERT_NE(port, 0);
        CallingPlayer player(port);
        player.join(3'000'000);

        // Time passes only while others are due.
        const auto playTo = [&](int32_t phase) {
            for (int i = 0; i < 200'000; ++i) {
                const StatePtr state = player.lastState();
                if (state && state->phase == phase && state->getHandById(player.sid))
                    return state;
                if (!player.takeTurn())
                    rig.clock.advance(10);
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            }
            return StatePtr();
        };
        const StatePtr before = playTo(PokerPhase::betting);
        ASSERT_TRUE(before);
        EXPECT_EQ(before->getNumberOfPlayerHands(), 5) << "the player and four bots";
        EXPECT_EQ(before->getHandById(player.sid)->getNumCards(0), 2);
        const StatePtr after = playTo(PokerPhase::result);
        ASSERT_TRUE(after);

        int64_t won = 0;
        for (const auto& winner : after->scoreHands)
            won += winner->balance;
        EXPECT_GT(won, 0);
        EXPECT_EQ(chipsAtTheTable(*after), chipsAtTheTable(*before));
        const auto own = after->getHandById(player.sid);
        const auto result = after->getscoreHand(player.sid);
        EXPECT_EQ(own->balance, 3'000'000 - own->totalBet + (result ? result->balance : 0));
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

TEST(PokerGameServer, roomsSuitTheMoney) {
    RoomRig rig;
    PokerGameServer server(rig.config);
    const auto room = server.createNewRoom(EGameId::POKER, 5, 4, false, 3'000'000, rig.config, EGameVariation::NONE);
    EXPECT_EQ(room->getMinBuyIn(), 2'500'000);
    EXPECT_EQ(room->getMaxBuyIn(), 12'500'000);
    const auto ids = room->getBotIds();
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 4u);
}
