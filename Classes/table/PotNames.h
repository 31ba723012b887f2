#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>

class VADGameStateClass;
class VADHandClass;

enum class EPotName : int32_t { NONE = 0, MAIN = 1, SIDE = 2, MAIN_AND_SIDE = 3 };

// Names the pots of a hand of poker as it walks down its results, the best first: the best hands share the main pot,
// and who won less of it than an equal hand had no part in a side pot.
class PotNames {
public:
    explicit PotNames(const VADGameStateClass& gameState) : state(gameState) {}

    EPotName next(const std::shared_ptr<VADHandClass>& result);
    // By the winners' ids; empty when there was no side pot.
    static std::map<int64_t, EPotName> whereSidePotsWere(const VADGameStateClass& state);

private:
    const VADGameStateClass& state;
    std::optional<int64_t> previousScore;
    bool mainPotOpen = false;
};
