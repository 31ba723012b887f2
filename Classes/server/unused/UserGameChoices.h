#pragma once

#include "app_core/settings/EGameId.h"

#include <cstdint>

// How a player joins a game. The values have no names, and only 2 and 3 have rules (see BaseUserGameChoicesValidator).
enum class EJoinAS : int32_t {};

// What a player chose before joining a game. Nothing uses this class.
class UserGameChoices {
public:
    virtual ~UserGameChoices() = default;
    virtual void initialize(int64_t choiceId, EJoinAS mode, EGameId game, int64_t firstAmount, int64_t secondAmount,
                            bool choiceFlag, int8_t choiceCount);

    int64_t id = 0;
    EJoinAS joinMode{};
    EGameId gameId = EGameId::INVALID;
    int64_t amount1 = 0;
    int64_t amount2 = 0;
    int8_t count = 0;
    bool flag = false;
    uint8_t limit = 255;
    int64_t target = -1;
};

// Checks whether a player's choices are valid. Nothing uses this class.
class BaseUserGameChoicesValidator {
public:
    virtual ~BaseUserGameChoicesValidator() = default;
    virtual bool isValid(const UserGameChoices* choices) const;
};
