#pragma once

#include "app_core/account/ScorePeriod.h"

#include <cstdint>
#include <string>
#include <vector>

enum class EGameId : int32_t;

namespace backend {

class Players;
class Records;

// How players do in the tournaments. Results of real players are kept; those of made-up ones are drawn anew at each
// question from player, game and hour, so that the same moment always gives the same.
namespace Tournaments {

struct Score {
    int64_t matches = 0;
    int64_t wins = 0;
    int64_t points = 0;
};

constexpr int64_t anyBuyIn = -1;

// Until now, or the end of the period.
Score scoreOf(const Players& players, int64_t player, EGameId game, int64_t buyIn, const ScorePeriod& period,
              int64_t now);

// What a game server tells of places that have become final (RoomStats). Throws when it is damaged.
void keep(Records& records, const std::string& report, int64_t now);
// All real players with a result of any time.
std::vector<int64_t> playersIn(const Records& records);
void forget(Records& records, int64_t player);

} // namespace Tournaments

} // namespace backend
