/*
 * Collects one player's bets, winnings, score and cards for a round in public fields that the
 * owner fills in, and can write them to a JSON object.
 */
#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/server/EAllInType.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <string>
#include <vector>

// What one player did in one round.
class UserRoundStats {
public:
    explicit UserRoundStats(int64_t playerSid) : sid(playerSid) {}

    // The allocator must belong to the document that will hold the object, since RapidJSON keeps
    // the added values in its memory.
    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;

    int64_t sid;
    int64_t userId = -1;
    std::string fbId;
    int64_t score = 0;
    VADHandClass::StatusText scoreId = VADHandClass::StatusText::NONE;
    int64_t totalBetInRound = 0;
    int64_t winningInRound = 0;
    VadBetActionClass::ActionType finalbetAction = VadBetActionClass::ActionType::NONE;
    std::vector<int16_t> cardIds;
    EAllInType allInType = EAllInType::NONE;
};
