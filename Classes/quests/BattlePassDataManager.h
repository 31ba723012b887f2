#pragma once

#include "Classes/quests/BattlePassConfig.h"
#include "Classes/quests/BattlePassProgress.h"
#include "app_core/events/FutureEvent.h"
#include "app_core/events/Signal.h"

class BattlePassTileSpec;
class InAppItemV2;
class RestAPIDataState;
enum class EBattlePassLevelBenefits : int32_t;
enum class ECurrencySource : int32_t;

// The battle pass of the current season, and the player's progress. Points of the pass unlock one tier after the other.
// The reward of an unlocked tier is stored as a FutureEvent until the player collects it. Levels of the pass are
// bought. A level pays prizes immediately and adds its own reward to every tier. A new season resets points and levels.
//
// Ready once the season's configuration is read and the server's time is known. Until then the getters return defaults,
// such as null or -1. Main thread only.
class BattlePassDataManager {
public:
    using MileStones = std::vector<std::shared_ptr<BattlePassMileStone>>;
    using Levels = std::vector<std::shared_ptr<BattlePassLevel>>;

    // The first call connects the listeners for purchases, balances and downloads.
    static BattlePassDataManager& getInstance();
    void init();
    void initSignalsAndCallbacks();

    // Returns the current season, or null if there is none.
    std::shared_ptr<BattlePassConfig> getConfig() const;
    bool sanityCheck() const;
    void parseCDNConfigJsonFile();
    // Return seconds since 1970, by the server's clock, or -1 if the manager isn't ready.
    int64_t getSeasonStartTime() const;
    int64_t getSeasonEndTime() const;
    // Returns a negative number if the season has ended or isn't known yet.
    int64_t getSeasonRemainingSeconds() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;

    // Change of seasons. checkAndInitializeLastSeasonStartTime() records the player's first season. Once a season is
    // over, checkAndResetProgressOnBeginingOfNewSession() resets the player's points and level. Both return whether
    // they changed anything.
    bool checkAndInitializeLastSeasonStartTime();
    bool isStartingOfANewSession() const;
    bool checkAndResetProgressOnBeginingOfNewSession();
    void checkAndResetNewSeasonNotifOnBattlePassTab();
    // Removes the levels of the last season. If the player's collectables aren't loaded yet, it waits for them.
    void resetUserBattlePassLevel();
    // If the current season is the one that the player left last, restores their progress in it and returns true. This
    // happens if that season seemed to be over only because a clock was ahead.
    bool returnToSeasonLeft();
    void initializeFreeBattlePassPoints();

    // The player's progress. Tiers count from 0, and -1 means that none is reached. Level 0 is the free pass.
    int getUserBattlePassLevel() const;
    int getMileStoneIndex(int64_t points) const;
    int getUserCurrentMileStoneIndex() const;
    MileStones getBattlePassMileStones() const;
    Levels getBattlePassLevels() const;
    int64_t getRequiredBattlePassPointsForTier(int tier) const;

    // Return the percentage by which a level of the pass raises other gains, such as the daily bonus, or `fallback` if
    // the level doesn't set it.
    int64_t getBattlePassExtraPercenet(EBattlePassLevelBenefits benefit, int level, int64_t fallback) const;
    int64_t getBattlePassExtraPercenetForUser(EBattlePassLevelBenefits benefit, int64_t fallback) const;
    // Return the battle pass points that come with a purchase, and with a Sit-and-Go buy-in.
    int64_t getBppRewardForInAppItem(const InAppItemV2* item) const;
    int64_t getBppRewardForSitngoBuyIn(int64_t buyIn) const;
    // Returns the prizes, without battle pass points if the season has ended. `deadline` is the last moment at which
    // the prizes could be earned. If it was before the season began, the points are left out, too.
    GenericPrize::Prizes
    getFilteredRewardInCaseOfBattlePassSeasonOver(const GenericPrize::Prizes& prizes,
                                                  int64_t deadline = std::numeric_limits<int64_t>::max()) const;

    // Rewards of tiers. They are claimable from when the tier is unlocked until they are collected.
    GenericPrize::Prizes getMileStoneRewards(int tier, int level) const;
    GenericPrize::Prizes getClaimableMileStoneRewards(int tier, int level) const;
    bool isMileStoneRewardsClaimable(int tier, int level) const;
    // Returns whether the only prize is a collectable that the player has already. Such a reward is never collected.
    static bool isOwnedCollectable(const GenericPrize::Prizes& prizes);
    // Returns everything that the player can collect now.
    GenericPrize::Prizes getAllClaimableRewards() const;
    void addClaimableRewardsToFutureEvent(const GenericPrize::Prizes& prizes, int tier, int level);
    void checkAndMakeRewardsClaimableOnTierChange(int newTier, int oldTier);
    void checkAndMakeRewardsClaimableOnBattlePassLevelChange(int oldLevel, int newLevel);
    // Pays a pending reward exactly once and returns it. Returns an empty list if there is none.
    GenericPrize::Prizes collectMileStoneRewards(int tier, int level);
    void clearPendingRewardsFromFutureEvent(int tier, int level);
    // Removes the future events of all pending rewards, but doesn't save that.
    void clearAllPendingRewardsFromFutureEvent();

    // claimBattlePassLevelUpReward() pays the prizes of all levels after `oldLevel`, up to `newLevel`.
    // getInAppItemForBattlePassLevelPurchase() returns null if the store doesn't sell the level.
    void claimBattlePassLevelUpReward(int oldLevel, int newLevel);
    InAppItemV2* getInAppItemForBattlePassLevelPurchase(int level) const;

    // Texts and pictures of the season, or empty if it has none of its own. Picture paths are also empty until the
    // season's package is downloaded.
    std::string getTileText(int tier, int level) const;
    std::string getTileBackgroundImagePath(int tier, int level) const;
    std::string getTileRewardImagePath(int tier, int level) const;
    std::string getBppIconImagePath() const;
    std::string getBppRewardIconImagePath() const;
    std::string getBattlePassBackgroundImagePath() const;
    std::string getBattlePassBackgroundTopBarImagePath() const;
    std::string getBattlePassBackgroundSideBarImagePath() const;
    std::string getMainMenuButtonImagePath() const;
    std::string getParticleFilePathForMainPopup() const;
    // Returns the path of the season's picture for the loading screen, even if the season's package isn't downloaded
    // yet.
    std::string getBattlePassSeasonLoadingLayerImagePath() const;
    void setIsCorrectAssetAvailable();
    void storeLoadingLayerImagePathInPreferences();
    // Returns whether the player has enough XP for the season's picture on the loading screen.
    bool qualifiesForDynamicLoadingScreens() const;

    std::shared_ptr<GenericPrizeValidator> rewardValidator;

private:
    BattlePassDataManager();

    void onSeasonRead();
    void onRestData(const RestAPIDataState& state);
    void onPointsChange(int64_t now, ECurrencySource source);
    void onPurchase(const std::string& itemId);
    bool isSeasonOn() const;
    void refreshAssets();
    std::string packaged(std::string BattlePassConfig::* path) const;
    std::shared_ptr<BattlePassTileSpec> getTile(int tier, int level) const;

    FutureEvent::Events getPendingEvents() const;
    BattlePassProgress::SeasonLeft getPlaceInSeason() const;
    // Stores the player's progress, and continues the current season with the former one, including its pass.
    void continueWith(const BattlePassProgress::SeasonLeft& former);
    bool addPendingEvent(const GenericPrize::Prizes& prizes, int tier, int level);
    // Grant what the player has reached or bought since the last call. They do nothing until the manager is ready.
    void unlockReachedTiers();
    void grantBoughtLevels();

    std::shared_ptr<BattlePassConfig> season;
    bool isCorrectAssetAvailable = false;
    ScopedConnection restData;
    ScopedConnection purchases;
    ScopedConnection balances;
    ScopedConnection downloads;
    ScopedConnection ownedCollectables;
};
