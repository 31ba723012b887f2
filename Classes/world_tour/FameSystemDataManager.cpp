#include "Classes/world_tour/FameSystemDataManager.h"

#include "Classes/world_tour/FameSystemFeatureConfig.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/content/ZvRange.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"

using GameUserPreferencesKeys::FAME_SYSTEM_LAST_SEASON_PLAY_TIME;

namespace {

constexpr ECurrency fame = ECurrency::FAMEPOINTS;

// Stores the level whose season reward is still unpaid.
constexpr const char* dueLevelKey = "FAME_SYSTEM_SEASON_REWARD_LEVEL";

// Stores when the player began the season that they left last, and how many points they had then. If it becomes the
// current one again, a clock was wrong, and it continues with these points.
constexpr const char* seasonLeftKey = "FAME_SYSTEM_SEASON_LEFT";
// Stores 1 if the current season's reward was already paid, because a wrong clock had ended the season too early.
constexpr const char* isPaidKey = "FAME_SYSTEM_SEASON_REWARD_PAID";

// Stores the end of the player's season.
constexpr const char* seasonEndKey = "FAME_SYSTEM_SEASON_END";
// Stores how many points the player had at the end of their season. -1 until they win more points after that.
constexpr const char* balanceAtEndKey = "FAME_SYSTEM_BALANCE_AT_SEASON_END";

// The source for setting points that the player has already had. Unlike other sources, it creates no rewards for the
// levels that they reach with these points, since those were paid before.
constexpr auto paidLevels = ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE;

// The column of the points table that applies to each kind of win.
constexpr std::pair<ECurrencySource, int64_t ZvRange::*> tableColumns[] = {
    {ECurrencySource::POKER_POT_WIN, &ZvRange::n1},     {ECurrencySource::SAGAMAP_POT_WIN, &ZvRange::n2},
    {ECurrencySource::SIT_N_GO_GAME_WIN, &ZvRange::n3}, {ECurrencySource::CHAADAR_GAME_WIN, &ZvRange::n4},
    {ECurrencySource::BLACKJACK_HAND, &ZvRange::n5},
};

// Returns when the player began their season, and their points, as stored under seasonLeftKey.
std::vector<int64_t> placeInSeason() {
    return {GameUserPreferences::Inst().getInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, -1),
            UserCurrencyManager::getInstance().getUserBalance(fame)};
}

bool isInRunningSeason(const std::vector<int64_t>& place) {
    const FameSystemDataManager& seasons = FameSystemDataManager::getInstance();
    return place.size() == 2 && place[0] >= seasons.getSeasonStartTime() && place[0] < seasons.getSeasonEndTime();
}

} // namespace

FameSystemDataManager& FameSystemDataManager::getInstance() {
    static FameSystemDataManager instance;
    return instance;
}

FameSystemDataManager::FameSystemDataManager() {
    initSignalsAndCallbacks();
}

void FameSystemDataManager::init() {
    initSignalsAndCallbacks();
}

void FameSystemDataManager::initSignalsAndCallbacks() {
    GenericFeatureConfigManager::getInstance().registerFeatureConfigParserCallback(
        EAppFeature::FAME_SYSTEM,
        [](const rapidjson::Document& document) { return FameSystemFeatureConfig::createFromJsonObject(document); });
}

std::shared_ptr<FameSystemFeatureConfig> FameSystemDataManager::getConfig() const {
    return std::dynamic_pointer_cast<FameSystemFeatureConfig>(
        GenericFeatureConfigManager::getInstance().getFeatureConfig(EAppFeature::FAME_SYSTEM));
}

bool FameSystemDataManager::sanityCheck() const {
    const auto config = getConfig();
    return config && GameClock::isServerTimeKnown() && config->allConditionsSatisfied();
}

// Seasons

int64_t FameSystemDataManager::getSeasonStartTime() const {
    return sanityCheck() ? getConfig()->getSeassonStartTime() : -1;
}

int64_t FameSystemDataManager::getSeasonEndTime() const {
    return sanityCheck() ? getConfig()->getSeassonEndTime() : -1;
}

std::string FameSystemDataManager::getCurrentSeasonName() const {
    return sanityCheck() ? getConfig()->getCurrentSeasonName() : "";
}

std::string FameSystemDataManager::getPreviousSeasonName() const {
    return sanityCheck() ? getConfig()->getPreviousSeasonName() : "";
}

int64_t FameSystemDataManager::getSeasonRemainingSeconds() const {
    if (getSeasonStartTime() == -1 || getSeasonEndTime() == -1)
        return -1;
    return GameClock::secondsUntil(getSeasonEndTime());
}

bool FameSystemDataManager::checkAndInitializeLastSeasonPlayTime() {
    const int64_t start = getSeasonStartTime();
    if (start == -1 || returnToSeasonLeft() ||
        GameClock::getLastPeriod(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, start, getSeasonEndTime() - start) != -1)
        return false;
    GameUserPreferences::Inst().setInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, start);
    return true;
}

bool FameSystemDataManager::returnToSeasonLeft() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::vector<int64_t> left = preferences.getint64VectorForKey(seasonLeftKey, {});
    if (!isInRunningSeason(left) ||
        preferences.getInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, -1) < getSeasonEndTime())
        return false;
    const GameUserPreferences::OneWrite together;
    preferences.setint64VectorForKey(seasonLeftKey, placeInSeason());
    preferences.setInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, left[0]);
    preferences.setIntegerForKey(isPaidKey, getLevelOfDueSeasonReward() == -1 ? 1 : 0);
    preferences.setIntegerForKey(dueLevelKey, -1);
    UserCurrencyManager::getInstance().setUserBalance(fame, left[1], paidLevels);
    return true;
}

bool FameSystemDataManager::didLastSeasonEnd() const {
    const int64_t played = GameUserPreferences::Inst().getInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, -1);
    return played != -1 && played < getSeasonStartTime();
}

bool FameSystemDataManager::shouldDemoteUsersLeague() const {
    return didLastSeasonEnd() && !UserCurrencyManager::getInstance().hasUserReachedCheckPoint(fame);
}

int FameSystemDataManager::getDemoteLevelFromCurrentLevel(int level) const {
    if (demoteToLeagueStart == 0)
        return std::max(level - 1, 1);
    const int league = getMajorLevelOfLevel(level);
    if (getMinorLevelOfLevel(level) >= 1)
        return getAbsoluteLevel(league, 0);
    return league > 0 ? level - 1 : level;
}

void FameSystemDataManager::noteBalanceAtSeasonEnd() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const auto storeBalance = [&](int64_t balance) { preferences.setInt64ForKey(balanceAtEndKey, balance); };
    // If the next season's configuration has already arrived, the player's season ended when the next one started.
    const int64_t known = didLastSeasonEnd() ? getSeasonStartTime() : getSeasonEndTime();
    if (known != -1 && known != preferences.getInt64ForKey(seasonEndKey, -1)) {
        preferences.setInt64ForKey(seasonEndKey, known);
        storeBalance(-1);
    }
    // The season may be unknown, for instance if the app was started offline. Its end is still stored then.
    const int64_t end = preferences.getInt64ForKey(seasonEndKey, -1);
    if (end == -1)
        return;
    if (!GameClock::isOver(end))
        storeBalance(-1);
    else if (preferences.getInt64ForKey(balanceAtEndKey, -1) == -1)
        storeBalance(UserCurrencyManager::getInstance().getUserBalance(fame));
}

int64_t FameSystemDataManager::takePointsSinceSeasonEnd() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t atEnd = preferences.getInt64ForKey(balanceAtEndKey, -1);
    preferences.setInt64ForKey(balanceAtEndKey, -1);
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(fame);
    if (atEnd == -1 || atEnd >= balance || preferences.getInt64ForKey(seasonEndKey, -1) != getSeasonStartTime())
        return 0;
    UserCurrencyManager::getInstance().setUserBalance(fame, atEnd, paidLevels);
    return balance - atEnd;
}

bool FameSystemDataManager::checkAndDemoteOnSeasonEnd() {
    if (!didLastSeasonEnd())
        return false;
    const GameUserPreferences::OneWrite together;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::vector<int64_t> place = placeInSeason();
    const int64_t pointsOfNewSeason = takePointsSinceSeasonEnd();
    const int before = wallet.getUserLevelInteger(fame);
    const int after = shouldDemoteUsersLeague() ? getDemoteLevelFromCurrentLevel(before) : before;

    // Only one season's reward can be pending. If an earlier season's is unpaid, pay it now.
    paySeasonReward();
    preferences.setIntegerForKey(dueLevelKey, preferences.getIntegerForKey(isPaidKey, 0) == 1 ? -1 : before);
    preferences.setIntegerForKey(isPaidKey, 0);
    // If a clock was wrong, the player may have been in the new season before. They keep the points that they had.
    const std::vector<int64_t> left = preferences.getint64VectorForKey(seasonLeftKey, {});
    const int64_t pointsBefore = isInRunningSeason(left) ? left[1] : 0;
    preferences.setint64VectorForKey(seasonLeftKey, place);
    // Use the season's start if it's in the future, since a season can be announced before it starts.
    preferences.setInt64ForKey(FAME_SYSTEM_LAST_SEASON_PLAY_TIME, std::max(GameClock::now(), getSeasonStartTime()));
    wallet.setUserBalanceToStartOfLevel(fame, after);
    const int64_t points = std::max(wallet.getUserBalance(fame) + pointsOfNewSeason, pointsBefore);
    if (points > wallet.getUserBalance(fame))
        wallet.setUserBalance(fame, points, paidLevels);
    return after < before;
}

int FameSystemDataManager::getLevelOfDueSeasonReward() const {
    return GameUserPreferences::Inst().getIntegerForKey(dueLevelKey, -1);
}

void FameSystemDataManager::paySeasonReward() {
    const int due = getLevelOfDueSeasonReward();
    const auto level = due == -1 ? nullptr : DbCurrencyLevel::getLevelByLevelId(fame, due);
    const auto takeLevel = [due] {
        GameUserPreferences::Inst().setIntegerForKey(dueLevelKey, -1);
        return due != -1;
    };
    GenericPrizeClaimHelper::claimOnce(takeLevel,
                                       {level ? GenericPrize::of(ECurrency::COIN, level->rewardAmount2) : nullptr},
                                       ECurrencySource::FAME_SYSTEM_SEASON_END_REWARD);
}

// Converting chips to points

int64_t FameSystemDataManager::getCoinsToFamePointsConversion(ECurrencySource source, int64_t chips) const {
    switch (conversionMode) {
    case 0:
        return chips;
    case 1:
        return getPointsValueWithUpperLimit(source, chips);
    default:
        return getValueFromPointsTable(source, chips);
    }
}

int64_t FameSystemDataManager::getPointsValueWithUpperLimit(ECurrencySource, int64_t chips) const {
    return std::min(chips, getMaxFillInOneGo());
}

int64_t FameSystemDataManager::getValueFromPointsTable(ECurrencySource source, int64_t chips) const {
    const auto row = std::ranges::find_if(pointsTable.rbegin(), pointsTable.rend(), [chips](const auto& range) {
        return range->rangeStart <= chips && (range->rangeEnd == -1 || chips < range->rangeEnd);
    });
    const auto* column =
        std::ranges::find(tableColumns, source, &std::pair<ECurrencySource, int64_t ZvRange::*>::first);
    return row == pointsTable.rend() || column == std::end(tableColumns) ? 0 : (**row).*(column->second);
}

int64_t FameSystemDataManager::getMaxFillInOneGo() const {
    const auto level = UserCurrencyManager::getInstance().getUserLevel(fame);
    if (!level)
        return 0;
    const int64_t end = level->max < 0 ? level->safeAmount : level->max;
    return static_cast<int64_t>(getMaxPercentFillInOneGo(level.get()) / 100 *
                                static_cast<double>(end - level->min + 1));
}

double FameSystemDataManager::getMaxPercentFillInOneGo(const DbCurrencyLevel* level) const {
    if (!level)
        return 0;
    const auto range = std::ranges::find_if(maxFillPercentageRanges, [id = level->levelId](const auto& levels) {
        return levels->rangeStart <= id && id <= levels->rangeEnd;
    });
    return range == maxFillPercentageRanges.end() ? 0 : static_cast<double>((*range)->n1);
}

bool FameSystemDataManager::isUpperLimitForMaxFillInOneGo() const {
    const auto level = UserCurrencyManager::getInstance().getUserLevel(fame);
    return level && getMaxPercentFillInOneGo(level.get()) != 100;
}
