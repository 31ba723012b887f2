/*
 * Turns points and bought levels into rewards, and pays them. A gain of points leads through
 * unlockReachedTiers() to one future event for each newly reached tier and level that has prizes.
 * A purchase raises boughtLevel, from which grantBoughtLevels() pays the level's own prizes and
 * adds events for the tiers already reached. The marks unlockedPoints and grantedLevel record how
 * far this has gone, so a repeated call finds nothing new. Collecting looks up the event by tier
 * and level and removes it as part of the claim.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "Classes/quests/BattlePassProgress.h"
#include "Classes/quests/BattlePassTileSpec.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

// Rewards of tiers and levels. A reward that the player hasn't collected yet is a future event.

using ECurrency::BATTLE_PASS_POINTS;

namespace {

// Keys under which the future event of a pending reward stores its tier and its level.
constexpr const char* tierKey = "tierIndex";
// Also the key under which store items carry their level and claims report it, so a change here
// affects those, too.
constexpr const char* levelKey = "battlePassLevel";

bool isEnabled() {
    return AppConfig::Ins().battlepass_feature_enabled;
}

// Returns the event's tier and level.
std::pair<int, int> placeOf(const FutureEvent& event) {
    // A missing key gives -1, which is no valid tier or level, so such an event isn't taken for
    // the reward of a tile.
    return {static_cast<int>(event.getIntegerFromMap(tierKey, -1)),
            static_cast<int>(event.getIntegerFromMap(levelKey, -1))};
}

} // namespace

FutureEvent::Events BattlePassDataManager::getPendingEvents() const {
    // With the feature off, pending rewards are hidden but not removed.
    if (!isEnabled())
        return {};
    return FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::battlePassReward);
}

BattlePassProgress::SeasonLeft BattlePassDataManager::getPlaceInSeason() const {
    BattlePassProgress::SeasonLeft place{
        GameUserPreferences::Inst().getInt64ForKey(GameUserPreferencesKeys::BATTLE_PASS_LAST_SEASON_START_TIME, -1),
        UserCurrencyManager::getInstance().getUserBalance(BATTLE_PASS_POINTS),
        BattlePassProgress::unlockedPoints.get(),
        getUserBattlePassLevel(),
        {}};
    // Keeps only tier and level of each pending reward, not its prizes. Those can be looked up in
    // the season's configuration again.
    for (const auto& event : getPendingEvents())
        place.rewards.push_back(placeOf(*event));
    return place;
}

// Unlocking rewards

void BattlePassDataManager::onPointsChange(int64_t now, ECurrencySource source) {
    // Decides whether new points were earned or just replace the balance. A drop moves the mark
    // down as well: if a reset takes the points from 500 to 0, the mark follows to 0. If it stayed
    // at 500, unlockReachedTiers() would ignore all points up to 500 afterwards.
    const bool isFromServer = source == ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE ||
                              source == ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE;
    if (isFromServer || source == ECurrencySource::INIT_USER_BALANCE ||
        now < BattlePassProgress::unlockedPoints.get()) {
        // Don't unlock the tiers up to these points again, since the player has reached them before.
        BattlePassProgress::unlockedPoints.set(now);
    } else {
        // unlockReachedTiers() reads the balance itself instead of taking `now`. If several gains
        // come before it runs, the first call handles them together and the others find nothing to
        // do.
        GameUserPreferences::OneWrite::whenWritten([this] { unlockReachedTiers(); });
    }
}

// Unlocks the tiers between the mark and the balance. If the mark lies in tier 1 and the balance
// in tier 3, tiers 2 and 3 are unlocked. If the season isn't usable yet, the mark stays, so a
// later call can still unlock them.
void BattlePassDataManager::unlockReachedTiers() {
    const int64_t points = UserCurrencyManager::getInstance().getUserBalance(BATTLE_PASS_POINTS);
    const int64_t unlocked = BattlePassProgress::unlockedPoints.get();
    if (!sanityCheck() || points <= unlocked)
        return;
    checkAndMakeRewardsClaimableOnTierChange(getMileStoneIndex(points), getMileStoneIndex(unlocked));
    // Moves the mark only after the events are added. If the app stops in between, the next call
    // repeats the tiers, and addPendingEvent() skips those still pending. In the reverse order,
    // their rewards would be lost.
    BattlePassProgress::unlockedPoints.set(points);
}

void BattlePassDataManager::checkAndMakeRewardsClaimableOnTierChange(int newTier, int oldTier) {
    if (!sanityCheck())
        return;
    const int passLevel = getUserBattlePassLevel();
    bool isChanged = false;
    // Adds one event for each level the player holds, starting with the free pass. From tier 1 to
    // 3 with level 1, that gives (2,0), (2,1), (3,0) and (3,1). An old tier of -1 starts at tier
    // 0. The call stands to the left of || because it would otherwise be skipped once isChanged is
    // true.
    for (int tier = oldTier + 1; tier <= newTier; ++tier)
        for (int level = 0; level <= passLevel; ++level)
            isChanged = addPendingEvent(getMileStoneRewards(tier, level), tier, level) || isChanged;
    if (isChanged)
        FutureEventsManager::getInstance().saveToFile();
}

void BattlePassDataManager::checkAndMakeRewardsClaimableOnBattlePassLevelChange(int oldLevel, int newLevel) {
    if (!sanityCheck())
        return;
    const int reached = getUserCurrentMileStoneIndex();
    bool isChanged = false;
    // The counterpart for a new level: goes back over the tiers already reached, but only for the
    // added levels. From level 0 to 2 with tier 1 reached, that gives (0,1), (0,2), (1,1) and
    // (1,2). If no tier is reached, `reached` is -1 and nothing is added.
    for (int tier = 0; tier <= reached; ++tier)
        for (int level = oldLevel + 1; level <= newLevel; ++level)
            isChanged = addPendingEvent(getMileStoneRewards(tier, level), tier, level) || isChanged;
    if (isChanged)
        FutureEventsManager::getInstance().saveToFile();
}

// Saves right away, so it suits a single reward. The loops above use addPendingEvent() and save
// once at the end.
void BattlePassDataManager::addClaimableRewardsToFutureEvent(const GenericPrize::Prizes& prizes, int tier, int level) {
    if (addPendingEvent(prizes, tier, level))
        FutureEventsManager::getInstance().saveToFile();
}

// Returns whether an event was added, which tells the caller to save. It recognizes a duplicate
// only while the first event is still pending. A collected reward leaves no event and would be
// added again, so callers must rely on unlockedPoints and grantedLevel not to ask twice.
bool BattlePassDataManager::addPendingEvent(const GenericPrize::Prizes& prizes, int tier, int level) {
    if (!getConfig() || prizes.empty() || !getClaimableMileStoneRewards(tier, level).empty())
        return false;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto event = events.createFutureEvent(FutureEventTypes::battlePassReward);
    event->addRewards(prizes);
    event->addIntegerToMap(tierKey, tier);
    event->addIntegerToMap(levelKey, level);
    event->expiryTime = season->seasonEndTime;
    events.addFutureEvent(event);
    return true;
}

// Pending rewards

GenericPrize::Prizes BattlePassDataManager::getMileStoneRewards(int tier, int level) const {
    // Gives what the configuration offers for the tile, whether or not the player has reached it.
    const auto tile = sanityCheck() ? getTile(tier, level) : nullptr;
    return tile ? tile->rewards : GenericPrize::Prizes{};
}

GenericPrize::Prizes BattlePassDataManager::getClaimableMileStoneRewards(int tier, int level) const {
    const auto events = getPendingEvents();
    const auto found =
        std::ranges::find_if(events, [&](const auto& event) { return placeOf(*event) == std::pair(tier, level); });
    // These are the prizes stored in the event when the tier was unlocked, not those of the
    // current configuration.
    return found == events.end() ? GenericPrize::Prizes{} : (*found)->rewards;
}

bool BattlePassDataManager::isMileStoneRewardsClaimable(int tier, int level) const {
    return !getClaimableMileStoneRewards(tier, level).empty();
}

bool BattlePassDataManager::isOwnedCollectable(const GenericPrize::Prizes& prizes) {
    // A reward with several prizes doesn't count as owned even if it includes such a collectable,
    // since the others are still worth collecting.
    if (prizes.size() != 1 || prizes.front()->type != GenericPrize::EType::COLLECTABLE_V2)
        return false;
    const auto owned = UserCollectableManagerV2::getInstance().getUserCollectableById(UserDetailManager::localUserId(),
                                                                                      prizes.front()->prizeID);
    return owned && owned->count > 0;
}

GenericPrize::Prizes BattlePassDataManager::getAllClaimableRewards() const {
    GenericPrize::Prizes all;
    // Holds rewards back only if a season is known and inactive. Without a known season, pending
    // rewards are still listed.
    if (season && !season->getIsActive())
        return all;
    for (const auto& event : getPendingEvents())
        if (!isOwnedCollectable(event->rewards))
            all.insert(all.end(), event->rewards.begin(), event->rewards.end());
    return all;
}

GenericPrize::Prizes BattlePassDataManager::collectMileStoneRewards(int tier, int level) {
    for (const auto& event : getPendingEvents()) {
        if (placeOf(*event) != std::pair(tier, level))
            continue;
        // Removing the event is a step of the claim itself, so claimOnce() gets it as a callback.
        // It reports success because the loop has just found the event, and value() below relies
        // on the claim having gone ahead.
        const auto takeEvent = [&] {
            clearPendingRewardsFromFutureEvent(tier, level);
            return true;
        };
        // The claim names the tier "mileStoneIndex", while the event keeps it under tierKey.
        const ClaimDetails::OfBox box{{"mileStoneIndex", std::to_string(tier)}, {levelKey, std::to_string(level)}};
        return GenericPrizeClaimHelper::claimOnce(takeEvent, event->rewards,
                                                  ECurrencySource::BATTLE_PASS_MILESTONE_REWARD, {.ofBox = box})
            .value();
    }
    return {};
}

void BattlePassDataManager::clearPendingRewardsFromFutureEvent(int tier, int level) {
    if (!isEnabled())
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // Both keys have to match, so rewards of other levels in the same tier stay pending.
    events.clearFutureEventByFilter(FutureEventTypes::battlePassReward, {{tierKey, tier}, {levelKey, level}}, {});
    events.saveToFile();
}

void BattlePassDataManager::clearAllPendingRewardsFromFutureEvent() {
    if (isEnabled())
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::battlePassReward);
}

// Buying levels

void BattlePassDataManager::onPurchase(const std::string& itemId) {
    const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(itemId);
    if (!item || item->getProductId() != itemId)
        return;
    // An item without a level gives -1. The mark only rises: buying level 1 after level 2 leaves
    // it at 2.
    const int64_t level = item->getIntegerFromMap(levelKey, -1);
    if (level > BattlePassProgress::boughtLevel.get())
        BattlePassProgress::boughtLevel.set(level);
    // The purchase is recorded first and granted afterwards. If it can't be granted now,
    // boughtLevel stays above grantedLevel, and a later call to grantBoughtLevels() can make up
    // for it.
    GameUserPreferences::OneWrite::whenWritten([this] {
        grantBoughtLevels();
        // If boughtLevel is still ahead after the attempt and the season is over, the level is
        // waiting for the next season.
        if (sanityCheck() && GameClock::isOver(season->seasonEndTime) &&
            BattlePassProgress::boughtLevel.get() > BattlePassProgress::grantedLevel.get())
            BaseSceneManager::notify("Your Golden Pass begins with the next season.");
    });
}

void BattlePassDataManager::grantBoughtLevels() {
    const auto oldLevel = static_cast<int>(BattlePassProgress::grantedLevel.get());
    const auto newLevel = static_cast<int>(BattlePassProgress::boughtLevel.get());
    // If the season has ended, wait for the next one. Otherwise the change of seasons would remove the level.
    if (newLevel <= oldLevel || !isSeasonOn() || GameClock::isOver(season->seasonEndTime) ||
        BattlePassProgress::levelReset.get() != 0)
        return;
    engine::log("old battle pass level: = %d", oldLevel);

    // If the app was killed during the following steps in an earlier run, the player has the level already.
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    // Only the highest new level gets its collectable, even if the purchase skips levels. The
    // prizes of the skipped ones are still paid below.
    const int32_t id = CollectableIDHelper::getInstance().getBattlePassCollectableID(newLevel);
    const auto owned = collectables.getUserCollectableById(UserDetailManager::localUserId(), id);
    if (!owned || owned->count < 1)
        collectables.addMyUserCollectable(id, true, false);
    // Comes before grantedLevel is raised, so that a run cut short here is repeated, with events
    // still pending skipped.
    checkAndMakeRewardsClaimableOnBattlePassLevelChange(oldLevel, newLevel);
    {
        // Groups the mark and the prizes into one write. Stored separately, an interruption
        // between them could pay the prizes twice or not at all.
        const GameUserPreferences::OneWrite together;
        BattlePassProgress::grantedLevel.set(newLevel);
        claimBattlePassLevelUpReward(oldLevel, newLevel);
    }
    engine::log("new battle pass level: = %d", newLevel);
    // Sent after the block above has closed, so listeners find the new level and its prizes in
    // place.
    SignalManager::onBattlePassLevelChange(oldLevel, newLevel);
}

// Doesn't check whether a level was paid before, so the caller has to raise grantedLevel along
// with it. From level 0 to 2 it pays levels 1 and 2. A level missing from the configuration is
// skipped without stopping the rest.
void BattlePassDataManager::claimBattlePassLevelUpReward(int oldLevel, int newLevel) {
    if (!sanityCheck())
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (int i = oldLevel + 1; i <= newLevel; ++i) {
        const auto level = season->getBattlePassLevel(i);
        if (!level)
            continue;
        GenericPrizeClaimHelper::claimPrizeMultiple(level->getBattlePassLevelReward(),
                                                    ECurrencySource::BATTLE_PASS_LEVEL_UP_REWARD);
        // The store may deliver the pass days later, so the lobby tells the player, unless the open panel does.
        const auto notice = events.createFutureEvent(FutureEventTypes::battlePassLevelPaid);
        // Repeats the prizes for display only. As the notice has its own event type,
        // getPendingEvents() doesn't return it, and it can't be collected as a tier's reward.
        notice->addRewards(level->getBattlePassLevelReward());
        events.addFutureEvent(notice);
    }
    events.saveToFile();
}

// Expects a level of 0 or more, because -1 would match an item that has no level at all. If
// several items have the level, the first one is returned.
InAppItemV2* BattlePassDataManager::getInAppItemForBattlePassLevelPurchase(int level) const {
    if (!isEnabled())
        return nullptr;
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::BATTLE_PASS);
    const auto found = std::ranges::find_if(
        items, [level](const auto* item) { return item->getIntegerFromMap(levelKey, -1) == level; });
    return found == items.end() ? nullptr : *found;
}
