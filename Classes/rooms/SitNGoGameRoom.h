#pragma once

#include "Classes/rooms/PokerGameRoom.h"

class SitNGoConfig;

// One tournament: everybody starts with the same chips. The room fills with players and, one at a time, with bots, then
// locks. The blinds rise until one player has all the chips. The configuration lists the prizes.
class SitNGoGameRoom : public PokerGameRoom {
public:
    SitNGoGameRoom(int32_t roomId, bool joinExistingRoom, const ServerConfig& serverConfig,
                   std::shared_ptr<SitNGoConfig> tournament, EGameVariation variation);

    // Returns whether it's time for the next bot.
    bool shouldAddBot() override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    // Nobody can buy in again.
    void onBuyInFromUser(int64_t, int64_t) override {}
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isTournamentMode() override { return true; }
    bool isGameOver() override { return gameOver; }
    // Returns true for players who are out, for the last one with chips, and for everybody once the game is over.
    bool isPlaceFinal(int64_t participantId) override;
    int32_t getTournamentRoomRank(int64_t participantId) const override;
    // Ranks the players by their chips, and those who are out by the chips that they had before their last hand.
    void setRoomRankingsAtRoundEnd() override;
    int64_t getPrizeAmount(int64_t participantId) override;
    // Returns the points that the tournament's configuration lists for this place, or -1 if there are none.
    int32_t getRewardPoints(int32_t rank) const override;
    bool canDeclareGameOver() override;
    void checkAndSetGameOver() override { gameOver = canDeclareGameOver(); }
    bool addPlayer(const std::shared_ptr<ClientInfo>& client) override;
    bool isLocked() override { return locked; }
    bool canRemoveHighMoneyBots() override { return false; }
    int64_t getBankruptcyAmount() override { return 0; }
    void beforeDestroy() override;
    void incrementMinBetOnRoundFinish() override;

private:
    bool lockWhenFull();
    // Locks the room, or frees the seats of players who have lost their connection. Returns false if it still waits for
    // a player to respond.
    bool lock();

    std::shared_ptr<SitNGoConfig> tournamentConfig;
    // When a player or a bot last joined, in milliseconds since 1970.
    int64_t lastBotAddTime;
    bool locked = false;
    // True once the table is full. Players may still replace a bot for a moment.
    bool fullWithBotsSeen = false;
    bool gameOver = false;
};
