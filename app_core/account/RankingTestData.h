#pragma once

#include <memory>
#include <vector>

class Rankings;
class User;
enum class EScoreDurationType : int32_t;

// Simulated players and their ranks, for viewing the ranking screens without a server.
constexpr int64_t testPlayerCount = 55;
std::vector<std::shared_ptr<User>> makeTestPlayers();
std::shared_ptr<Rankings> makeTestRankings(EScoreDurationType duration);
