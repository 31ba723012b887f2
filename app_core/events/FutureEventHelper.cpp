#include "app_core/events/FutureEventHelper.h"

#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/ECurrencySource.h"

namespace {

constexpr const char* keyCollectable = "collectableID";
constexpr const char* keyCollectableType = "collectableType";

constexpr ECollectableTypeV2 badgedCollectableTypes[] = {
    ECollectableTypeV2::PROFILE_TAG,
    ECollectableTypeV2::PROFILE_BANNER,
    ECollectableTypeV2::PROFILE_CHARACTER,
};

int countNewCollectables(const char* key, int value) {
    const auto events = FutureEventsManager::getInstance().getFutureEventsByFilter(FutureEventTypes::newCollectable,
                                                                                   {{key, value}}, {});
    return static_cast<int>(events.size());
}

} // namespace

FutureEventHelper::FutureEventHelper() {
    initializeSignals();
}

FutureEventHelper& FutureEventHelper::getInstance() {
    static FutureEventHelper instance;
    return instance;
}

void FutureEventHelper::initializeSignals() {
    balanceConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t oldBalance, int64_t newBalance, int oldLevel, int newLevel,
               ECurrencySource source, int64_t) {
            // It isn't a level-up if the balance was only loaded: from the server, from an earlier account, or as a new
            // player's first balance.
            const bool isLoaded = source == ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE ||
                                  source == ECurrencySource::INIT_USER_BALANCE ||
                                  source == ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE;
            if (newBalance > oldBalance && oldLevel >= 1 && newLevel > oldLevel && !isLoaded)
                createRewardForCurrencyLevelUp(currency, oldLevel, newLevel);
        });
    collectableConnection =
        SignalManager::onUserCollectableAddedV2.connect([this](int64_t, int64_t, int collectableId, int64_t) {
            const ECollectableTypeV2 type = CollectableIDHelper::getInstance().getCollectableType(collectableId);
            if (std::ranges::find(badgedCollectableTypes, type) != std::end(badgedCollectableTypes))
                clearForNewCollectableNotifs(collectableId, static_cast<int>(type));
        });
}

void FutureEventHelper::createRewardForCurrencyLevelUp(ECurrency currency, int fromLevel, int toLevel) {
    if (currency != ECurrency::XP && currency != ECurrency::FAMEPOINTS)
        return;
    int64_t sum = 0;
    for (int levelId = fromLevel + 1; levelId <= toLevel; ++levelId) {
        const auto level = DbCurrencyLevel::getLevelByLevelId(currency, levelId);
        if (!level)
            break;
        sum += level->rewardAmount1;
    }
    if (sum < 1)
        return;

    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto event = events.createFutureEvent(currency == ECurrency::XP ? FutureEventTypes::xpLevelUp
                                                                          : FutureEventTypes::fameLevelUp);
    event->addReward(GenericPrize::of(ECurrency::COIN, sum));
    // Add the chips to the event that the player hasn't seen yet, if there is one.
    events.addFutureEvent(event, true, {}, {});
    events.saveToFile();
}

void FutureEventHelper::createForPiggyFillAnimation(int64_t) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    events.addFutureEvent(events.createFutureEvent(FutureEventTypes::piggyFillAnimation), true, {}, {});
    events.saveToFile();
}

void FutureEventHelper::clearForNewCollectableNotifs(int collectableId, int collectableType) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto event = events.createFutureEvent(FutureEventTypes::newCollectable);
    event->integerMap = {{keyCollectable, collectableId}, {keyCollectableType, collectableType}};
    events.addFutureEvent(event, true, event->integerMap, {});
    events.saveToFile();
}

void FutureEventHelper::clearForNewCollectableNotifs(int collectableType) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    events.clearFutureEventByFilter(FutureEventTypes::newCollectable, {{keyCollectableType, collectableType}}, {});
    events.saveToFile();
}

int FutureEventHelper::getNotifCountForNewCollectables(int collectableType) const {
    return countNewCollectables(keyCollectableType, collectableType);
}

int FutureEventHelper::getNotifCountForNewCollectable(int collectableId) const {
    return countNewCollectables(keyCollectable, collectableId);
}

int FutureEventHelper::getNotifCountOnDashboardProfile() const {
    int count = 0;
    for (const ECollectableTypeV2 type : badgedCollectableTypes)
        count += getNotifCountForNewCollectables(static_cast<int>(type));
    return count;
}
