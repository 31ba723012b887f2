#pragma once

#include <cstdint>
#include <memory>

class ZvRange;

// How wins become fame points, and when the season ends. Main thread only.
class FameSystemDataManager {
public:
    static FameSystemDataManager& getInstance();

    void addMaxFillPercentageRanges(const std::shared_ptr<ZvRange>& range);
    // -1 while there is none, negative once it is over.
    int64_t getSeasonRemainingSeconds() const;
    bool checkAndInitializeLastSeasonPlayTime();
    bool didLastSeasonEnd() const;
    bool checkAndDemoteOnSeasonEnd();

    // 0 takes the chips as they are, 1 cuts them at the largest share of a level that one win may fill.
    int32_t conversionMode = 0;
};
