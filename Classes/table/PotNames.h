#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>

class VADGameStateClass;
class VADHandClass;

enum class EPotName : int32_t { NONE = 0, MAIN = 1, SIDE = 2, MAIN_AND_SIDE = 3 };

// Finds out which pots the players have won in a hand of poker. Pass the results to next(), best hand first. The best
// hands share the main pot. If one of them has won more than another, it has also won a side pot. Worse hands can only
// win side pots.
class PotNames {
public:
    explicit PotNames(const VADGameStateClass& gameState) : state(gameState) {}

    EPotName next(const std::shared_ptr<VADHandClass>& result);
    // Returns which pots each winner has won, by the id of their hand. The map is empty if there was no side pot.
    static std::map<int64_t, EPotName> whereSidePotsWere(const VADGameStateClass& state);

private:
    const VADGameStateClass& state;
    std::optional<int64_t> previousScore;
    bool mainPotOpen = false;
};
