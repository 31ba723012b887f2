#include "app_core/collectables/UserCollectableManagerV2.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t catalogueRefreshMs = 12 * 60 * 60 * 1000;
constexpr int64_t ownedRefreshMs = 5 * 60 * 1000;

// The future events that wait for the server, and what they hold.
constexpr const char* pendingCollectable = "collectableID";
constexpr const char* pendingCount = "finalCount";
constexpr const char* pendingSource = "currencySource";
// In place of a count, or on top of it: how many more, and whether one more if he has none.
constexpr const char* pendingAdded = "added";
constexpr const char* pendingAddedIfNone = "addedIfNone";

bool waitsForList(const std::shared_ptr<FutureEvent>& event) {
    return event->getIntegerFromMap(pendingAdded, 0) > 0 || event->getIntegerFromMap(pendingAddedIfNone, 0) > 0;
}

} // namespace

UserCollectableManagerV2& UserCollectableManagerV2::getInstance() {
    static UserCollectableManagerV2 instance;
    return instance;
}

UserCollectableManagerV2::UserCollectableManagerV2()
    : catalogue(std::make_shared<Collectables>()), catalogueState(RestAPIDataState::COLLECTABLES, catalogueRefreshMs) {
    initSignalsAndCallbacks();
}

void UserCollectableManagerV2::initSignalsAndCallbacks() {
    configConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG &&
            state.subType == static_cast<int64_t>(ECDNConfigType::COLLECTABLEV2_CONFIG))
            parseCDNConfigJsonFile();
    });
    restoreConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::USER_RESTORE && state.isDataReady()) {
            invalidateUserCollectables(UserDetailManager::localUserId());
            refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
        }
    });
    registrationConnection = SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t userId, bool) {
        if (std::ranges::any_of(
                FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::collectableSync),
                waitsForList))
            refreshUserCollectablesIfNeeded(userId);
    });
}

void UserCollectableManagerV2::parseCDNConfigJsonFile() {
    const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::COLLECTABLEV2_CONFIG,
                                                                                ""));
    if (text.empty())
        return;
    bool hasList = false;
    try {
        rapidjson::Document document;
        document.Parse(text.c_str());
        const auto list = document.FindMember("collectables");
        hasList = list != document.MemberEnd() && list->value.IsArray();
        if (hasList)
            for (const rapidjson::Value& entry : list->value.GetArray())
                if (const auto collectable = CollectableV2::createFromJsonObject(entry))
                    addOrUpdateCollectableInVector(collectable);
    } catch (const std::logic_error&) {
        // What stands before the damaged place is taken, and nobody is told.
        return;
    }
    if (hasList)
        catalogueState.successFullyFetched();
    SignalManager::onCollectablesFromServer();
}

void UserCollectableManagerV2::refreshCollectablesIfNeeded() {
    if (!catalogueState.refreshNeeded())
        return;
    catalogueState.onDataFetchStart();
    fetchCollectables();
}

void UserCollectableManagerV2::fetchCollectables() {
    restGet("fetchCollectables", "/collectablesV2/getAll", {},
            [this](const rapidjson::Document& document, bool success) { OnCollectablesFromServer(document, success); });
}

void UserCollectableManagerV2::OnCollectablesFromServer(const rapidjson::Document&, bool) {
    // The catalogue comes from the configuration file alone.
}

std::shared_ptr<UserCollectableManagerV2::Collectables> UserCollectableManagerV2::getCollectables() const {
    return catalogue;
}

UserCollectableManagerV2::Collectables UserCollectableManagerV2::getCollectablesOfType(ECollectableTypeV2 type) const {
    Collectables found;
    std::ranges::copy_if(*catalogue, std::back_inserter(found), [&](const auto& entry) { return entry->type == type; });
    return found;
}

std::shared_ptr<CollectableV2> UserCollectableManagerV2::getCollectableById(int32_t id) const {
    const auto found = std::ranges::find(*catalogue, id, &CollectableV2::collectableId);
    return found == catalogue->end() ? nullptr : *found;
}

RestAPIDataState& UserCollectableManagerV2::getCollectableDataState() {
    return catalogueState;
}

void UserCollectableManagerV2::invalidateAllCollectables() {
    catalogueState.markInvalid();
}

void UserCollectableManagerV2::addOrUpdateCollectableInVector(const std::shared_ptr<CollectableV2>& collectable) {
    const auto found = std::ranges::find(*catalogue, collectable->collectableId, &CollectableV2::collectableId);
    if (found == catalogue->end())
        catalogue->push_back(collectable);
    else
        *found = collectable;
}

void UserCollectableManagerV2::addOrUpdateCollectableLink(const std::shared_ptr<CollectableLinkV2>& link) {
    const auto found = std::ranges::find_if(
        links, [&](const auto& held) { return held->keyA == link->keyA && held->keyB == link->keyB; });
    if (found == links.end())
        links.push_back(link);
    else
        *found = link;
}

std::shared_ptr<UserCollectableManagerV2::UserCollectables>
UserCollectableManagerV2::getUserCollectables(int64_t userId) const {
    const auto found = owned.find(userId);
    return found == owned.end() ? nullptr : found->second;
}

std::shared_ptr<UserCollectableV2> UserCollectableManagerV2::getUserCollectableById(int64_t userId,
                                                                                    int32_t collectableId) const {
    if (const auto list = getUserCollectables(userId))
        for (const auto& record : *list)
            if (record->collectableId == collectableId)
                return record;
    return nullptr;
}

UserCollectableManagerV2::UserCollectables
UserCollectableManagerV2::getUserCollectablesOfType(int64_t userId, ECollectableTypeV2 type) const {
    UserCollectables found;
    if (const auto list = getUserCollectables(userId))
        std::ranges::copy_if(*list, std::back_inserter(found), [&](const auto& record) {
            const auto entry = getCollectableById(record->collectableId);
            return entry && entry->type == type;
        });
    return found;
}

void UserCollectableManagerV2::addUserCollectable(int64_t userId, const std::shared_ptr<UserCollectableV2>& record) {
    if (getUserCollectableById(userId, record->collectableId))
        return;
    auto& list = owned[userId];
    if (!list)
        list = std::make_shared<UserCollectables>();
    list->push_back(record);
}

RestAPIDataState& UserCollectableManagerV2::getDSForUserCollectables(int64_t userId) {
    return ownedStates.try_emplace(userId, RestAPIDataState::USER_COLLECTABLES, ownedRefreshMs).first->second;
}

RestAPIDataState UserCollectableManagerV2::makeDSForUserCollectables(int64_t userId) {
    ownedStates.erase(userId);
    return getDSForUserCollectables(userId);
}

void UserCollectableManagerV2::invalidateUserCollectables(int64_t userId) {
    if (const auto state = ownedStates.find(userId); state != ownedStates.end())
        state->second.markInvalid();
}

void UserCollectableManagerV2::clearUserCollectables(int64_t userId) {
    if (const auto list = getUserCollectables(userId))
        list->clear();
}

void UserCollectableManagerV2::refreshUserCollectablesIfNeeded(int64_t userId) {
    if (userId < 1 || userId != UserDetailManager::localUserId())
        return;
    const auto state = ownedStates.find(userId);
    if (state == ownedStates.end() || state->second.refreshNeeded())
        fetchUserCollectables(userId);
}

void UserCollectableManagerV2::fetchUserCollectables(int64_t userId) {
    restGet("fetchUserCollectables", Utils::string_format("/userCollectablesV2/%ld/userCollectable/getByType", userId),
            {}, [this, userId](const rapidjson::Document& document, bool success) {
                OnUserCollectablesFromServer(document, success, userId);
            });
}

void UserCollectableManagerV2::OnUserCollectablesFromServer(const rapidjson::Document& document, bool success,
                                                            int64_t userId) {
    if (!success) {
        getDSForUserCollectables(userId).errorOccurred();
        return;
    }
    if (!document.IsArray())
        return;
    std::map<int32_t, int64_t> listed;
    for (const rapidjson::Value& entry : document.GetArray()) {
        if (const auto record = UserCollectableV2::createFromJsonObject(entry)) {
            listed[record->collectableId] = record->count;
            addUserCollectable(userId, record);
        }
    }
    getDSForUserCollectables(userId).successFullyFetched();
    if (userId == UserDetailManager::localUserId())
        countAdditions(userId, listed);
    SignalManager::onUserCollectablesFromServerV2(userId);
}

void UserCollectableManagerV2::addMyUserCollectable(int32_t collectableId, bool addWhenOwned, bool isThisASyncRetry) {
    addUserCollectable(UserDetailManager::localUserId(), collectableId, addWhenOwned, -1, isThisASyncRetry);
}

void UserCollectableManagerV2::addMyUserCollectable(int32_t collectableId, int64_t count, bool isThisASyncRetry) {
    addUserCollectable(UserDetailManager::localUserId(), collectableId, true, count, isThisASyncRetry);
}

void UserCollectableManagerV2::addUserCollectable(int64_t userId, int32_t collectableId, bool addWhenOwned,
                                                  int64_t count, bool isThisASyncRetry) {
    if (collectableId < 1)
        return;
    const bool waits = count < 0 && userId == UserDetailManager::localUserId() && !isListKnown(userId);
    if (userId == -1) {
        if (waits)
            saveAdditionInFutureEvent(collectableId, addWhenOwned);
        return;
    }
    auto record = getUserCollectableById(userId, collectableId);
    if (record) {
        if (!addWhenOwned)
            return;
        record->count = count >= 0 ? count : record->count + 1;
    } else {
        record = std::make_shared<UserCollectableV2>(-1, userId, collectableId, std::max<int64_t>(count, 1));
        addUserCollectable(userId, record);
    }

    if (waits) {
        saveAdditionInFutureEvent(collectableId, addWhenOwned);
        refreshUserCollectablesIfNeeded(userId);
    } else {
        addUserCollectableToServer(collectableId, record->count, ECurrencySource::UNKOWN, isThisASyncRetry);
    }
    if (record->count >= 1)
        addCollectableIDToPendingAnimation(collectableId);
    SignalManager::onUserCollectableAddedV2(record->userCollectableId, record->userId, collectableId, record->count);
}

void UserCollectableManagerV2::addUserCollectableToServer(int32_t collectableId, int64_t finalCount,
                                                          ECurrencySource source, bool isThisASyncRetry) {
    if (collectableId < 1)
        return;
    savePendingSyncInFutureEvent(collectableId, finalCount, source);

    URLParams params;
    params.addParam("collectableId", std::to_string(collectableId));
    params.addParam("finalCount", std::to_string(finalCount));
    params.addParam("source", ECurrencySource_toString(source));
    params.addParam("isThisASyncRetry", isThisASyncRetry ? "true" : "false");
    // Else a kill right now leaves the item with the server, and here what it was given for: it would come twice.
    GameUserPreferences::OneWrite::whenWritten([this, params, collectableId, finalCount, source] {
        restGet("addUserCollectable",
                Utils::string_format("/userCollectablesV2/%ld/userCollectable/add", UserDetailManager::localUserId()),
                params, [this, collectableId, finalCount, source](const rapidjson::Document& document, bool success) {
                    if (success)
                        clearSavedPendingSyncInFutureEvent(collectableId, finalCount, source);
                    OnUserCollectableAddedToServer(document, success);
                });
    });
}

void UserCollectableManagerV2::OnUserCollectableAddedToServer(const rapidjson::Document&, bool) {}

void UserCollectableManagerV2::savePendingSyncInFutureEvent(int32_t collectableId, int64_t finalCount,
                                                            ECurrencySource source) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // Only the newest count waits. The same count again keeps its record, and with it the day on which it expires.
    for (const auto& event : events.getFutureEventsByType(FutureEventTypes::collectableSync))
        if (event->getIntegerFromMap(pendingCollectable, -1) == collectableId &&
            (event->getIntegerFromMap(pendingCount, -1) != finalCount || waitsForList(event)))
            events.clearFutureEventByID(event->futureEventID);

    const auto event = events.createFutureEvent(FutureEventTypes::collectableSync);
    event->addIntegerToMap(pendingCollectable, collectableId);
    event->addIntegerToMap(pendingCount, finalCount);
    event->addIntegerToMap(pendingSource, static_cast<int64_t>(source));
    events.addFutureEvent(event, true, {{pendingCollectable, collectableId}}, {});
    events.saveToFile();
}

bool UserCollectableManagerV2::isListKnown(int64_t userId) const {
    const auto state = ownedStates.find(userId);
    return state != ownedStates.end() && state->second.lastFetchTimeMs != 0;
}

void UserCollectableManagerV2::saveAdditionInFutureEvent(int32_t collectableId, bool addWhenOwned) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto waiting =
        events.getFutureEventsByFilter(FutureEventTypes::collectableSync, {{pendingCollectable, collectableId}}, {});
    const auto event = waiting.empty() ? events.createFutureEvent(FutureEventTypes::collectableSync) : waiting.front();
    const int64_t added = event->getIntegerFromMap(pendingAdded, 0);
    if (addWhenOwned)
        event->addIntegerToMap(pendingAdded, added + 1);
    else if (added == 0)
        event->addIntegerToMap(pendingAddedIfNone, 1);
    if (waiting.empty()) {
        event->addIntegerToMap(pendingCollectable, collectableId);
        events.addFutureEvent(event);
    }
    events.saveToFile();
}

void UserCollectableManagerV2::countAdditions(int64_t userId, const std::map<int32_t, int64_t>& listed) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (const auto& event : events.getFutureEventsByType(FutureEventTypes::collectableSync)) {
        if (!waitsForList(event))
            continue;
        const auto collectableId = static_cast<int32_t>(event->getIntegerFromMap(pendingCollectable, -1));
        const auto there = listed.find(collectableId);
        const int64_t before = event->getIntegerFromMap(pendingCount, there == listed.end() ? 0 : there->second);
        const int64_t first = before == 0 && event->getIntegerFromMap(pendingAddedIfNone, 0) > 0 ? 1 : 0;
        const int64_t count = before + first + event->getIntegerFromMap(pendingAdded, 0);

        // He was shown what he won in this run already.
        const auto record = getUserCollectableById(userId, collectableId);
        if (!record) {
            addUserCollectable(userId, collectableId, true, count, false);
            continue;
        }
        record->count = count;
        if (count != before) {
            addUserCollectableToServer(collectableId, count, ECurrencySource::UNKOWN, false);
        } else {
            events.clearFutureEventByID(event->futureEventID);
            events.saveToFile();
        }
    }
}

void UserCollectableManagerV2::trySyncingPendingSyncInFutureEvent() {
    for (const auto& event :
         FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::collectableSync)) {
        if (waitsForList(event)) {
            refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
            continue;
        }
        const int64_t collectableId = event->getIntegerFromMap(pendingCollectable, -1);
        const int64_t finalCount = event->getIntegerFromMap(pendingCount, -1);
        if (collectableId > 0 && finalCount > 0)
            addUserCollectable(UserDetailManager::localUserId(), static_cast<int32_t>(collectableId), true, finalCount,
                               true);
    }
}

void UserCollectableManagerV2::clearSavedPendingSyncInFutureEvent(int32_t collectableId, int64_t finalCount,
                                                                  ECurrencySource /*source*/) {
    // A record with another count, or with additions to it, belongs to a later request.
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (const auto& event : events.getFutureEventsByFilter(
             FutureEventTypes::collectableSync, {{pendingCollectable, collectableId}, {pendingCount, finalCount}}, {}))
        if (!waitsForList(event))
            events.clearFutureEventByID(event->futureEventID);
    events.saveToFile();
}

void UserCollectableManagerV2::addCollectableIDToPendingAnimation(int32_t collectableId) {
    pendingAnimations.push_back(collectableId);
}

std::vector<int32_t> UserCollectableManagerV2::getCollectableIdsForAnimaton() const {
    return pendingAnimations;
}

void UserCollectableManagerV2::deleteCollectableIDFromPendingAnimation(int32_t collectableId) {
    std::erase(pendingAnimations, collectableId);
}
