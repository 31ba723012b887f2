#pragma once

#include "Classes/rooms/ChaadarCardMoveAction.h"
#include "Classes/server/Bot.h"

#include <utility>
#include <vector>

class ChaadarGameState;

// Chooses where a card goes on the Chaadar board: for itself, for a player whose time ran out, and as a hint.
class ChaadarBot : public Bot {
public:
    using StatePtr = std::shared_ptr<ChaadarGameState>;

    using Bot::Bot;

    void setNextRandomDelay(const std::shared_ptr<VADGameStateClass>& state) override;
    using Bot::setNextRandomDelay;

    ChaadarCardMoveAction playTurnAndReturnMoveAction(const StatePtr& state) const;
    static ChaadarCardMoveAction playTurnAndReturnMoveActionForSID(const StatePtr& state, int64_t handId,
                                                                   int32_t level);
    // The move, and the points that it earns. From level 91 on it is the best one, up to 20 the worst, between them one
    // of the best four. A hand that cannot move gets a move without cards.
    static std::pair<ChaadarCardMoveAction, int64_t> getBestMove(const StatePtr& state, int64_t handId, int32_t level);
    // The free cells beside a card, ascending.
    static std::vector<int8_t> getAllCardTouchingPositions(const StatePtr& state, int64_t handId);
};
