#include "Classes/table/PotNames.h"

#include "Classes/cards/VADGameStateClass.h"

EPotName PotNames::next(const std::shared_ptr<VADHandClass>& result) {
    if (!result)
        return EPotName::NONE;
    const int64_t score = result->getScore(0);
    mainPotOpen = !previousScore || (mainPotOpen && *previousScore == score);
    previousScore = score;
    if (result->balance < 1)
        return EPotName::NONE;
    if (!mainPotOpen)
        return EPotName::SIDE;
    const bool wonMore = std::ranges::any_of(state.scoreHands, [&](const auto& other) {
        return other->id != result->id && other->getScore(0) == score && other->balance < result->balance;
    });
    return wonMore ? EPotName::MAIN_AND_SIDE : EPotName::MAIN;
}

std::map<int64_t, EPotName> PotNames::whereSidePotsWere(const VADGameStateClass& state) {
    auto results = state.scoreHands;
    std::ranges::stable_sort(results, std::ranges::greater(),
                             [](const auto& result) { return std::pair(result->getScore(0), result->balance); });
    PotNames pots(state);
    std::map<int64_t, EPotName> names;
    for (const auto& result : results)
        if (const EPotName name = pots.next(result); name != EPotName::NONE)
            names[result->id] = name;
    const bool hasSidePot = std::ranges::any_of(names, [](const auto& one) { return one.second != EPotName::MAIN; });
    return hasSidePot ? names : std::map<int64_t, EPotName>{};
}
