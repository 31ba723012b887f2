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

// The functions of a room that servers use in every game. Participants are identified by an id: a client's SID or a
// bot's id.
class IGameRoom {
public:
    virtual ~IGameRoom() = default;

    virtual std::shared_ptr<ClientInfo> getClientOfId(int64_t id) const = 0;
    virtual int64_t getId() const = 0;
    virtual ERoomType getRoomType() const = 0;
    virtual const ServerConfig& getServerConfig() const = 0;
    virtual EGameId getGameId() const = 0;
    virtual EGameVariation getGameVariation() const = 0;

    // These two flags request that the game state or the client list is sent to everybody in the room in the next
    // frame.
    virtual bool getGSBroadCastPending() = 0;
    virtual void setGSBroadCastPending(bool pending) = 0;
    virtual bool getClListBroadcastPending() = 0;
    virtual void setClListBroadcastPending(bool pending) = 0;

    // Returns why a buy-in is invalid, or an empty string if it's valid.
    virtual std::string getBuyInMoneyRejectReason(int64_t id, int64_t amount) = 0;
    virtual void onBuyInFromUser(int64_t id, int64_t amount) = 0;
    virtual int64_t getMinBuyIn() const = 0;
    virtual int64_t getMaxBuyIn() const = 0;

    virtual bool shouldAddBot() = 0;
    virtual bool shouldRemoveBotPreemptively() = 0;
    virtual std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) = 0;

    virtual void startGame() = 0;
    virtual void initializeDeck() = 0;
    // Creates a new game state.
    virtual void createGameStateOnGameStart() = 0;
    // Advances the game. Returns true if the state has changed and must be sent to everybody.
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
    // Removes the hand of a participant who leaves, and passes on their turn.
    virtual void doCleanUpAndRemoveHand(int64_t id) = 0;
    // A locked room accepts no new players.
    virtual bool isLocked() = 0;
    virtual bool canRemoveHighMoneyBots() = 0;
    // Players with this many chips or fewer lose their seat before the next round.
    virtual int64_t getBankruptcyAmount() = 0;
    virtual bool isInStateSuitableForUserSwitching() = 0;
    virtual int64_t getMoneyLimitForUserSwitch() = 0;
    // Called before the room is destroyed.
    virtual void beforeDestroy() = 0;
};
