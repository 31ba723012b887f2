#pragma once

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "app_core/AppConfig.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

// A player on a real connection who checks or calls at his turns, and remembers what he was told.
class CallingPlayer : public ServerResponseHandler {
public:
    using StatePtr = std::shared_ptr<PokerGameState>;
    struct Place {
        int32_t rank = 0;
        int64_t prize = 0;
        int32_t points = 0;
    };

    CallingPlayer(int port, EGameId game, int64_t money) {
        AppConfig::Ins().protocol_major_version = 1;
        AppConfig::Ins().protocol_minor_version = 2;
        connection =
            std::make_shared<ServerConnection>(game, EGameVariation::NONE, EConnectionMode::ONLINE, "127.0.0.1", port);
        connection->waits.leave = 0.05;
        for (const MsgType type : {MsgType::rfbclientidentity, MsgType::vadGameState, MsgType::vadRoomRank})
            connection->registerForOnServerResponse(type, this);
        connection->connectAndShakeHands(false);
        join(game, money);
    }
    ~CallingPlayer() override {
        connection->unregisterAllOnServerResponse();
        connection->closeConnectionUserTriggerred();
    }

    void OnServerResponse(MsgType type, const uint8_t* body) override {
        std::lock_guard lock(mutex);
        if (type == MsgType::rfbclientidentity) {
            sid = readBody<FBSClientInfo>(body).sid();
        } else if (type == MsgType::vadRoomRank) {
            const auto& message = readBody<FBSRoomRank>(body);
            told = {message.rank(), message.prizeAmount(), message.rewardPoints()};
        } else {
            state = std::make_shared<PokerGameState>(0, 0, 0, 0, 0);
            state->deserializeFromFlatBuffer(&readBody<FBSPokerGameState>(body));
            answered = false;
            notePlace();
        }
    }

    // True while it is his turn; he acts once for each state that he gets.
    bool takeTurn() {
        std::lock_guard lock(mutex);
        const auto own = state ? state->getHandById(sid) : nullptr;
        if (!own || state->phase != PokerPhase::betting || state->turnHandId != sid)
            return false;
        if (!answered) {
            const int64_t missing = state->currentBet - own->getBetAmount(0);
            const auto action =
                missing > 0 ? VadBetActionClass::ActionType::CALL : VadBetActionClass::ActionType::CHECK;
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
    Place toldPlace() const {
        std::lock_guard lock(mutex);
        return told;
    }
    // As the results at the table say; 0 while he plays.
    int32_t seenPlace() const {
        std::lock_guard lock(mutex);
        return seen;
    }

    int64_t sid = -1;

private:
    void join(EGameId game, int64_t money) {
        ClientInfo own;
        own.name = "Player";
        own.userId = ++users;
        own.money = money;
        own.gameId = game;
        own.appVersion = 400;
        flatbuffers::FlatBufferBuilder info;
        info.Finish(own.serializeToFlatBuffer(info, true));
        send(MsgType::rfbclientidentity, info);
        flatbuffers::FlatBufferBuilder request;
        request.Finish(CreateFBSJoinRoomRequstReply(request));
        send(MsgType::vadJoinRoomRequestReply, request);
    }

    void send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        const Bytes body = finishedBody(builder);
        const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
        EXPECT_TRUE(connection->sendBufferMuliple({asBytes(header), body}));
    }

    // Out of chips: behind everybody who has some, and behind who put more into the same hand.
    void notePlace() {
        const auto own = state->getHandById(sid);
        if (!own || state->phase != PokerPhase::result || seen != 0)
            return;
        const auto players = state->getPlayerHandList();
        const auto better = std::ranges::count_if(
            players, [&](const auto& hand) { return hand->balance > 0 || hand->totalBet > own->totalBet; });
        if (own->balance == 0)
            seen = static_cast<int32_t>(better) + 1;
        else if (better == 1)
            seen = 1;
    }

    static inline int64_t users = 0;

    std::shared_ptr<ServerConnection> connection;
    mutable std::mutex mutex;
    StatePtr state;
    Place told;
    int32_t seen = 0;
    bool answered = false;
};

// Moves the clock on until the condition holds; time stands still while one of these players has to act.
inline bool playUntil(RoomRig& rig, std::initializer_list<CallingPlayer*> players, double milliseconds,
                      const std::function<bool()>& condition) {
    for (int i = 0; i < 200'000; ++i) {
        if (condition())
            return true;
        bool waiting = false;
        for (CallingPlayer* player : players)
            waiting = player->takeTurn() || waiting;
        if (!waiting)
            rig.advance(milliseconds);
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return false;
}
