#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class FameSystemFeatureConfig;
class ZvRange;
struct DbCurrencyLevel;
enum class ECurrencySource : int32_t;

// The seasons of the fame leagues: how wins become fame points, and what the end of a season does to them. Leagues and
// the levels within one count from 0, levels from 1. Main thread only.
class FameSystemDataManager {
public:
    static FameSystemDataManager& getInstance();

    void init();
    void initSignalsAndCallbacks();
    std::shared_ptr<FameSystemFeatureConfig> getConfig() const;
    // Whether a season is known and the server's time as well. Without them no season ends.
    bool sanityCheck() const;

    // Empty, or -1, while there is none.
    int64_t getSeasonStartTime() const;
    int64_t getSeasonEndTime() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;
    // Negative once it is over.
    int64_t getSeasonRemainingSeconds() const;

    int getMajorLevelOfLevel(int level) const { return (level - 1) / subLevelsPerLeague; }
    int getMinorLevelOfLevel(int level) const { return (level - 1) % subLevelsPerLeague; }
    int getAbsoluteLevel(int major, int minor) const { return major * subLevelsPerLeague + minor + 1; }

    // Ties the player's points to the season that is on, when they belong to none yet.
    bool checkAndInitializeLastSeasonPlayTime();
    bool didLastSeasonEnd() const;
    bool shouldDemoteUsersLeague() const;
    int getDemoteLevelFromCurrentLevel(int level) const;
    // Puts the player at the start of his level for the new season, or of a lower one when he missed his checkpoint,
    // which it tells. What the old level pays is due from then on.
    bool checkAndDemoteOnSeasonEnd();
    // The level whose season was not paid yet, or -1.
    int getLevelOfDueSeasonReward() const;
    void paySeasonReward();

    void addPointsTableRange(const std::shared_ptr<ZvRange>& range) { pointsTable.push_back(range); }
    void addMaxFillPercentageRanges(const std::shared_ptr<ZvRange>& range) { maxFillPercentageRanges.push_back(range); }
    int64_t getCoinsToFamePointsConversion(ECurrencySource source, int64_t chips) const;
    int64_t getPointsValueWithUpperLimit(ECurrencySource source, int64_t chips) const;
    int64_t getValueFromPointsTable(ECurrencySource source, int64_t chips) const;
    // The most points that one win adds.
    int64_t getMaxFillInOneGo() const;
    double getMaxPercentFillInOneGo(const DbCurrencyLevel* level) const;
    bool isUpperLimitForMaxFillInOneGo() const;

    int32_t subLevelsPerLeague = 5;
    // Who misses his checkpoint falls to the start of his league instead of by one level.
    int32_t demoteToLeagueStart = 0;
    // Chips from start to below end, and the points that each source gives for them.
    std::vector<std::shared_ptr<ZvRange>> pointsTable;
    // Levels from start to end, and the percent of such a level that one win may fill.
    std::vector<std::shared_ptr<ZvRange>> maxFillPercentageRanges;
    // 0 takes the chips as they are, 1 cuts them at the largest share of a level that one win may fill, others use the
    // table.
    int32_t conversionMode = 0;

private:
    FameSystemDataManager();
    // What a season's end took away is the player's again when that season comes back: a clock had been ahead.
    bool returnToSeasonLeft();
};
