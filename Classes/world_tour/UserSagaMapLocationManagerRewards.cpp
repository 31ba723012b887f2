#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"

// Rewards of events that the player hasn't collected. They are paid when the grace period is over. The configuration
// may no longer contain the event then, so they are stored before.

using FutureEventTypes::worldTourReward;

namespace {

// When the event's grace period ends, in seconds since 1970.
constexpr const char* graceEndKey = "gracePeriodEnd";

FutureEventsManager& events() {
    return FutureEventsManager::getInstance();
}

// Identifies a run of an event among the stored rewards.
FutureEvent::IntegerMap runOf(const UserSagaMapLocationInfo& record) {
    return {{"locationId", record.locationId}, {"endTime", record.endTime}};
}

} // namespace

void UserSagaMapLocationManager::storeEventRewards() const {
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const RecordPtr record = currentEventLocation;
    const auto event = record ? tour.getLocation(record->locationId) : nullptr;
    if (!event)
        return;
    // Store nothing if the record doesn't belong to the configured run of the event. The configuration may already
    // contain the next run, or the record was created while the clock was wrong.
    const int64_t length = event->endTime - event->startTime;
    if (record->endTime <= event->startTime || record->endTime > event->endTime + length)
        return;
    const auto rewards = GenericPrize::mergeGenericPrizes(tour.getUncollectedRewards(event, record));
    const int64_t graceEnd = event->endTime + event->gracePeriodAfterEventEnd;
    const auto stored = events().getFutureEventsByFilter(worldTourReward, runOf(*record), {});
    const bool isUpToDate = stored.empty() ? rewards.empty()
                                           : stored.front()->getIntegerFromMap(graceEndKey, 0) == graceEnd &&
                                                 GenericPrize::getDisplayStringFromVector(stored.front()->rewards) ==
                                                     GenericPrize::getDisplayStringFromVector(rewards);
    if (isUpToDate)
        return;
    events().clearFutureEventByFilter(worldTourReward, runOf(*record), {});
    if (!rewards.empty()) {
        const auto reward = events().createFutureEvent(worldTourReward);
        reward->integerMap = runOf(*record);
        reward->addIntegerToMap(graceEndKey, graceEnd);
        reward->addRewards(rewards);
        events().addFutureEvent(reward);
    }
    events().saveToFile();
}

void UserSagaMapLocationManager::payEventRewards() {
    for (const auto& stored : events().getFutureEventsByType(worldTourReward)) {
        if (!GameClock::isSurelyOver(stored->getIntegerFromMap(graceEndKey, 0)))
            continue;
        const auto take = [&] {
            events().clearFutureEventByID(stored->futureEventID);
            const auto notice = events().createFutureEvent(FutureEventTypes::worldTourRewardPaid);
            notice->addRewards(stored->rewards);
            events().addFutureEvent(notice);
            events().saveToFile();
            // Set the player's record to collected, since an open popup may still offer the reward.
            if (const RecordPtr record = currentEventLocation;
                record && stored->doAllConditionsMatch(worldTourReward, runOf(*record), {}))
                updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, record->locationId,
                                              ESagaMapLocationType::EVENT, record->pointsCollected,
                                              ESagaMapUserLocationState::COMPLETE_REWARD_COLLECTED,
                                              record->packExtensionApplyTime, record->endTime);
            return true;
        };
        GenericPrizeClaimHelper::claimOnce(take, stored->rewards, ECurrencySource::SAGAMAP_LOCATION_REWARD);
    }
}

void UserSagaMapLocationManager::dropEventRewards(const UserSagaMapLocationInfo& record) const {
    if (events().getFutureEventsByFilter(worldTourReward, runOf(record), {}).empty())
        return;
    events().clearFutureEventByFilter(worldTourReward, runOf(record), {});
    events().saveToFile();
}
