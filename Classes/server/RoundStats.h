#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/server/ERoomType.h"
#include "app_core/settings/EGameId.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class IGameRoom;
class UserRoundStats;
class VADGameStateClass;

// Statistics of one round: the table, and what each human player did and won.
class RoundStats {
public:
    using ActionType = VadBetActionClass::ActionType;

    void clear();
    std::shared_ptr<UserRoundStats> getOrInitUserRoundStats(int64_t sid);
    std::shared_ptr<UserRoundStats> getUserStatsForSID(int64_t sid) const;
    void addUserRoundStats(std::shared_ptr<UserRoundStats> stats);

    void initializeCommonFields(const IGameRoom& room, const VADGameStateClass& state);
    // Sets everything except how players went all in. Called at the start of a round and again after the payout.
    void initializeForNonRanking(const IGameRoom& room, const VADGameStateClass& state);
    // Records an action. Call it before the room applies the action, since the type of an all-in depends on the chips
    // before it.
    void onBetActionFromUser(const IGameRoom& room, const VADGameStateClass& state, int64_t sid, int32_t cardSetIndex,
                             int64_t amount, ActionType action);

    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator) const;
    // Returns the statistics as JSON, and also writes them to the server log.
    std::string getJsonString() const;

    EGameId gameId{0};
    ERoomType roomType{0};
    int64_t minBuyIn = 0;
    int64_t maxBuyIn = 0;
    int64_t maxPlayers = 0;
    int64_t numTableCards = 0;
    std::vector<std::shared_ptr<UserRoundStats>> userRoundStats;
};
