#pragma once

#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/settings/AppConfig.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

// A player on a real connection who records the server's messages. `Play` is the game: it reads the states and decides
// when it's the player's turn.
template <typename Play>
class TablePlayer : public ServerResponseHandler {
public:
    using StatePtr = std::shared_ptr<typename Play::State>;
    struct Place {
        int32_t rank = 0;
        int64_t prize = 0;
        int32_t points = 0;
    };

    // With a `friendUserId`, the player joins that friend's table.
    struct Account {
        std::string name = "Player";
        int64_t userId = 0;
        int64_t friendUserId = -1;
    };

    TablePlayer(int port, EGameId game, int64_t money, const Account& account = {}) {
        AppConfig::Ins().protocol_major_version = 1;
        AppConfig::Ins().protocol_minor_version = 2;
        connection =
            std::make_shared<ServerConnection>(game, EGameVariation::NONE, EConnectionMode::ONLINE, "127.0.0.1", port);
        connection->waits.leave = 0.05;
        for (const MsgType type : {MsgType::rfbclientidentity, MsgType::vadGameState, MsgType::vadRoomRank,
                                   MsgType::vadChatMessage, MsgType::vadFriendRequest, MsgType::vadFriendRequestAccept})
            connection->registerForOnServerResponse(type, this);
        connection->connectAndShakeHands(false);
        join(game, money, account);
    }
    ~TablePlayer() override {
        connection->unregisterAllOnServerResponse();
        connection->closeConnectionUserTriggerred();
    }

    void OnServerResponse(MsgType type, Bytes body) override {
        std::lock_guard lock(mutex);
        if (type == MsgType::rfbclientidentity) {
            sid = readBody<FBSClientInfo>(body.data()).sid();
        } else if (type == MsgType::vadRoomRank) {
            const auto& message = readBody<FBSRoomRank>(body.data());
            told = {message.rank(), message.prizeAmount(), message.rewardPoints()};
        } else if (type == MsgType::vadChatMessage) {
            heardLines.push_back(readBody<FBSChatMessage>(body.data()).text()->str());
        } else if (type != MsgType::vadGameState) {
            friendMessages.push_back(type);
        } else {
            state = Play::read(body.data());
            answered = false;
            if constexpr (requires { state->hands; })
                expectOnlyOpenCards();
            play.look(*state, sid);
        }
    }

    // Acts if it's the player's turn, but only once for each state. Returns whether it's their turn.
    bool takeTurn() {
        std::lock_guard lock(mutex);
        if (!state || !state->getHandById(sid) || !Play::isDue(*state, sid))
            return false;
        if (!answered) {
            flatbuffers::FlatBufferBuilder answer;
            send(Play::answer(state, sid, answer), answer);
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
    Play whatHeSaw() const {
        std::lock_guard lock(mutex);
        return play;
    }

    std::vector<std::string> heard() const {
        std::lock_guard lock(mutex);
        return heardLines;
    }
    std::vector<MsgType> toldOfFriends() const {
        std::lock_guard lock(mutex);
        return friendMessages;
    }

    void send(MsgType type, const flatbuffers::FlatBufferBuilder& builder) {
        const Bytes body = finishedBody(builder);
        const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
        EXPECT_TRUE(connection->sendBufferMuliple({asBytes(header), body}));
    }

    std::atomic<int64_t> sid = -1;

private:
    void expectOnlyOpenCards() const {
        for (const auto& hand : state->hands) {
            for (const auto& card : hand->id == VADHandClass::deckId ? VADHandClass::CardSet() : hand->getCardList(0)) {
                EXPECT_TRUE(VadCardClass::isStandIn(card->id) || state->isCardOpenTo(sid, *hand, *card))
                    << card->getStringRepresentation() << " of " << hand->id << " in phase " << state->phase;
            }
        }
    }

    void join(EGameId game, int64_t money, const Account& account) {
        ClientInfo own;
        own.name = account.name;
        own.userId = account.userId > 0 ? account.userId : ++users;
        own.money = money;
        own.gameId = game;
        own.appVersion = 400;
        flatbuffers::FlatBufferBuilder info;
        info.Finish(own.serializeToFlatBuffer(info, true));
        send(MsgType::rfbclientidentity, info);
        flatbuffers::FlatBufferBuilder request;
        request.Finish(CreateFBSJoinRoomRequstReply(request, -1, 1, true, true, false, account.friendUserId));
        send(MsgType::vadJoinRoomRequestReply, request);
    }

    static inline int64_t users = 0;

    std::shared_ptr<ServerConnection> connection;
    mutable std::mutex mutex;
    StatePtr state;
    Place told;
    std::vector<std::string> heardLines;
    std::vector<MsgType> friendMessages;
    Play play;
    bool answered = false;
};

// Writes a bet, for games that are played with bets. Returns the type of its message.
inline MsgType writeBet(flatbuffers::FlatBufferBuilder& builder, VadBetActionClass::ActionType action,
                        int64_t amount = 0, int set = 0) {
    builder.Finish(CreateFBSBetAction(builder, static_cast<int16_t>(action), static_cast<int16_t>(set), amount));
    return MsgType::vadBetAction;
}

// Lets the players take their turns until the condition holds. While nobody must act, advances the clock in steps of
// `milliseconds`. Returns false if the condition never holds.
template <typename Player>
bool playUntil(RoomRig& rig, std::initializer_list<Player*> players, double milliseconds,
               const std::function<bool()>& condition) {
    for (int i = 0; i < 200'000; ++i) {
        if (condition())
            return true;
        bool waiting = false;
        for (Player* player : players)
            waiting = player->takeTurn() || waiting;
        if (!waiting)
            rig.advance(milliseconds);
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return false;
}
