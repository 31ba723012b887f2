#pragma once

#include "Classes/server/ERoomType.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <cstdint>
#include <memory>
#include <string>

class Bot;
class ClientInfo;
class ServerConfig;

// What a server asks of a room, whatever is played there. A participant is named by an id: a client's SID or a bot's
// id.
class IGameRoom {
public:
    virtual ~IGameRoom() = default;

    virtual std::shared_ptr<ClientInfo> getClientOfId(int64_t id) const = 0;
    virtual int64_t getId() const = 0;
    virtual ERoomType getRoomType() const = 0;
    virtual const ServerConfig& getServerConfig() const = 0;
    virtual EGameId getGameId() const = 0;
    virtual EGameVariation getGameVariation() const = 0;

    // Set when everybody in the room must get the game state, or the client list, in the next frame.
    virtual bool getGSBroadCastPending() = 0;
    virtual void setGSBroadCastPending(bool pending) = 0;
    virtual bool getClListBroadcastPending() = 0;
    virtual void setClListBroadcastPending(bool pending) = 0;

    // Why a buy-in cannot be right; empty when it can.
    virtual std::string getBuyInMoneyRejectReason(int64_t id, int64_t amount) = 0;
    virtual void onBuyInFromUser(int64_t id, int64_t amount) = 0;
    virtual int64_t getMinBuyIn() const = 0;
    virtual int64_t getMaxBuyIn() const = 0;

    virtual bool shouldAddBot() = 0;
    virtual bool shouldRemoveBotPreemptively() = 0;
    virtual std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) = 0;

    virtual void startGame() = 0;
    virtual void initializeDeck() = 0;
    // Puts a fresh state of the game in place.
    virtual void createGameStateOnGameStart() = 0;
    // One step of the game's rules. True when the state changed and everybody must get it.
    virtual bool periodicCheck() = 0;
    virtual void setPositionIndexes() = 0;

    virtual bool isTournamentMode() = 0;
    virtual bool isGameOver() = 0;
    virtual int32_t getTournamentRoomRank(int64_t id) const = 0;
    virtual void setRoomRankingsAtRoundEnd() = 0;
    virtual int64_t getPrizeAmount(int64_t id) = 0;
    virtual int32_t getRewardPoints(int32_t rank) const = 0;
    virtual bool canDeclareGameOver() = 0;
    virtual void checkAndSetGameOver() = 0;

    virtual bool addPlayer(const std::shared_ptr<ClientInfo>& client) = 0;
    // A participant leaves: passes the turn on and takes the hand out of the state.
    virtual void doCleanUpAndRemoveHand(int64_t id) = 0;
    // A locked room takes no new players.
    virtual bool isLocked() = 0;
    virtual bool canRemoveHighMoneyBots() = 0;
    // Who has no more than this is off the table at the next round.
    virtual int64_t getBankruptcyAmount() = 0;
    virtual bool isInStateSuitableForUserSwitching() = 0;
    virtual int64_t getMoneyLimitForUserSwitch() = 0;
    // The room is about to go.
    virtual void beforeDestroy() = 0;
};
