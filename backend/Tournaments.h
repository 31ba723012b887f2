#pragma once

#include "app_core/account/ScorePeriod.h"

#include <cstdint>
#include <string>
#include <vector>

enum class EGameId : int32_t;

namespace backend {

class Players;
class Records;

// The players' results in tournaments. Those of real players are saved. Those of simulated players are calculated for
// each query from player, game and hour, so the same time always has the same results.
namespace Tournaments {

struct Score {
    int64_t matches = 0;
    int64_t wins = 0;
    int64_t points = 0;
};

constexpr int64_t anyBuyIn = -1;

// Returns the score from the period's start until now, or until its end.
Score scoreOf(const Players& players, int64_t player, EGameId game, int64_t buyIn, const ScorePeriod& period,
              int64_t now);

// Saves the final places that a game server has reported (RoomStats). Throws an exception if the report is damaged.
void keep(Records& records, const std::string& report, int64_t now);
// Returns all real players who have ever had a result.
std::vector<int64_t> playersIn(const Records& records);
void forget(Records& records, int64_t player);

} // namespace Tournaments

} // namespace backend
