#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class FameSystemFeatureConfig;
class ZvRange;
struct DbCurrencyLevel;
enum class ECurrencySource : int32_t;

// The seasons of the fame leagues: how winnings become fame points, and how a season's end changes them. A level's
// checkpoint is the number of points that players need at the season's end to keep the level. Leagues, and the levels
// within a league, count from 0. Across all leagues, levels count from 1. Main thread only.
class FameSystemDataManager {
public:
    static FameSystemDataManager& getInstance();

    void init();
    void initSignalsAndCallbacks();
    std::shared_ptr<FameSystemFeatureConfig> getConfig() const;
    // Returns whether a season is configured and the server's time is known. Otherwise no season ends.
    bool sanityCheck() const;

    // If there is no season, the times are -1, and the names are empty.
    int64_t getSeasonStartTime() const;
    int64_t getSeasonEndTime() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;
    // Returns a negative number after the season's end, or if there is no season.
    int64_t getSeasonRemainingSeconds() const;

    int getMajorLevelOfLevel(int level) const { return (level - 1) / subLevelsPerLeague; }
    int getMinorLevelOfLevel(int level) const { return (level - 1) % subLevelsPerLeague; }
    int getAbsoluteLevel(int major, int minor) const { return major * subLevelsPerLeague + minor + 1; }

    // Assigns the player's points to the current season if they don't belong to any season yet. Returns whether it did.
    bool checkAndInitializeLastSeasonPlayTime();
    bool didLastSeasonEnd() const;
    bool shouldDemoteUsersLeague() const;
    // Returns the level to which players drop from this one if they missed their checkpoint.
    int getDemoteLevelFromCurrentLevel(int level) const;
    // If the player's season has ended, sets their points to the start of their level, or of a lower level if they
    // missed their checkpoint. Returns true if the level is lower. From then on, the reward for the old level is
    // pending.
    bool checkAndDemoteOnSeasonEnd();
    // Call it before points are added. Points that are won after the season's end count for the next season, even if
    // the player hasn't been in the lobby since.
    void noteBalanceAtSeasonEnd();
    // Returns the level whose season reward is still unpaid, or -1.
    int getLevelOfDueSeasonReward() const;
    void paySeasonReward();

    void addPointsTableRange(const std::shared_ptr<ZvRange>& range) { pointsTable.push_back(range); }
    void addMaxFillPercentageRanges(const std::shared_ptr<ZvRange>& range) { maxFillPercentageRanges.push_back(range); }
    int64_t getCoinsToFamePointsConversion(ECurrencySource source, int64_t chips) const;
    int64_t getPointsValueWithUpperLimit(ECurrencySource source, int64_t chips) const;
    int64_t getValueFromPointsTable(ECurrencySource source, int64_t chips) const;
    // Returns the most points that a single win can add.
    int64_t getMaxFillInOneGo() const;
    double getMaxPercentFillInOneGo(const DbCurrencyLevel* level) const;
    bool isUpperLimitForMaxFillInOneGo() const;

    int32_t subLevelsPerLeague = 5;
    // How far players drop if they missed their checkpoint. 0: by one level. Others: to the start of their league, or
    // by one level if they are there already.
    int32_t demoteToLeagueStart = 0;
    // The fame points for wins of `rangeStart` to below `rangeEnd` chips. Each kind of win has its own column.
    std::vector<std::shared_ptr<ZvRange>> pointsTable;
    // The greatest part of a level that a single win can fill: `n1` percent, for levels from `rangeStart` to
    // `rangeEnd`.
    std::vector<std::shared_ptr<ZvRange>> maxFillPercentageRanges;
    // How chips become points. 0: one to one. 1: one to one, but at most getMaxFillInOneGo(). Others: by the points
    // table.
    int32_t conversionMode = 0;

private:
    FameSystemDataManager();
    // If a wrong clock has ended the season too early, returns to that season and restores the player's points. Returns
    // whether it did.
    bool returnToSeasonLeft();
    // Removes the points that the player has won since their season ended, and returns them.
    int64_t takePointsSinceSeasonEnd();
};
