#pragma once

#include "Classes/rooms/ChaadarCardMoveAction.h"
#include "Classes/server/Bot.h"

#include <utility>
#include <vector>

class ChaadarGameState;

// Chooses where to place a card on the Chaadar board: for the bot, for a player whose time has run out, and as a hint.
class ChaadarBot : public Bot {
public:
    using StatePtr = std::shared_ptr<ChaadarGameState>;

    using Bot::Bot;

    void setNextRandomDelay(const std::shared_ptr<VADGameStateClass>& state) override;
    using Bot::setNextRandomDelay;

    ChaadarCardMoveAction playTurnAndReturnMoveAction(const StatePtr& state) const;
    static ChaadarCardMoveAction playTurnAndReturnMoveActionForSID(const StatePtr& state, int64_t handId,
                                                                   int32_t level);
    // Returns the move and the points that it earns. From level 91 on it is the best move, up to level 20 the worst,
    // and in between a random one of the best four. If the hand can't move, the move has no cards.
    static std::pair<ChaadarCardMoveAction, int64_t> getBestMove(const StatePtr& state, int64_t handId, int32_t level);
    // Returns the free cells next to a card, ascending.
    static std::vector<int8_t> getAllCardTouchingPositions(const StatePtr& state, int64_t handId);
};
