#include "Classes/quests/BattlePassDataManager.h"

#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "Classes/quests/BattlePassProgress.h"
#include "Classes/store/InAppItemV2.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/http/BundleDownload.h"

// The season: reading its configuration, changing to a new one, and the player's progress.

using ECurrency::BATTLE_PASS_POINTS;
using GameUserPreferencesKeys::BATTLE_PASS_LAST_SEASON_START_TIME;
using GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB;

namespace {

constexpr int configType = static_cast<int>(ECDNConfigType::BATTLE_PASS_CONFIG);

bool isEnabled() {
    return AppConfig::Ins().battlepass_feature_enabled;
}

int64_t balance() {
    return UserCurrencyManager::getInstance().getUserBalance(BATTLE_PASS_POINTS);
}

int64_t lastSeasonStart() {
    return GameUserPreferences::Inst().getInt64ForKey(BATTLE_PASS_LAST_SEASON_START_TIME, -1);
}

int64_t valueOr0(const std::map<std::string, int64_t>& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? 0 : found->second;
}

} // namespace

BattlePassDataManager& BattlePassDataManager::getInstance() {
    static BattlePassDataManager instance;
    return instance;
}

BattlePassDataManager::BattlePassDataManager() {
    init();
}

void BattlePassDataManager::init() {
    isCorrectAssetAvailable = false;
    initSignalsAndCallbacks();
}

void BattlePassDataManager::initSignalsAndCallbacks() {
    if (!isEnabled())
        return;
    restData =
        SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) { onRestData(state); });
    purchases = SignalManager::onPurchaseSuccess.connect([this](const std::string& itemId) { onPurchase(itemId); });
    balances = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
            // The signal is also emitted if a restored account has fewer points than the player. Nothing changes then,
            // since the player keeps theirs.
            if (currency == BATTLE_PASS_POINTS && now != before)
                onPointsChange(now, source);
        });
    downloads = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
        [this](int result, int type, const std::string&, int64_t, const std::string&) {
            if (type == static_cast<int>(EAssetDownloadType::FEATURE_BASE_PACKAGE) &&
                (result < 0 || result == engine::BundleDownload::sameVersion))
                refreshAssets();
        });
    ownedCollectables = SignalManager::onUserCollectablesFromServerV2.connect([this](int64_t userId) {
        if (userId == UserDetailManager::localUserId())
            resetUserBattlePassLevel();
    });
}

void BattlePassDataManager::onRestData(const RestAPIDataState& state) {
    if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == configType)
        parseCDNConfigJsonFile();
    else if (state.dataType == RestAPIDataState::COLLECTABLES)
        resetUserBattlePassLevel();
}

std::shared_ptr<BattlePassConfig> BattlePassDataManager::getConfig() const {
    return isEnabled() ? season : nullptr;
}

bool BattlePassDataManager::sanityCheck() const {
    return isEnabled() && season && GameClock::isServerTimeKnown();
}

bool BattlePassDataManager::isSeasonOn() const {
    return sanityCheck() && season->getIsActive();
}

void BattlePassDataManager::parseCDNConfigJsonFile() {
    if (!isEnabled() || !rewardValidator)
        return;
    try {
        const std::string text = readCDNConfigText(ECDNConfigType::BATTLE_PASS_CONFIG);
        if (!text.empty()) {
            rapidjson::Document document;
            document.Parse(text);
            season = BattlePassConfig::createFromJsonObject(document, rewardValidator);
        }
        if (season)
            engine::onMainThread([this] { onSeasonRead(); });
    } catch (const std::exception&) {
        engine::onMainThread([] { SignalManager::onParsingCDNConfigJsonFile(configType, false, nullptr); });
    }
}

void BattlePassDataManager::onSeasonRead() {
    refreshAssets();
    resetUserBattlePassLevel();
    FutureEventsManager::getInstance().followEnd(FutureEventTypes::battlePassReward, {}, season->seasonStartTime,
                                                 season->seasonEndTime);
    returnToSeasonLeft();
    checkAndInitializeLastSeasonStartTime();
    checkAndResetNewSeasonNotifOnBattlePassTab();
    checkAndResetProgressOnBeginingOfNewSession();
    initializeFreeBattlePassPoints();
    unlockReachedTiers();
    grantBoughtLevels();
    SignalManager::onParsingCDNConfigJsonFile(configType, true, season);
}

int64_t BattlePassDataManager::getSeasonStartTime() const {
    return sanityCheck() ? season->seasonStartTime : -1;
}

int64_t BattlePassDataManager::getSeasonEndTime() const {
    return sanityCheck() ? season->seasonEndTime : -1;
}

int64_t BattlePassDataManager::getSeasonRemainingSeconds() const {
    if (getSeasonStartTime() == -1 || getSeasonEndTime() == -1)
        return -1;
    return GameClock::secondsUntil(getSeasonEndTime());
}

std::string BattlePassDataManager::getCurrentSeasonName() const {
    return sanityCheck() ? season->currentSeasonName : "";
}

std::string BattlePassDataManager::getPreviousSeasonName() const {
    return sanityCheck() ? season->previousSeasonName : "";
}

// A new season

bool BattlePassDataManager::checkAndInitializeLastSeasonStartTime() {
    const int64_t length = getSeasonEndTime() - getSeasonStartTime();
    if (getSeasonStartTime() == -1 ||
        GameClock::getLastPeriod(BATTLE_PASS_LAST_SEASON_START_TIME, getSeasonStartTime(), length) != -1)
        return false;
    GameUserPreferences::Inst().setInt64ForKey(BATTLE_PASS_LAST_SEASON_START_TIME, getSeasonStartTime());
    return true;
}

bool BattlePassDataManager::isStartingOfANewSession() const {
    return lastSeasonStart() != -1 && getSeasonStartTime() != -1 && lastSeasonStart() < getSeasonStartTime();
}

void BattlePassDataManager::checkAndResetNewSeasonNotifOnBattlePassTab() {
    if (isStartingOfANewSession())
        GameUserPreferences::Inst().setBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, true);
}

bool BattlePassDataManager::checkAndResetProgressOnBeginingOfNewSession() {
    if (!sanityCheck() || (!isStartingOfANewSession() && season->getIsActive()))
        return false;

    // If the player bought the pass of a future season while a clock was ahead, it begins now. That season may be years
    // away.
    const BattlePassProgress::SeasonLeft former = BattlePassProgress::getSeasonLeft();
    const bool hasPassAhead = former.level > 0 && former.start > GameClock::now();
    if (hasPassAhead && season->getIsActive()) {
        continueWith(former);
        return true;
    }

    const BattlePassProgress::SeasonLeft left = getPlaceInSeason();
    {
        const GameUserPreferences::OneWrite together;
        clearAllPendingRewardsFromFutureEvent();
        FutureEventsManager::getInstance().saveToFile();
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        wallet.clearPendingDeltaCurrencyToAnimate(BATTLE_PASS_POINTS);
        // Store the player's progress in the old season, but only once, although this function runs whenever the
        // configuration of an ended season is read. Keep the stored progress if it has the pass of a future season.
        if (former.start != left.start && !hasPassAhead)
            BattlePassProgress::setSeasonLeft(left);
        wallet.setUserBalance(BATTLE_PASS_POINTS, 0, ECurrencySource::UNKOWN);
        BattlePassProgress::unlockedPoints.set(0);

        // Keep a level that was bought but not granted yet, since it belongs to the new season.
        if (BattlePassProgress::boughtLevel.get() <= BattlePassProgress::grantedLevel.get())
            BattlePassProgress::boughtLevel.set(0);
        BattlePassProgress::grantedLevel.set(0);
        BattlePassProgress::levelReset.set(1);
        GameUserPreferences::Inst().setInt64ForKey(BATTLE_PASS_LAST_SEASON_START_TIME, getSeasonStartTime());
    }
    resetUserBattlePassLevel();
    return true;
}

bool BattlePassDataManager::returnToSeasonLeft() {
    const BattlePassProgress::SeasonLeft former = BattlePassProgress::getSeasonLeft();
    if (!isSeasonOn() || former.start != season->seasonStartTime)
        return false;
    continueWith(former);
    return true;
}

void BattlePassDataManager::continueWith(const BattlePassProgress::SeasonLeft& former) {
    const BattlePassProgress::SeasonLeft left = getPlaceInSeason();
    const GameUserPreferences::OneWrite together;
    BattlePassProgress::setSeasonLeft(left.start == former.start ? BattlePassProgress::SeasonLeft{} : left);
    if (left.level > 0 && left.start > GameClock::now())
        BaseSceneManager::notify("Your Golden Pass begins with the next season.");
    GameUserPreferences::Inst().setInt64ForKey(BATTLE_PASS_LAST_SEASON_START_TIME, season->seasonStartTime);

    // Keep a level that was bought but not granted yet, since it belongs to the current season.
    if (BattlePassProgress::boughtLevel.get() <= BattlePassProgress::grantedLevel.get())
        BattlePassProgress::boughtLevel.set(former.level);
    BattlePassProgress::grantedLevel.set(former.level);
    BattlePassProgress::levelReset.set(former.level < left.level ? 1 : 0);
    if (former.level > 0)
        UserCollectableManagerV2::getInstance().addMyUserCollectable(
            CollectableIDHelper::getInstance().getBattlePassCollectableID(static_cast<int>(former.level)), true, false);

    BattlePassProgress::unlockedPoints.set(former.unlockedPoints);
    UserCurrencyManager::getInstance().setUserBalance(BATTLE_PASS_POINTS, former.points, ECurrencySource::UNKOWN);
    clearAllPendingRewardsFromFutureEvent();
    for (const auto& [tier, level] : former.rewards)
        addPendingEvent(getMileStoneRewards(tier, level), tier, level);
    FutureEventsManager::getInstance().saveToFile();
}

void BattlePassDataManager::resetUserBattlePassLevel() {
    if (!isEnabled() || BattlePassProgress::levelReset.get() == 0)
        return;
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    const int64_t userId = UserDetailManager::localUserId();
    if (!collectables.getDSForUserCollectables(userId).hasCome() || !collectables.getCollectableDataState().hasCome())
        return;
    for (const auto& owned : collectables.getUserCollectablesOfType(userId, ECollectableTypeV2::BATTLE_PASS))
        collectables.addMyUserCollectable(owned->collectableId, int64_t{0}, false);
    BattlePassProgress::levelReset.set(0);
    grantBoughtLevels();
}

void BattlePassDataManager::initializeFreeBattlePassPoints() {
    if (!sanityCheck())
        return;
    // Don't grant the season's free points again after the player has reinstalled the app or cleared its data.
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (preferences.didClearData() && season->seasonStartTime < preferences.getFirstLaunchServerTimeStamp())
        return;
    if (balance() < season->initialFreeBPPs)
        UserCurrencyManager::getInstance().setUserBalance(BATTLE_PASS_POINTS, season->initialFreeBPPs,
                                                          ECurrencySource::BATTLE_PASS_FREE_BPPS);
}

// The player's progress

int BattlePassDataManager::getUserBattlePassLevel() const {
    if (!isEnabled() || BattlePassProgress::levelReset.get() != 0)
        return 0;
    // A level that was bought on this device counts even before the server has sent the player's collectables.
    int level = static_cast<int>(BattlePassProgress::grantedLevel.get());
    const auto* range = CollectableIDHelper::getInstance().getRange(ECollectableTypeV2::BATTLE_PASS);
    if (!range)
        return level;
    for (const auto& owned : UserCollectableManagerV2::getInstance().getUserCollectablesOfType(
             UserDetailManager::localUserId(), ECollectableTypeV2::BATTLE_PASS))
        if (owned->count > 0)
            level = std::max(level, owned->collectableId - range->firstId + 1);
    return level;
}

int BattlePassDataManager::getMileStoneIndex(int64_t points) const {
    if (!sanityCheck())
        return 0;
    const auto reached = std::ranges::count_if(season->battlePassMileStones, [points](const auto& mileStone) {
        return mileStone && mileStone->numOfBPPointsRequired <= points;
    });
    return static_cast<int>(reached) - 1;
}

int BattlePassDataManager::getUserCurrentMileStoneIndex() const {
    return getMileStoneIndex(balance());
}

BattlePassDataManager::MileStones BattlePassDataManager::getBattlePassMileStones() const {
    return sanityCheck() ? season->battlePassMileStones : MileStones{};
}

BattlePassDataManager::Levels BattlePassDataManager::getBattlePassLevels() const {
    return sanityCheck() ? season->battlePassLevels : Levels{};
}

int64_t BattlePassDataManager::getRequiredBattlePassPointsForTier(int tier) const {
    const auto mileStone = sanityCheck() ? season->getBattlePassMileStone(tier) : nullptr;
    return mileStone ? mileStone->numOfBPPointsRequired : -1;
}

// Benefits for other features

int64_t BattlePassDataManager::getBattlePassExtraPercenet(EBattlePassLevelBenefits benefit, int level,
                                                          int64_t fallback) const {
    const auto record = sanityCheck() ? season->getBattlePassLevel(level) : nullptr;
    return record ? record->getIntegerFromMap(benefit, fallback) : fallback;
}

int64_t BattlePassDataManager::getBattlePassExtraPercenetForUser(EBattlePassLevelBenefits benefit,
                                                                 int64_t fallback) const {
    return sanityCheck() ? getBattlePassExtraPercenet(benefit, getUserBattlePassLevel(), fallback) : fallback;
}

int64_t BattlePassDataManager::getBppRewardForInAppItem(const InAppItemV2* item) const {
    return item && isSeasonOn() ? valueOr0(season->inAppProductIDBppRewardMap, item->getProductId()) : 0;
}

int64_t BattlePassDataManager::getBppRewardForSitngoBuyIn(int64_t buyIn) const {
    if (!isSeasonOn() || GameClock::secondsUntil(season->seasonEndTime) < 0)
        return 0;
    return valueOr0(season->sitngoBuyInBppRewardMap, Utils::int64ToString(buyIn));
}

GenericPrize::Prizes
BattlePassDataManager::getFilteredRewardInCaseOfBattlePassSeasonOver(const GenericPrize::Prizes& prizes,
                                                                     int64_t deadline) const {
    if (!getConfig() ||
        (season->getIsActive() && GameClock::secondsUntil(getSeasonEndTime()) >= 0 && deadline > getSeasonStartTime()))
        return prizes;
    GenericPrize::Prizes others;
    std::ranges::copy_if(prizes, std::back_inserter(others), [](const auto& prize) {
        return prize->type != GenericPrize::EType::CURRENCY || ECurrency{prize->prizeID} != BATTLE_PASS_POINTS;
    });
    return others;
}
