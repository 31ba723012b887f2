#pragma once

#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/server/GameRoom.h"

#include <utility>

class ChaadarCardMoveAction;

// One game of Chaadar: the table fills with players and, one at a time, with bots, then locks. They place cards in turn
// until the board is full; the best total takes the prize. The server calls periodicCheck in every frame; each call is
// at most one step through the phases of ChaadarPhase.
class ChaadarGameRoom : public GameRoom {
public:
    ChaadarGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                    const ServerConfig& serverConfig, EGameVariation variation);

    // When the next bot is due.
    bool shouldAddBot() override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    bool isTournamentMode() override { return true; }
    bool isGameOver() override { return gameOver; }
    bool isPlaceFinal(int64_t participantId) override;
    int32_t getTournamentRoomRank(int64_t participantId) const override;
    // By the totals; equal ones share a rank.
    void setRoomRankingsAtRoundEnd() override;
    int64_t getPrizeAmount(int64_t participantId) override;
    bool canDeclareGameOver() override;
    void checkAndSetGameOver() override { gameOver = gameOver || canDeclareGameOver(); }
    bool addPlayer(const std::shared_ptr<ClientInfo>& client) override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isLocked() override { return locked; }
    bool isInStateSuitableForUserSwitching() override { return false; }
    void beforeDestroy() override;

    // Places one card of whoever has the turn on a free cell; nothing happens for any other move.
    void onCardMoveActionFromClient(int64_t handId, const ChaadarCardMoveAction& move);

    // The smallest and the largest buy-in of the band in which the money lies.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);

private:
    ChaadarGameState& state() const { return static_cast<ChaadarGameState&>(*gameState); }

    // Both times in milliseconds: since the last look at the table, and since the last turn or phase began. True when
    // the state changed.
    bool takeStep(double sinceCheck, double sinceTurn);
    bool goTo(int32_t phase);
    bool fillTable(double sinceTurn);
    bool deal();
    bool checkTurn(double sinceTurn);
    bool countPoints();
    bool endGame();

    bool isAllowed(const ChaadarCardMoveAction& move) const;
    // A move without cards only passes the turn on.
    void makeMove(const ChaadarCardMoveAction& move);
    // Lets all times count from now.
    void stampTurn();

    // Milliseconds since 1970: when somebody last joined, or a bot was due.
    int64_t lastJoinMs;
    bool locked = false;
    // Players may still replace a bot for a moment.
    bool fullSeen = false;
    bool gameOver = false;
};
