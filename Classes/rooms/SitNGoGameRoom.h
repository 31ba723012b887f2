#pragma once

#include "Classes/rooms/PokerGameRoom.h"

class SitNGoConfig;

// One tournament: everybody starts with the same chips, the room fills with players and, one at a time, with bots, then
// locks. The blinds rise until one player has all the chips; the places pay what the configuration says.
class SitNGoGameRoom : public PokerGameRoom {
public:
    SitNGoGameRoom(int32_t roomId, bool joinExistingRoom, const ServerConfig& serverConfig,
                   std::shared_ptr<SitNGoConfig> tournament, EGameVariation variation);

    // When the next bot is due.
    bool shouldAddBot() override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    // Nobody buys in again.
    void onBuyInFromUser(int64_t, int64_t) override {}
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isTournamentMode() override { return true; }
    bool isGameOver() override { return gameOver; }
    // Of who is out, of the last one with chips, and of everybody once the game is over.
    bool isPlaceFinal(int64_t participantId) override;
    int32_t getTournamentRoomRank(int64_t participantId) const override;
    // Those at the table rank by their chips, then those who had most when they were knocked out.
    void setRoomRankingsAtRoundEnd() override;
    int64_t getPrizeAmount(int64_t participantId) override;
    // -1 for a place without points.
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
    // Or lets the table fill up again, or waits for who is silent.
    bool lock();

    std::shared_ptr<SitNGoConfig> tournamentConfig;
    // Milliseconds since 1970: when somebody last joined, or a bot was due.
    int64_t lastBotAddTime;
    bool locked = false;
    // Players may still replace a bot for a moment.
    bool fullWithBotsSeen = false;
    bool gameOver = false;
};
