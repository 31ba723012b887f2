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

// The season's pass and the player's way through it. Points of the pass light up one tier after the other; the reward
// of a tier then waits as a future event until it is collected. Levels of the pass are bought: they bring prizes at
// once, and the rewards of their own on every tier. A new season begins with neither.
//
// It is ready once the season was read and the server's time is known; until then it answers "none". Main thread only.
class BattlePassDataManager {
public:
    using MileStones = std::vector<std::shared_ptr<BattlePassMileStone>>;
    using Levels = std::vector<std::shared_ptr<BattlePassLevel>>;
    // Books what it is given.

    static BattlePassDataManager& getInstance();
    void init();
    void initSignalsAndCallbacks();

    // The season. Null without one.
    std::shared_ptr<BattlePassConfig> getConfig() const;
    bool sanityCheck() const;
    void parseCDNConfigJsonFile();
    // Seconds by the server's clock; -1 while not ready.
    int64_t getSeasonStartTime() const;
    int64_t getSeasonEndTime() const;
    // Below 0 once the season is over.
    int64_t getSeasonRemainingSeconds() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;

    // The change of seasons. Each tells whether it did anything.
    bool checkAndInitializeLastSeasonStartTime();
    bool isStartingOfANewSession() const;
    bool checkAndResetProgressOnBeginingOfNewSession();
    void checkAndResetNewSeasonNotifOnBattlePassTab();
    // Takes the past season's levels away, as soon as it is known which the player has.
    void resetUserBattlePassLevel();
    // What an earlier end took away is the player's again when that season comes back: a clock had been ahead.
    bool returnToSeasonLeft();
    void initializeFreeBattlePassPoints();

    // The player's place. Tiers count from 0, with -1 before the first; level 0 is the free pass.
    int getUserBattlePassLevel() const;
    int getMileStoneIndex(int64_t points) const;
    int getUserCurrentMileStoneIndex() const;
    MileStones getBattlePassMileStones() const;
    Levels getBattlePassLevels() const;
    int64_t getRequiredBattlePassPointsForTier(int tier) const;

    // What a level adds to other gains; the fallback where it says nothing.
    int64_t getBattlePassExtraPercenet(EBattlePassLevelBenefits benefit, int level, int64_t fallback) const;
    int64_t getBattlePassExtraPercenetForUser(EBattlePassLevelBenefits benefit, int64_t fallback) const;
    // Points of the pass that come with a purchase, and with a tournament.
    int64_t getBppRewardForInAppItem(const InAppItemV2* item) const;
    int64_t getBppRewardForSitngoBuyIn(int64_t buyIn) const;
    // Without points of the pass once its season is over.
    GenericPrize::Prizes getFilteredRewardInCaseOfBattlePassSeasonOver(const GenericPrize::Prizes& prizes) const;

    // Rewards of tiers. Those that wait can be collected.
    GenericPrize::Prizes getMileStoneRewards(int tier, int level) const;
    GenericPrize::Prizes getClaimableMileStoneRewards(int tier, int level) const;
    bool isMileStoneRewardsClaimable(int tier, int level) const;
    // A single collectable that the player has already. It would bring nothing, so it is never collected.
    static bool isOwnedCollectable(const GenericPrize::Prizes& prizes);
    // Whatever the player could collect now.
    GenericPrize::Prizes getAllClaimableRewards() const;
    void addClaimableRewardsToFutureEvent(const GenericPrize::Prizes& prizes, int tier, int level);
    void checkAndMakeRewardsClaimableOnTierChange(int newTier, int oldTier);
    void checkAndMakeRewardsClaimableOnBattlePassLevelChange(int oldLevel, int newLevel);
    // Pays the waiting reward, exactly once. Empty when none waits. Clear it afterwards, once it was shown.
    GenericPrize::Prizes collectMileStoneRewards(int tier, int level);
    void clearPendingRewardsFromFutureEvent(int tier, int level);
    // Doesn't save.
    void clearAllPendingRewardsFromFutureEvent();

    // Levels. What the store sells for one is null when there is nothing.
    void claimBattlePassLevelUpReward(int oldLevel, int newLevel);
    InAppItemV2* getInAppItemForBattlePassLevelPurchase(int level) const;

    // The season's texts and pictures. Empty where it names none, and pictures also while its package is missing.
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
    // Told without the package too.
    std::string getBattlePassSeasonLoadingLayerImagePath() const;
    void setIsCorrectAssetAvailable();
    void storeLoadingLayerImagePathInPreferences();
    // Whether the loading screen shows the season's picture.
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
    std::string packaged(std::string BattlePassConfig::*path) const;
    std::shared_ptr<BattlePassTileSpec> getTile(int tier, int level) const;

    // Does once in each run what a kill has left undone.
    void finishEarlierRun();
    FutureEvent::Events getPendingEvents() const;
    BattlePassProgress::SeasonLeft getPlaceInSeason() const;
    bool addPendingEvent(const GenericPrize::Prizes& prizes, int tier, int level);
    // Both give what is due since they were last asked, as soon as the manager is ready.
    void unlockReachedTiers();
    void grantBoughtLevels();

    std::shared_ptr<BattlePassConfig> season;
    bool isCorrectAssetAvailable = false;
    bool isEarlierRunFinished = false;
    ScopedConnection restData;
    ScopedConnection purchases;
    ScopedConnection balances;
    ScopedConnection downloads;
    ScopedConnection ownedCollectables;
};
