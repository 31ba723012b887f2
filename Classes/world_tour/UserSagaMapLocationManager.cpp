#include "Classes/world_tour/UserSagaMapLocationManager.h"

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"

using enum ESagaMapLocationType;
using enum ESagaMapUserLocationState;

namespace {

constexpr int64_t refreshIntervalMs = 43'200'000;

// Preferences: how much time was paid for and not used yet, and when the newest of it was given to an event. The server
// has heard of it once it names that time itself.
constexpr const char* paidExtensions = "SAGAMAP_PAID_TIME_EXTENSIONS";
constexpr const char* extensionGivenAt = "SAGAMAP_TIME_EXTENSION_GIVEN_AT";
// Followed by the kind of place. What the server may not have heard of yet: player, place, its end, points.
constexpr const char* unreportedPointsPrefix = "SAGAMAP_UNREPORTED_POINTS_";

std::string unreportedPointsKey(ESagaMapLocationType type) {
    return unreportedPointsPrefix + std::to_string(static_cast<int>(type));
}

std::vector<int64_t> pointsNote(const UserSagaMapLocationInfo& record) {
    return {UserDetailManager::localUserId(), record.locationId, record.endTime, record.pointsCollected};
}

SagaMapManager& tour() {
    return SagaMapManager::getInstance();
}

} // namespace

UserSagaMapLocationManager& UserSagaMapLocationManager::getInstance() {
    static auto& instance = *new UserSagaMapLocationManager;
    return instance;
}

UserSagaMapLocationManager::UserSagaMapLocationManager()
    : locationsDataState(RestAPIDataState::SAGA_MAP, refreshIntervalMs) {}

// Questions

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
    // What lies before the player's place on the path is behind him.
    bool passed = false;
    for (const int64_t id : config->mapPathLocationIDs) {
        if (getUserSagaMapLocationInfo(id))
            return passed;
        passed = passed || id == locationId;
    }
    return false;
}

// From and to the server

void UserSagaMapLocationManager::refreshUserSagaMapLocationsFromServerIfNeeded() {
    if (UserDetailManager::localUserId() < 1 || !tour().sanityCheck() || !locationsDataState.refreshNeeded())
        return;
    locationsDataState.onDataFetchStart();
    fetchUserSagaMapLocationInfos();
}

void UserSagaMapLocationManager::fetchUserSagaMapLocationInfos() {
    const int64_t player = UserDetailManager::localUserId();
    restGet("fetchUserSagaMapLocationInfos",
            Utils::string_format("/usersagamap/%ld/getAllUserSagmapLocationInfos", player), {},
            [this, player, updates = sentEventUpdates](const rapidjson::Document& document, bool success) {
                // The answer about a former player tells nothing; his successor's is asked for anew.
                if (player == UserDetailManager::localUserId())
                    OnUserSagaMapLocationsFromServer(document, success, updates);
                else
                    forgetAnswers();
            });
}

void UserSagaMapLocationManager::OnUserSagaMapLocationsFromServer(const rapidjson::Document& document, bool success,
                                                                  int64_t askedAfter) {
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
    const bool isNewest = askedAfter == sentEventUpdates && answeredEventUpdate == sentEventUpdates;
    for (const rapidjson::Value& element : document.GetArray()) {
        const RecordPtr record = element.IsObject() ? UserSagaMapLocationInfo::createFromJsonObject(element) : nullptr;
        const bool isBehind = record && addUnreportedPoints(*record);
        takeAnswer(record, isNewest);
        if (isBehind)
            send(*record, record->locationType);
    }
    locationsDataState.successFullyFetched();
    checkAndUpdateAllUserLocationStates();
    onUserSagaMapLocationInfoChanged();
}

void UserSagaMapLocationManager::send(const UserSagaMapLocationInfo& record, ESagaMapLocationType type) {
    const int64_t player = UserDetailManager::localUserId();
    URLParams params;
    params.addParam("userSagamapLocationId", Utils::int64ToString(record.userSagaMapLocationInfoId));
    params.addParam("locationId", Utils::int64ToString(record.locationId));
    params.addParam("locationType", Utils::intToString(static_cast<int32_t>(type)));
    params.addParam("finalPoints", Utils::int64ToString(record.pointsCollected));
    params.addParam("endTime", Utils::int64ToString(record.endTime));
    params.addParam("finalState", Utils::intToString(static_cast<int32_t>(record.progressState)));
    params.addParam("packExtensionApplyTime", Utils::int64ToString(record.packExtensionApplyTime));
    const int64_t update = type == EVENT ? ++sentEventUpdates : 0;
    const std::vector<int64_t> note = pointsNote(record);
    GameUserPreferences::Inst().setint64VectorForKey(unreportedPointsKey(type), note);
    restGet("updateUserSagaMapLocation",
            Utils::string_format("/usersagamap/%ld/updateUserSagmapLocationPoints", player), params,
            [this, player, update, type, note](const rapidjson::Document& document, bool success) {
                GameUserPreferences& preferences = GameUserPreferences::Inst();
                if (success && preferences.getint64VectorForKey(unreportedPointsKey(type), {}) == note)
                    preferences.setint64VectorForKey(unreportedPointsKey(type), {});
                if (player == UserDetailManager::localUserId())
                    OnSingleUserSagaMapLocationFromServer(document, success, update);
            });
}

void UserSagaMapLocationManager::OnSingleUserSagaMapLocationFromServer(const rapidjson::Document& document,
                                                                       bool success, int64_t update) {
    if (!success)
        return;
    const RecordPtr record = UserSagaMapLocationInfo::createFromJsonObject(document);
    if (record && update == sentEventUpdates)
        answeredEventUpdate = update;
    takeAnswer(record, update == sentEventUpdates);
    onUserSagaMapLocationInfoChanged();
}

// An earlier run ended before the server could hear of its last pots.
bool UserSagaMapLocationManager::addUnreportedPoints(UserSagaMapLocationInfo& record) {
    std::vector<int64_t> note = pointsNote(record);
    const std::vector<int64_t> unreported =
        GameUserPreferences::Inst().getint64VectorForKey(unreportedPointsKey(record.locationType), {});
    if (unreported.size() != note.size() || unreported.back() <= note.back())
        return false;
    note.back() = unreported.back();
    if (note != unreported)
        return false;
    record.pointsCollected = unreported.back();
    return true;
}

// A pot that was won after the question is missing in the answer: then only the record's id is new.
void UserSagaMapLocationManager::takeAnswer(const RecordPtr& record, bool isNewest) {
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (!location)
        return;
    if (location->locationType == EVENT && currentEventLocation && !isNewest) {
        if (currentEventLocation->locationId == record->locationId)
            currentEventLocation->userSagaMapLocationInfoId = record->userSagaMapLocationInfoId;
        return;
    }
    setUserLocation(record, true);

    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t givenAt = preferences.getInt64ForKey(extensionGivenAt, 0);
    if (location->locationType != EVENT || givenAt == 0 || record->packExtensionApplyTime != givenAt)
        return;
    const GameUserPreferences::OneWrite write;
    preferences.setIntegerForKey(paidExtensions, std::max(0, preferences.getIntegerForKey(paidExtensions, 0) - 1));
    preferences.setInt64ForKey(extensionGivenAt, 0);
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
    answeredEventUpdate = sentEventUpdates;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const GameUserPreferences::OneWrite write;
    preferences.setIsRewardCollectedForPathLocationID(-1, false);
    preferences.setIsRewardCollectedForEventLocationID(-1, false);
    forgetAnswers();
}

// Nothing is on its way any more, and the next check asks again.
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
    if (const RecordPtr record = getUserSagaMapLocationInfo(locationId))
        updateUserSagaMapLocation(locationId, record->pointsCollected, COMPLETE_REWARD_COLLECTED);
}

// Until the server has stored them, the records of the path and of the event have the same id.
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
    if (location->locationType == EVENT)
        GameUserPreferences::Inst().setIsRewardCollectedForEventLocationID(locationId, false);
    setUserLocation(record, false);
    send(*record, location->locationType);
    onUserSagaMapLocationInfoChanged();
    return record;
}

void UserSagaMapLocationManager::addPaidExtension() {
    GameUserPreferences::Inst().incrementIntegerForKey(paidExtensions, 0);
    // The server may hear of it only once the purchase itself is written.
    GameUserPreferences::OneWrite::whenWritten([this] { checkAndUpdateAllUserLocationStates(); });
}

// The player's way

void UserSagaMapLocationManager::checkAndUpdateAllUserLocationStates() {
    if (!tour().getConfig() || !GameClock::isServerTimeKnown() || !isUserDataReady())
        return;
    for (const RecordPtr& record : getAllUserLocations())
        checkAndUpdateUserLocationState(record);
    advanceOnPath();
    openOrRestartEvents(GameClock::now());
    applyPaidExtension();
}

void UserSagaMapLocationManager::checkAndUpdateUserLocationState(const RecordPtr& record) {
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (!location || record->progressState == COMPLETE_REWARD_COLLECTED)
        return;
    if (isMarkedAsCollected(*record))
        onUserRewardCollection(record->locationId);
    else if (record->progressState == LOCKED)
        updateUserSagaMapLocation(record->locationId, record->pointsCollected, UNLOCKED);
    else if (record->progressState != COMPLETE_REWARD_NOT_COLLECTED &&
             record->pointsCollected >= location->pointsRequiredToComplete)
        updateUserSagaMapLocation(record->locationId, record->pointsCollected, COMPLETE_REWARD_NOT_COLLECTED);
}

// The reward was paid, but the game ended before the server had heard of it.
bool UserSagaMapLocationManager::isMarkedAsCollected(const UserSagaMapLocationInfo& record) const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const auto location = tour().getLocation(record.locationId);
    if (location->locationType == EVENT)
        return record.endTime > location->startTime &&
               preferences.getIsRewardCollectedForEventLocationID(record.locationId);
    return record.progressState == COMPLETE_REWARD_NOT_COLLECTED &&
           preferences.getIsRewardCollectedForPathLocationID(record.locationId);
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
            // It belongs to an earlier run only if it ended before this one began; the server may prolong an event.
            if (record->endTime > location->startTime) {
                // A run that ends more than a whole one later was begun by a wrong clock. It stands for this one, else
                // no other would begin until then.
                const int64_t length = location->endTime - location->startTime;
                if (record->endTime > location->endTime + length)
                    updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, location->locationId, EVENT,
                                                  record->pointsCollected, record->progressState,
                                                  record->packExtensionApplyTime, location->endTime);
                continue;
            }
            GameUserPreferences::Inst().setIsRewardCollectedForEventLocationID(location->locationId, false);
            updateUserSagaMapLocationByID(record->userSagaMapLocationInfoId, location->locationId, EVENT, 0, UNLOCKED,
                                          0, location->endTime);
            continue;
        }
        // One event at a time: the next one waits until the current one's grace period is over.
        const auto current = record ? tour().getLocation(record->locationId) : nullptr;
        if (!current || current->endTime + current->gracePeriodAfterEventEnd <= now)
            createUserSagaMapLocationInfo(location->locationId);
    }
}

void UserSagaMapLocationManager::applyPaidExtension() {
    const RecordPtr record = currentEventLocation;
    const auto location = record ? tour().getLocation(record->locationId) : nullptr;
    if (!location || record->progressState != UNLOCKED || record->packExtensionApplyTime > 0 ||
        record->endTime <= location->startTime || !location->isGracePeriodRunning(GameClock::nowMs()))
        return;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (preferences.getIntegerForKey(paidExtensions, 0) < 1)
        return;
    GameClock::setMomentToNow(extensionGivenAt);
    addExtensionPack(record->locationId);
}
