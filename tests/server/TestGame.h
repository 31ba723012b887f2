#pragma once

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/Bot.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "app_core/text/Utils.h"

#include <algorithm>
#include <memory>
#include <vector>

// A simple game for tests of the server itself. All players get two cards and may bet at any time, the turn goes round,
// and the highest card wins the pot. The number of chips stays the same during a round.

// Uses the message format of poker.
class TestGameState : public VADGameStateClass {
public:
    using VADGameStateClass::VADGameStateClass;

    std::shared_ptr<VADGameStateClass> clone() const override { return std::make_shared<TestGameState>(*this); }
    // How many states were written to messages.
    static inline int written = 0;
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) override {
        ++written;
        const auto write = [&](const HandList& list) {
            std::vector<flatbuffers::Offset<FBSPokerHand>> tables;
            for (const auto& hand : list) {
                const auto cards = hand->serializeCardSets(builder, hand->id != VADHandClass::deckId);
                const auto bets = builder.CreateVector(hand->betAmounts);
                FBSPokerHandBuilder table(builder);
                table.add_id(hand->id);
                table.add_seatIndex(hand->tableIndex);
                table.add_balance(hand->balance);
                table.add_isBot(hand->isBot);
                table.add_cardSets(cards);
                table.add_betAmounts(bets);
                tables.push_back(table.Finish());
            }
            return builder.CreateVector(tables);
        };
        const auto handTables = write(hands);
        const auto scoreTables = write(scoreHands);
        builder.Finish(CreateFBSPokerGameState(builder, static_cast<int32_t>(gameId), phase,
                                               static_cast<int32_t>(dealerTableIndex), turnHandId, turnSetIndex,
                                               numberOfSeats, currentBet, smallBlindOrBoot, handTables, scoreTables,
                                               betTimeout, minBuyIn, maxBuyIn));
    }
};

class TestRoom : public GameRoom {
public:
    enum EPhase : int32_t { PAUSE = 1, PLAY = 2 };

    TestRoom(int32_t roomId, bool flag, int64_t minimum, int64_t maximum, const ServerConfig& serverConfig,
             EGameVariation variation)
        : GameRoom(roomId, flag, minimum, maximum, serverConfig, variation) {
        gameId = EGameId::POKER;
    }

    // In milliseconds.
    int64_t pauseTime = 500;
    int64_t turnTime = 1000;
    int64_t roundTime = 5000;
    bool isTournament = false;

    bool isTournamentMode() override { return isTournament; }

    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override {
        return std::make_shared<Bot>(botId, userId, name, "", getMinBuyIn() * 2);
    }

    void createGameStateOnGameStart() override {
        gameState = std::make_shared<TestGameState>(config.max_players_in_room, getMinBuyIn() / 50, getMinBuyIn(),
                                                    getMaxBuyIn(), config.bet_timout);
        gameState->gameId = gameId;
        gameState->phase = PAUSE;
        gameState->addHand(VADHandClass::potId, false);
    }

    bool periodicCheck() override {
        const int64_t now = Utils::getTimeInMillis();
        if (gameState->phase == PAUSE)
            return now - lastStateChangeTime > pauseTime && (startRound(now), true);
        if (now - lastStateChangeTime > roundTime) {
            endRound(now);
            return true;
        }
        if (now - turnStartTime > turnTime) {
            passTurn(now);
            return true;
        }
        return false;
    }

    // Places a bet. Returns false if it's invalid. Throws an exception if the hand has no such card set, so that tests
    // can check how the server handles exceptions.
    bool bet(int64_t participantId, int64_t amount, int32_t cardSetIndex = 0) {
        const auto hand = gameState->getHandById(participantId);
        if (!hand || hand->getNumCards(cardSetIndex) < 0 || amount < 0 || amount > hand->balance)
            return false;
        roomStats->onBetActionFromUser(*this, gameState, participantId, 0, amount, ActionType::RAISE);
        hand->balance -= amount;
        hand->totalBet += amount;
        hand->betAmounts[0] = amount;
        hand->timeoutCount = 0;
        pot().balance += amount;
        return true;
    }

    void doCleanUpAndRemoveHand(int64_t participantId) override {
        if (gameState->turnHandId == participantId)
            gameState->rotateTurn(false);
        gameState->removeHandWithId(participantId);
    }

    bool isInStateSuitableForUserSwitching() override { return gameState->phase == PAUSE; }

    VADHandClass& pot() { return *gameState->getHandById(VADHandClass::potId); }

    // All chips on the table.
    int64_t chips() const {
        int64_t sum = 0;
        for (const auto& hand : gameState->hands)
            sum += hand->balance;
        return sum;
    }

private:
    void startRound(int64_t now) {
        kickOutIdle();
        addRemoveHandsOnStart();
        gameState->removeAllScoreHands();
        initializeDeck();
        const auto deck = gameState->getHandById(VADHandClass::deckId);
        for (const auto& hand : gameState->getPlayerHandList()) {
            hand->clearAll();
            hand->totalBet = 0;
            for (int i = 0; i < 2; ++i)
                hand->addCard(deck->removeTopCard(0)->id, 0);
        }
        gameState->phase = PLAY;
        lastStateChangeTime = now;
        turnStartTime = now;
        setClListBroadcastPending(true);
        roomStats->onGameStarted(*this, gameState);
    }

    // Players who haven't bet in the round by the end of their turn count as idle.
    void passTurn(int64_t now) {
        if (const auto hand = gameState->getHandById(gameState->turnHandId)) {
            if (hand->isBot)
                bet(hand->id, std::min<int64_t>(hand->balance, gameState->smallBlindOrBoot));
            else if (hand->totalBet == 0)
                ++hand->timeoutCount;
        }
        gameState->rotateTurn(false);
        turnStartTime = now;
    }

    void endRound(int64_t now) {
        std::shared_ptr<VADHandClass> winner;
        const auto best = [](const VADHandClass& hand) {
            return std::max(VadCardClass::getRankFromId(hand.getCardList(0)[0]->id),
                            VadCardClass::getRankFromId(hand.getCardList(0)[1]->id));
        };
        for (const auto& hand : gameState->getPlayerHandList())
            if (hand->getNumCards(0) == 2 && (!winner || best(*hand) > best(*winner)))
                winner = hand;
        if (winner) {
            const auto score = gameState->addScoreHand(winner->id);
            score->balance = pot().balance;
            winner->balance += pot().balance;
            pot().balance = 0;
        }
        syncHandMoneyToClienfoForAll();
        roomStats->onRoundOver();
        roomStats->onMoneyDistributionComplete(*this, gameState);
        gameState->phase = PAUSE;
        lastStateChangeTime = now;
        ++roundCounter;
    }
};

class TestServer : public GameServer {
public:
    using GameServer::GameServer;
    ~TestServer() override { stopForGood(); }

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override {
        return std::make_unique<FlatBufferMessageValidator>();
    }

    void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                             const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                             Bytes body) override {
        if (header.type == MsgType::vadBetAction) {
            const auto& action = readBody<FBSBetAction>(body.data());
            std::static_pointer_cast<TestRoom>(room)->bet(client->sid, action.amount(), action.cardSetIndex());
            broadCastGameStateInRoom(*room);
        } else {
            GameServer::onMessageFromClient(client, room, socket, header, body);
        }
    }

    // The largest buy-in of each table is a hundred times its smallest.
    std::shared_ptr<GameRoom> createNewRoom(EGameId, int32_t roomId, int32_t botCount, bool flag, int64_t money,
                                            const ServerConfig& roomConfig, EGameVariation variation) override {
        int64_t minimum = 1000;
        while (money > minimum * 100)
            minimum *= 100;
        const auto room = std::make_shared<TestRoom>(roomId, flag, minimum, minimum * 100, roomConfig, variation);
        room->roundTime = roundTime;
        for (int32_t i = 0; i < botCount; ++i)
            addBotFromRoster(*room);
        return room;
    }

    // In milliseconds. Applies to rooms that are created after the change.
    int64_t roundTime = 5000;
};
