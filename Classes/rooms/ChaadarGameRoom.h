#pragma once

#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/server/GameRoom.h"

#include <utility>

class ChaadarCardMoveAction;

// One game of Chaadar: the table fills with players and, one at a time, with bots, then locks. They place cards in turn
// until the board is full, and the player with the most points wins the prize. The server calls periodicCheck in every
// frame. Each call makes at most one step through the phases of ChaadarPhase.
class ChaadarGameRoom : public GameRoom {
public:
    ChaadarGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                    const ServerConfig& serverConfig, EGameVariation variation);

    // Returns whether it's time for the next bot.
    bool shouldAddBot() override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    bool isTournamentMode() override { return true; }
    bool isGameOver() override { return gameOver; }
    bool isPlaceFinal(int64_t participantId) override;
    int32_t getTournamentRoomRank(int64_t participantId) const override;
    // Ranks the players by their points. Players with equal points share a rank.
    void setRoomRankingsAtRoundEnd() override;
    int64_t getPrizeAmount(int64_t participantId) override;
    bool canDeclareGameOver() override;
    void checkAndSetGameOver() override { gameOver = gameOver || canDeclareGameOver(); }
    bool addPlayer(const std::shared_ptr<ClientInfo>& client) override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isLocked() override { return locked; }
    bool isInStateSuitableForUserSwitching() override { return false; }
    void beforeDestroy() override;

    // Places a card on a free cell for the player whose turn it is. Ignores any other move.
    void onCardMoveActionFromClient(int64_t handId, const ChaadarCardMoveAction& move);

    // Returns a range of buy-ins around this one. Chaadar's own tables don't need it, since each has only one buy-in.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);

private:
    ChaadarGameState& state() const { return static_cast<ChaadarGameState&>(*gameState); }

    // Both times are in milliseconds: since the table was last checked, and since the last turn or phase began. Returns
    // true if the state changed.
    bool takeStep(double sinceCheck, double sinceTurn);
    bool goTo(int32_t phase);
    bool fillTable(double sinceTurn);
    bool deal();
    bool checkTurn(double sinceTurn);
    bool countPoints();
    bool endGame();

    bool isAllowed(const ChaadarCardMoveAction& move) const;
    // Places the cards of the move, if it has any, and passes the turn on.
    void makeMove(const ChaadarCardMoveAction& move);
    // Restarts the times of the last check and the last turn.
    void stampTurn();

    // When a player or a bot last joined, in milliseconds since 1970.
    int64_t lastJoinMs;
    bool locked = false;
    // True once the table is full. Players may still replace a bot for a moment.
    bool fullSeen = false;
    bool gameOver = false;
};
