#include "Classes/world_tour/UserSagaMapLocationManager.h"

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"

#include <fmt/format.h>

using enum ESagaMapLocationType;
using enum ESagaMapUserLocationState;

namespace {

constexpr int64_t refreshIntervalMs = 43'200'000;

// Stores how many extensions of events the player has paid for but not used yet.
constexpr const char* paidExtensions = "SAGAMAP_PAID_TIME_EXTENSIONS";
// Stores whether the player has just paid for an extension. If no event can use it yet, they are told once that it's
// kept for a later one.
constexpr const char* isExtensionNew = "SAGAMAP_PAID_TIME_EXTENSION_IS_NEW";

// An earlier version stored here the last location whose reward was collected, in case the server hadn't been notified
// of it.
constexpr std::pair<ESagaMapLocationType, const char*> oldCollectedKeys[] = {
    {PATH, GameUserPreferencesKeys::SAGAMAP_REWARD_COLLECTED_FOR_LOC_ID},
    {EVENT, GameUserPreferencesKeys::SAGAMAP_REWARD_COLLECTED_FOR_EVENT_LOC_ID},
};

SagaMapManager& tour() {
    return SagaMapManager::getInstance();
}

std::string nameOf(ESagaMapLocationType type) {
    return std::to_string(static_cast<int>(type));
}

// Returns the record as a string. ServerReports stores it until the server has confirmed it.
std::string noteOf(const UserSagaMapLocationInfo& record) {
    return fmt::format("{},{},{},{},{}", record.locationId, record.endTime, record.pointsCollected,
                       static_cast<int64_t>(record.progressState), record.packExtensionApplyTime);
}

UserSagaMapLocationManager::RecordPtr fromNote(const std::string& note, ESagaMapLocationType type) {
    const std::vector<std::string> parts = Utils::split(note, ',');
    if (parts.size() != 5)
        return nullptr;
    const auto number = [&parts](size_t i) { return Utils::stringToInt64(parts[i]); };
    return std::make_shared<UserSagaMapLocationInfo>(-1, UserDetailManager::localUserId(), number(0), type, number(2),
                                                     number(1), static_cast<ESagaMapUserLocationState>(number(3)),
                                                     number(4));
}

void takeMarksOfOldVersions() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    for (const auto& [type, collectedKey] : oldCollectedKeys) {
        const int64_t collected = preferences.getInt64ForKey(collectedKey, -1);
        if (collected < 0)
            continue;
        ServerReports::getInstance().mark(ServerReports::tour, nameOf(type),
                                          noteOf({-1, -1, collected, type, 0, -1, COMPLETE_REWARD_COLLECTED, 0}));
        preferences.setInt64ForKey(collectedKey, -1);
    }
}

// Returns whether the first record is more advanced: on the path if its location comes later, for events if its run
// ends later.
bool isLater(const UserSagaMapLocationInfo& first, const UserSagaMapLocationInfo& second) {
    if (first.locationType == EVENT)
        return first.endTime > second.endTime;
    const auto& path = tour().getConfig()->mapPathLocationIDs;
    return std::ranges::find(path, first.locationId) > std::ranges::find(path, second.locationId);
}

// Returns the more advanced of two records, or the best of both if they are for the same location. `marked` was stored
// on the device because the server may not know it, and `told` came from the server.
UserSagaMapLocationManager::RecordPtr laterOf(const UserSagaMapLocationManager::RecordPtr& marked,
                                              const UserSagaMapLocationManager::RecordPtr& told) {
    if (!marked || !tour().getLocation(marked->locationId))
        return told;
    if (!told)
        return marked;
    if (marked->locationId != told->locationId || (marked->endTime != told->endTime && marked->endTime != -1))
        return isLater(*marked, *told) ? marked : told;
    auto merged = std::make_shared<UserSagaMapLocationInfo>(*told);
    merged->pointsCollected = std::max(marked->pointsCollected, told->pointsCollected);
    merged->progressState = std::max(marked->progressState, told->progressState);
    merged->packExtensionApplyTime = std::max(marked->packExtensionApplyTime, told->packExtensionApplyTime);
    return noteOf(*merged) == noteOf(*told) ? told : merged;
}

} // namespace

UserSagaMapLocationManager& UserSagaMapLocationManager::getInstance() {
    static auto& instance = *new UserSagaMapLocationManager;
    return instance;
}

UserSagaMapLocationManager::UserSagaMapLocationManager()
    : locationsDataState(RestAPIDataState::SAGA_MAP, refreshIntervalMs),
      restorations(SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
          if (state.dataType != RestAPIDataState::USER_RESTORE || !state.isDataReady())
              return;
          markPlaces();
          forgetPlayer();
          refreshUserSagaMapLocationsFromServerIfNeeded();
      })) {
    ServerReports::getInstance().setTell(
        ServerReports::tour,
        [this](const std::string& type, const std::string& note, const ServerReports::Answer& answer) {
            tell(static_cast<ESagaMapLocationType>(std::stoi(type)), note, answer);
        },
        &takeMarksOfOldVersions);
}

// Getters

UserSagaMapLocationManager::Records UserSagaMapLocationManager::getAllUserLocations() const {
    Records records;
    for (const RecordPtr& record : {currentPathLocation, currentEventLocation})
        if (record)
            records.push_back(record);
    return records;
}

UserSagaMapLocationManager::Records UserSagaMapLocationManager::getAllUnlockedLocations() const {
    Records records = getAllUserLocations();
    std::erase_if(records, [](const RecordPtr& record) { return record->progressState != UNLOCKED; });
    return records;
}

UserSagaMapLocationManager::Records UserSagaMapLocationManager::getAllActiveUserLocations() const {
    Records records = getAllUserLocations();
    std::erase_if(records, [](const RecordPtr& record) { return record->progressState == LOCKED; });
    return records;
}

UserSagaMapLocationManager::RecordPtr UserSagaMapLocationManager::getUserSagaMapLocationInfo(int64_t locationId) const {
    for (const RecordPtr& record : {currentPathLocation, currentEventLocation})
        if (record && record->locationId == locationId)
            return record;
    return nullptr;
}

UserSagaMapLocationManager::RecordPtr
UserSagaMapLocationManager::getUserSagaMapLocationInfoByUID(int64_t recordId) const {
    for (const RecordPtr& record : {currentPathLocation, currentEventLocation})
        if (record && record->userSagaMapLocationInfoId == recordId)
            return record;
    return nullptr;
}

int64_t UserSagaMapLocationManager::getPointsCollectedForLocation(int64_t locationId) const {
    const RecordPtr record = getUserSagaMapLocationInfo(locationId);
    return record ? record->pointsCollected : -1;
}

bool UserSagaMapLocationManager::isUserLocationComplete(int64_t locationId) const {
    if (const RecordPtr record = getUserSagaMapLocationInfo(locationId))
        return record->progressState == COMPLETE_REWARD_COLLECTED;
    const auto config = tour().getConfig();
    if (!config || !isUserDataReady())
        return false;
    // On the path, all locations before the player's current one are complete.
    bool passed = false;
    for (const int64_t id : config->mapPathLocationIDs) {
        if (getUserSagaMapLocationInfo(id))
            return passed;
        passed = passed || id == locationId;
    }
    return false;
}

// Communication with the server

bool UserSagaMapLocationManager::isUserDataAwaited() const {
    const bool isTourKnown =
        GameClock::isServerTimeKnown() && GenericFeatureConfigManager::getInstance().hasCome(EAppFeature::SAGA_MAP);
    return !isUserDataReady() && (!isTourKnown || tour().sanityCheck());
}

bool UserSagaMapLocationManager::isRefreshNeeded() const {
    return UserDetailManager::localUserId() > 0 && tour().sanityCheck() && locationsDataState.refreshNeeded();
}

void UserSagaMapLocationManager::refreshUserSagaMapLocationsFromServerIfNeeded() {
    if (!isRefreshNeeded())
        return;
    locationsDataState.onDataFetchStart();
    fetchUserSagaMapLocationInfos();
}

void UserSagaMapLocationManager::fetchUserSagaMapLocationInfos() {
    const int64_t player = UserDetailManager::localUserId();
    restGet("fetchUserSagaMapLocationInfos",
            Utils::string_format("/usersagamap/%ld/getAllUserSagmapLocationInfos", player), {},
            [this, player](const rapidjson::Document& document, bool success) {
                // If another player has signed in meanwhile, drop the response. Their own progress is fetched next.
                if (player == UserDetailManager::localUserId())
                    OnUserSagaMapLocationsFromServer(document, success);
                else
                    forgetAnswers();
            });
}

void UserSagaMapLocationManager::OnUserSagaMapLocationsFromServer(const rapidjson::Document& document, bool success) {
    if (!success) {
        locationsDataState.errorOccurred();
        return;
    }
    if (!tour().sanityCheck()) {
        forgetAnswers();
        return;
    }
    if (!document.IsArray()) {
        locationsDataState.errorOccurred();
        return;
    }
    std::map<ESagaMapLocationType, RecordPtr> told{{PATH, nullptr}, {EVENT, nullptr}};
    for (const rapidjson::Value& element : document.GetArray()) {
        const RecordPtr record = element.IsObject() ? UserSagaMapLocationInfo::createFromJsonObject(element) : nullptr;
        if (!record)
            continue;
        // The player may have collected the reward on another phone. The event may have been removed since.
        if (record->locationType == EVENT && record->progressState == COMPLETE_REWARD_COLLECTED)
            dropEventRewards(*record);
        // A place that was removed from the tour doesn't replace the current one.
        if (tour().getLocation(record->locationId))
            told[record->locationType] = record;
    }
    for (const auto& [type, record] : told)
        takeAnswer(record, type);
    locationsDataState.successFullyFetched();
    checkAndUpdateAllUserLocationStates();
    onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::send(const UserSagaMapLocationInfo& record, ESagaMapLocationType type) {
    ServerReports::getInstance().mark(ServerReports::tour, nameOf(type), noteOf(record));
    ServerReports::getInstance().tell(ServerReports::tour, nameOf(type));
}

void UserSagaMapLocationManager::tell(ESagaMapLocationType type, const std::string& note,
                                      const std::function<void(bool heard)>& answer) {
    const RecordPtr record = fromNote(note, type);
    const RecordPtr& current = type == EVENT ? currentEventLocation : currentPathLocation;
    // Report nothing until the server's records have been fetched, since they may be more advanced. If the player
    // restores another account, its records arrive only after the restoration.
    if (!record || !current || !ServerReports::getInstance().all(ServerReports::restoration).empty())
        return answer(false);
    const int64_t player = UserDetailManager::localUserId();
    URLParams params;
    params.addParam("userSagamapLocationId", Utils::int64ToString(current->userSagaMapLocationInfoId));
    params.addParam("locationId", Utils::int64ToString(record->locationId));
    params.addParam("locationType", nameOf(type));
    params.addParam("finalPoints", Utils::int64ToString(record->pointsCollected));
    params.addParam("endTime", Utils::int64ToString(record->endTime));
    params.addParam("finalState", Utils::intToString(static_cast<int32_t>(record->progressState)));
    params.addParam("packExtensionApplyTime", Utils::int64ToString(record->packExtensionApplyTime));
    restGet("updateUserSagaMapLocation",
            Utils::string_format("/usersagamap/%ld/updateUserSagmapLocationPoints", player), params,
            [this, player, answer](const rapidjson::Document& document, bool success) {
                answer(success);
                if (player == UserDetailManager::localUserId())
                    OnSingleUserSagaMapLocationFromServer(document, success);
            });
}

void UserSagaMapLocationManager::OnSingleUserSagaMapLocationFromServer(const rapidjson::Document& document,
                                                                       bool success) {
    if (!success)
        return;
    if (const RecordPtr record = UserSagaMapLocationInfo::createFromJsonObject(document))
        takeAnswer(record, record->locationType);
    onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::takeAnswer(const RecordPtr& record, ESagaMapLocationType type) {
    const auto mark = ServerReports::getInstance().find(ServerReports::tour, nameOf(type));
    if (!mark)
        return setUserLocation(record, true);
    // ServerReports still has an unconfirmed change, so the record has changed since the request, for example because
    // of another pot. Take only the id from the response.
    if (const RecordPtr& current = type == EVENT ? currentEventLocation : currentPathLocation) {
        if (record && current->locationId == record->locationId)
            current->userSagaMapLocationInfoId = record->userSagaMapLocationInfoId;
        return;
    }
    const RecordPtr later = laterOf(fromNote(*mark, type), record);
    setUserLocation(later, false);
    if (later && later != record)
        send(*later, type);
    else
        ServerReports::getInstance().drop(ServerReports::tour, nameOf(type));
}

void UserSagaMapLocationManager::setUserLocation(const RecordPtr& record, bool keepExistingPath) {
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (!location)
        return;
    if (location->locationType == EVENT)
        currentEventLocation = record;
    else if (!currentPathLocation || !keepExistingPath)
        currentPathLocation = record;
}

void UserSagaMapLocationManager::onUserSagaMapLocationInfoChanged() {
    tour().checkAndDownloadActiveLocationAssets();
    SignalManager::onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::forgetPlayer() {
    currentPathLocation = nullptr;
    currentEventLocation = nullptr;
    locationsDataState.lastFetchTimeMs = 0;
    forgetAnswers();
}

void UserSagaMapLocationManager::markPlaces() const {
    for (const RecordPtr& record : getAllUserLocations())
        ServerReports::getInstance().mark(ServerReports::tour, nameOf(record->locationType), noteOf(*record));
}

// Makes the next check fetch the records again, even if a fetch is still running.
void UserSagaMapLocationManager::forgetAnswers() {
    locationsDataState.isFetching = false;
    locationsDataState.markInvalid();
}

// Changes

void UserSagaMapLocationManager::updateUserSagaMapLocation(int64_t locationId, int64_t points,
                                                           ESagaMapUserLocationState state) {
    const RecordPtr record = getUserSagaMapLocationInfo(locationId);
    const auto location = tour().getLocation(locationId);
    if (!record || !location)
        return;
    const int64_t capped = std::min(points, location->pointsRequiredToComplete);
    if (record->pointsCollected == capped && record->progressState == state)
        return;
    record->pointsCollected = capped;
    record->progressState = state;
    send(*record, location->locationType);
    onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::addPointsForLocation(int64_t locationId, int64_t delta) {
    if (const RecordPtr record = getUserSagaMapLocationInfo(locationId); record && delta != 0)
        updateUserSagaMapLocation(locationId, record->pointsCollected + delta, record->progressState);
}

void UserSagaMapLocationManager::onUserRewardCollection(int64_t locationId) {
    const RecordPtr record = getUserSagaMapLocationInfo(locationId);
    if (!record)
        return;
    const GameUserPreferences::OneWrite together;
    updateUserSagaMapLocation(locationId, record->pointsCollected, COMPLETE_REWARD_COLLECTED);
    dropEventRewards(*record);
}

// Changes the player's record of this type. `recordId` isn't enough to find it, since both records have the id -1 until
// the server has stored them.
void UserSagaMapLocationManager::updateUserSagaMapLocationByID(int64_t recordId, int64_t locationId,
                                                               ESagaMapLocationType locationType, int64_t points,
                                                               ESagaMapUserLocationState state,
                                                               int64_t extensionApplyTime, int64_t endTime) {
    const RecordPtr record = locationType == EVENT ? currentEventLocation : currentPathLocation;
    if (!record || record->userSagaMapLocationInfoId != recordId)
        return;
    const bool changes = record->locationId != locationId || record->pointsCollected != points ||
                         record->progressState != state || record->packExtensionApplyTime != extensionApplyTime ||
                         record->endTime != endTime;
    record->locationId = locationId;
    record->pointsCollected = points;
    record->progressState = state;
    record->packExtensionApplyTime = extensionApplyTime;
    record->endTime = endTime;
    send(*record, locationType);
    if (changes)
        onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::addExtensionPack(int64_t locationId) {
    const RecordPtr record = getUserSagaMapLocationInfo(locationId);
    const auto location = tour().getLocation(locationId);
    if (!isUserDataReady() || !record || !location)
        return;
    updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, locationId, location->locationType,
                                  record->pointsCollected, record->progressState, GameClock::now(), record->endTime);
}

UserSagaMapLocationManager::RecordPtr UserSagaMapLocationManager::createUserSagaMapLocationInfo(int64_t locationId) {
    const auto location = tour().getLocation(locationId);
    if (!location)
        return nullptr;
    auto record = std::make_shared<UserSagaMapLocationInfo>(-1, UserDetailManager::localUserId(), locationId,
                                                            location->locationType, 0, location->endTime, UNLOCKED, 0);
    setUserLocation(record, false);
    send(*record, location->locationType);
    onUserSagaMapLocationInfoChanged();
    return record;
}

void UserSagaMapLocationManager::addPaidExtension() {
    {
        const GameUserPreferences::OneWrite together;
        GameUserPreferences::Inst().incrementIntegerForKey(paidExtensions, 0);
        GameUserPreferences::Inst().setBoolForKey(isExtensionNew, true);
    }
    // Wait until the purchase is saved on the device, since this call can send the extension to the server.
    GameUserPreferences::OneWrite::whenWritten([this] { checkAndUpdateAllUserLocationStates(); });
}

// Progress

void UserSagaMapLocationManager::checkAndUpdateAllUserLocationStates() {
    if (!tour().getConfig() || !GameClock::isServerTimeKnown() || !isUserDataReady())
        return;
    for (const RecordPtr& record : getAllUserLocations())
        checkAndUpdateUserLocationState(record);
    // Update the stored rewards before paying them. If the server has prolonged the event, they aren't paid yet.
    storeEventRewards();
    payEventRewards();
    advanceOnPath();
    openOrRestartEvents(GameClock::now());
    applyPaidExtension();
}

void UserSagaMapLocationManager::checkAndUpdateUserLocationState(const RecordPtr& record) {
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (!location || record->progressState == COMPLETE_REWARD_COLLECTED)
        return;
    if (record->progressState == LOCKED)
        updateUserSagaMapLocation(record->locationId, record->pointsCollected, UNLOCKED);
    else if (record->progressState != COMPLETE_REWARD_NOT_COLLECTED &&
             record->pointsCollected >= location->pointsRequiredToComplete)
        updateUserSagaMapLocation(record->locationId, record->pointsCollected, COMPLETE_REWARD_NOT_COLLECTED);
}

void UserSagaMapLocationManager::advanceOnPath() {
    const auto config = tour().getConfig();
    if (config->mapPathLocationIDs.empty())
        return;
    const RecordPtr record = currentPathLocation;
    if (record && record->progressState != COMPLETE_REWARD_COLLECTED)
        return;
    const int64_t first = config->mapPathLocationIDs.front();
    if (!record && isUserLocationComplete(first))
        return;
    const int64_t next = record ? config->getNextLocation(record->locationId) : first;
    const auto location = next < 0 ? nullptr : tour().getLocation(next);
    if (!location || location->releaseState != ESagaMapLocationReleaseState::RELEASED)
        return;
    if (record)
        updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, next, PATH, 0, UNLOCKED, 0, -1);
    else
        createUserSagaMapLocationInfo(next);
}

void UserSagaMapLocationManager::openOrRestartEvents(int64_t now) {
    const auto config = tour().getConfig();
    for (const auto& location : config->locationInfos) {
        if (location->locationType != EVENT || now < location->startTime || location->endTime <= now)
            continue;
        const RecordPtr record = currentEventLocation;
        if (record && record->locationId == location->locationId) {
            // A record that ends before the current run begins is from an earlier run, so the player starts again.
            // Don't compare the ends of the two runs, since the server may prolong an event.
            if (record->endTime > location->startTime) {
                // A record that ends more than a whole run after the current one was created while the clock was wrong.
                // Give it the end of the current run, or the player couldn't start another run until the wrong end. The
                // next check stores its rewards again.
                const int64_t length = location->endTime - location->startTime;
                if (record->endTime > location->endTime + length) {
                    dropEventRewards(*record);
                    updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, location->locationId, EVENT,
                                                  record->pointsCollected, record->progressState,
                                                  record->packExtensionApplyTime, location->endTime);
                }
                continue;
            }
            updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, location->locationId, EVENT, 0, UNLOCKED,
                                          0, location->endTime);
            continue;
        }
        // The player takes part in only one event at a time. The next one waits until the current one's grace period is
        // over.
        const auto current = record ? tour().getLocation(record->locationId) : nullptr;
        if (!current || current->endTime + current->gracePeriodAfterEventEnd <= now)
            createUserSagaMapLocationInfo(location->locationId);
    }
}

void UserSagaMapLocationManager::applyPaidExtension() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int paid = preferences.getIntegerForKey(paidExtensions, 0);
    if (paid < 1)
        return;
    const GameUserPreferences::OneWrite together;
    const bool isNew = preferences.getBoolForKey(isExtensionNew, false);
    preferences.setBoolForKey(isExtensionNew, false);
    const RecordPtr record = currentEventLocation;
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (location && record->progressState == UNLOCKED && record->packExtensionApplyTime <= 0 &&
        record->endTime > location->startTime && location->isGracePeriodRunning(GameClock::nowMs())) {
        preferences.setIntegerForKey(paidExtensions, paid - 1);
        addExtensionPack(record->locationId);
    } else if (isNew) {
        FutureEventsManager& events = FutureEventsManager::getInstance();
        events.addFutureEvent(events.createFutureEvent(FutureEventTypes::worldTourTimeWaits), true, {}, {});
        events.saveToFile();
    }
}
