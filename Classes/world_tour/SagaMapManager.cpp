#include "Classes/world_tour/SagaMapManager.h"

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"

using enum EventLocationNodeState;

namespace {

constexpr int64_t leastXP = 20;
constexpr const char* invitation = "Play different location on World Tour & win exciting Rewards";

UserSagaMapLocationManager& player() {
    return UserSagaMapLocationManager::getInstance();
}

bool hasSeenMap() {
    return GameUserPreferences::Inst().getNumberOfTimesSagamapPopupSeen() > 0;
}

// Returns the prizes that have to be credited. Pictures are credited only for events, since the album derives those of
// the path from the player's progress.
GenericPrize::Prizes duePrizes(const std::vector<GenericPrize>& prizes, bool isEvent) {
    GenericPrize::Prizes due;
    for (const GenericPrize& prize : prizes)
        if (prize.type == GenericPrize::EType::CURRENCY || (prize.type == GenericPrize::EType::COLLECTABLE && isEvent))
            due.push_back(std::make_shared<GenericPrize>(prize));
    return due;
}

// Returns whether the player can collect the reward for completing the location or, if `completed` is false, the one
// for taking part in an event.
bool isRewardDue(const SagaMapManager::LocationPtr& location, const UserSagaMapLocationManager::RecordPtr& record,
                 bool completed) {
    if (completed)
        return record->progressState == ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED;
    return record->progressState == ESagaMapUserLocationState::UNLOCKED &&
           SagaMapManager::getInstance().isElidigibleForParticipationReward(location, record);
}

bool hasEnoughXP() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) >= leastXP;
}

} // namespace

SagaMapManager& SagaMapManager::getInstance() {
    static auto& instance = *new SagaMapManager;
    return instance;
}

SagaMapManager::SagaMapManager() {
    init();
}

void SagaMapManager::init() {
    lastBasePackageCheckTime = 0;
    initSignalsAndCallbacks();
}

void SagaMapManager::initSignalsAndCallbacks() {
    GenericFeatureConfigManager::getInstance().registerFeatureConfigParserCallback(
        EAppFeature::SAGA_MAP,
        [](const rapidjson::Document& document) { return SagaMapConfig::createFromJsonObject(document); });
    configs = SignalManager::onGenericFeatureConfigFetch.connect([](int feature) {
        if (feature != static_cast<int>(EAppFeature::SAGA_MAP))
            return;
        player().refreshUserSagaMapLocationsFromServerIfNeeded();
        player().checkAndUpdateAllUserLocationStates();
    });
    downloads = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
        [this](int result, int type, const std::string& zipURL, int64_t, const std::string&) {
            onDownloadEnd(result, type, zipURL);
        });
    purchases = SignalManager::onSagamapTimeExtensionPackSuccess.connect([] { player().addPaidExtension(); });
    registrations = SignalManager::onUserCreateOnServer.connect([](int64_t sentId, int64_t userId, bool) {
        if (sentId != -1 && sentId != userId)
            player().forgetPlayer();
        player().refreshUserSagaMapLocationsFromServerIfNeeded();
    });
}

// Configuration

std::shared_ptr<SagaMapConfig> SagaMapManager::getConfig() const {
    return std::dynamic_pointer_cast<SagaMapConfig>(
        GenericFeatureConfigManager::getInstance().getFeatureConfig(EAppFeature::SAGA_MAP));
}

bool SagaMapManager::sanityCheck() const {
    constexpr int32_t editions[] = {Editions::poker, Editions::poker2, Editions::teenPatti};
    const auto config = getConfig();
    return config && GameClock::isServerTimeKnown() && config->allConditionsSatisfied() &&
           std::ranges::find(editions, AppConfig::Ins().app_id) != std::end(editions);
}

SagaMapManager::LocationPtr SagaMapManager::getLocation(int64_t locationId) const {
    return sanityCheck() ? getConfig()->getLocationInfoForID(locationId) : nullptr;
}

int64_t SagaMapManager::getPreviousLocation(int64_t locationId) const {
    return sanityCheck() ? getConfig()->getPreviousLocation(locationId) : -1;
}

int64_t SagaMapManager::getNextLocation(int64_t locationId) const {
    return sanityCheck() ? getConfig()->getNextLocation(locationId) : -1;
}

// Travel points

int64_t SagaMapManager::getPointsForPotWin(int64_t pot) const {
    return sanityCheck() ? getConfig()->getPointsForPotWin(pot) : 0;
}

void SagaMapManager::onPotWin(int64_t pot) {
    const int64_t id = currentLocationId;
    const auto location = id < 0 || pot < 1 ? nullptr : getLocation(id);
    const auto record = player().getUserSagaMapLocationInfo(id);
    if (!location || !record)
        return;
    // Don't add more points than the location still requires. That can be none, since the server may have lowered the
    // requirement.
    const int64_t before = record->pointsCollected;
    const int64_t missing = std::max<int64_t>(0, location->pointsRequiredToComplete - before);
    const int64_t points = std::min(getPointsForPotWin(pot), missing);
    addPointsOnPotWin(id, points);
    SignalManager::showTravelPointGainAnimSignal(pot, before, points, id);
}

void SagaMapManager::addPointsOnPotWin(int64_t locationId, int64_t points) {
    player().addPointsForLocation(locationId, points);
    player().checkAndUpdateAllUserLocationStates();
}

// Events

EventLocationNodeState SagaMapManager::getEventLocationState(const LocationPtr& location) const {
    using enum ESagaMapUserLocationState;
    const auto record = location ? player().getUserSagaMapLocationInfo(location->locationId) : nullptr;
    if (!record || !sanityCheck())
        return NOT_VIISBLE;
    const int64_t nowMs = GameClock::nowMs();
    const bool running = location->isStartEndTimeValid(nowMs);
    if (!running && !location->isGracePeriodRunning(nowMs))
        return NOT_VIISBLE;
    switch (record->progressState) {
    case COMPLETE_REWARD_NOT_COLLECTED:
        return COLLECT_COMPLETION_PRIZE;
    case COMPLETE_REWARD_COLLECTED:
        return PRIZE_COLLECTED;
    case ESagaMapUserLocationState::UNLOCKED:
        break;
    default:
        return running ? NOT_VIISBLE : EventLocationNodeState::LOCKED;
    }
    // After the end, players who haven't completed the event can extend it once, or collect a prize for their points so
    // far.
    const int64_t extended = record->packExtensionApplyTime;
    if (running || (extended > 0 && nowMs / 1000 < extended + location->getPackExtensionPeriod()))
        return EventLocationNodeState::UNLOCKED;
    if (extended <= 0 && location->extensionPackOfferDurationValid(nowMs))
        return ADD_TIME;
    return isElidigibleForParticipationReward(location, record) ? COLLECT_PARTICIPATION_PRIZE : NOT_VIISBLE;
}

bool SagaMapManager::isElidigibleForParticipationReward(const LocationPtr& location,
                                                        const std::shared_ptr<UserSagaMapLocationInfo>& record) const {
    return sanityCheck() && location && record &&
           record->pointsCollected >= location->pointsRequiredForParticipationReward;
}

int64_t SagaMapManager::getRemainingTimeToShow(const LocationPtr& location, int64_t serverMs) const {
    if (serverMs < 1 || !location || location->locationType != ESagaMapLocationType::EVENT)
        return 0;
    const auto record = player().getUserSagaMapLocationInfo(location->locationId);
    if (!record || location->isStartEndTimeValid(serverMs))
        return location->getRemainingTime();
    if (!location->isGracePeriodRunning(serverMs) || !location->hasExtensionPack() ||
        record->packExtensionApplyTime <= 0)
        return 0;
    // An extension ends with the grace period at the latest.
    const int64_t end = std::min(record->packExtensionApplyTime + location->getPackExtensionPeriod(),
                                 location->endTime + location->gracePeriodAfterEventEnd);
    return std::max<int64_t>(0, end - serverMs / 1000);
}

// Rewards

void SagaMapManager::claimRewards(int64_t locationId, bool completed) {
    const auto location = getLocation(locationId);
    const auto record = player().getUserSagaMapLocationInfo(locationId);
    // If the location or the player's record isn't known yet, the reward stays pending.
    if (!location || !record)
        return;
    // Pay the reward, mark it as collected and open the next location atomically.
    const GameUserPreferences::OneWrite together;
    const bool isEvent = location->locationType == ESagaMapLocationType::EVENT;
    GenericPrizeClaimHelper::claimOnce(
        [&] {
            // If the popup was open overnight, the reward may have been paid, and the event may have begun again.
            if (!isRewardDue(location, record, completed))
                return false;
            player().onUserRewardCollection(locationId);
            return true;
        },
        duePrizes(completed ? location->completionRewards : location->participationPrizes, isEvent),
        ECurrencySource::SAGAMAP_LOCATION_REWARD);
    player().checkAndUpdateAllUserLocationStates();
}

GenericPrize::Prizes
SagaMapManager::getUncollectedRewards(const LocationPtr& event,
                                      const std::shared_ptr<UserSagaMapLocationInfo>& record) const {
    if (isRewardDue(event, record, true))
        return duePrizes(event->completionRewards, true);
    return isRewardDue(event, record, false) ? duePrizes(event->participationPrizes, true) : GenericPrize::Prizes{};
}

bool SagaMapManager::collectUserRewardsForLocation(int64_t locationId) {
    const auto location = getLocation(locationId);
    if (location)
        doCollectPrizes(location->completionRewards, location);
    return location != nullptr;
}

bool SagaMapManager::collectParticipationRewardsForLocation(int64_t locationId) {
    const auto location = getLocation(locationId);
    if (location)
        doCollectPrizes(location->participationPrizes, location);
    return location != nullptr;
}

void SagaMapManager::doCollectPrizes(const std::vector<GenericPrize>& prizes, const LocationPtr& location) {
    GenericPrizeClaimHelper::claimPrizeMultiple(
        duePrizes(prizes, location->locationType == ESagaMapLocationType::EVENT),
        ECurrencySource::SAGAMAP_LOCATION_REWARD);
}

// Texts

std::string SagaMapManager::getProgressText(int64_t points, int64_t required) const {
    return Utils::int64ToString(points) + "/" + Utils::int64ToString(required);
}

std::string SagaMapManager::getProgressTextForLocation(int64_t locationId) const {
    const auto location = getLocation(locationId);
    const auto record = player().getUserSagaMapLocationInfo(locationId);
    return location && record ? getProgressText(record->pointsCollected, location->pointsRequiredToComplete) : "";
}

std::string SagaMapManager::getLocalNotificationString() const {
    return shouldShowTileOnDashboard() ? invitation : "";
}

// Functions for the loading screen and the lobby

bool SagaMapManager::loadingScreenCanProceed() const {
    return !player().isUserDataFetching();
}

void SagaMapManager::checkAndGetUserDataFromServer() {
    player().refreshUserSagaMapLocationsFromServerIfNeeded();
}

bool SagaMapManager::qualifiesForMainMenuTileShow() const {
    return hasEnoughXP() && (hasSeenMap() || sanityCheck());
}

bool SagaMapManager::shouldShowTileOnDashboard() const {
    return hasEnoughXP() && (hasSeenMap() || isBasePackageAssetDownloaded(false));
}

bool SagaMapManager::shouldShowEventTileOnDashboard() const {
    const auto record = player().getCurrentEventLocation();
    const auto location = record ? getLocation(record->locationId) : nullptr;
    if (!location || !getConfig()->showDashboardTileForEventLocation)
        return false;
    const int64_t nowMs = GameClock::nowMs();
    return location->isActiveWRTTime(nowMs) && !location->isGracePeriodRunning(nowMs) &&
           isLocationDashboardTileDownloaded(location->locationId) && isLocationAssetDownloaded(location->locationId);
}

bool SagaMapManager::shouldShowEventRelatedInboxTile() const {
    const auto event = player().getCurrentEventLocation();
    const auto state = event ? getEventLocationState(getLocation(event->locationId)) : NOT_VIISBLE;
    return state >= UNLOCKED && state <= COLLECT_COMPLETION_PRIZE && isLocationAssetDownloaded(event->locationId);
}

bool SagaMapManager::isDashboardTileNotifVisible() const {
    const auto path = player().getCurrentPathLocation();
    if (path && path->progressState == ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED)
        return true;
    const auto event = player().getCurrentEventLocation();
    const auto state = event ? getEventLocationState(getLocation(event->locationId)) : NOT_VIISBLE;
    return state == COLLECT_PARTICIPATION_PRIZE || state == COLLECT_COMPLETION_PRIZE;
}

bool SagaMapManager::canShowWorldTourPopup() const {
    return sanityCheck() && player().isUserDataReady() && isBasePackageAssetDownloaded(false);
}
