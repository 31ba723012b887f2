/*
 * Holds a player's choices for joining a game and checks them by rules that depend on the join
 * mode.
 */
#include "Classes/server/unused/UserGameChoices.h"

void UserGameChoices::initialize(int64_t choiceId, EJoinAS mode, EGameId game, int64_t firstAmount,
                                 int64_t secondAmount, bool choiceFlag, int8_t choiceCount) {
    id = choiceId;
    joinMode = mode;
    gameId = game;
    amount1 = firstAmount;
    amount2 = secondAmount;
    flag = choiceFlag;
    count = choiceCount;
    // These two don't come from the arguments. Mode 3 therefore stays invalid until `target` is
    // set after this call.
    limit = 255;
    target = -1;
}

bool BaseUserGameChoicesValidator::isValid(const UserGameChoices* choices) const {
    if (!choices)
        return false;
    switch (static_cast<int32_t>(choices->joinMode)) {
    case 2:
        return choices->gameId != EGameId::INVALID && choices->count > 0;
    case 3:
        return choices->target >= 0;
    default:
        return true;
    }
}
