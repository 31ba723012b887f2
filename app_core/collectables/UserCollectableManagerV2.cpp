/*
 * Keeps the catalogue and the players' records in memory, and reconciles wins made on the device
 * with the server's list. A win for a known player changes the record at once and leaves a mark in
 * ServerReports: a final count if the local player's list has arrived, otherwise a number to add.
 * When the list arrives, OnUserCollectablesFromServer() takes over its counts, then applyMarks()
 * puts the marks on top and reports additions as final counts. Catalogue entries come from the
 * configuration file, which is read when its signal arrives.
 */
#include "app_core/collectables/UserCollectableManagerV2.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"
#include "engine/http/HttpRequest.h"

#include <fmt/format.h>

namespace {

constexpr int64_t catalogueRefreshMs = 12 * 60 * 60 * 1000;
constexpr int64_t ownedRefreshMs = 5 * 60 * 1000;

} // namespace

struct UserCollectableManagerV2::Unheard {
    // How many the player has, or -1 if that isn't known.
    int64_t count = -1;
    // How many to add to `count`, or to the server's number if `count` isn't known. addedIfNone adds one only if the
    // player has none.
    int64_t added = 0;
    int64_t addedIfNone = 0;

    bool waitsForList() const { return added > 0 || addedIfNone > 0; }
    // A lower bound to show before the list arrives. An unknown count of -1 is treated as 0, so
    // "-1,2,1" gives 0 + max(2, 1) = 2.
    int64_t atLeast() const { return std::max<int64_t>(count, 0) + std::max(added, addedIfNone); }
    std::string note() const { return fmt::format("{},{},{}", count, added, addedIfNone); }
    // Reads the parts in the order in which note() writes them, which is also the order of the
    // fields. A note without exactly three parts gives the defaults -1, 0 and 0, so it adds
    // nothing.
    static Unheard fromNote(const std::string& note) {
        const std::vector<std::string> parts = Utils::split(note, ',');
        if (parts.size() != 3)
            return {};
        return {Utils::stringToInt64(parts[0]), Utils::stringToInt64(parts[1]), Utils::stringToInt64(parts[2])};
    }
};

UserCollectableManagerV2& UserCollectableManagerV2::getInstance() {
    static UserCollectableManagerV2 instance;
    return instance;
}

UserCollectableManagerV2::UserCollectableManagerV2()
    : catalogue(std::make_shared<Collectables>()), catalogueState(RestAPIDataState::COLLECTABLES, catalogueRefreshMs) {
    initSignalsAndCallbacks();
    ServerReports::getInstance().setTell(
        ServerReports::collectable,
        [this](const std::string& name, const std::string& note, const ServerReports::Answer& answer) {
            // A final count is sent as it is, flagged as a retry. For additions no total is known
            // yet, so the attempt is answered with false and the list is requested; applyMarks()
            // then works out the total.
            const Unheard unheard = Unheard::fromNote(note);
            if (!unheard.waitsForList())
                return send(std::stoi(name), unheard.count, ECurrencySource::UNKOWN, true, answer);
            answer(false);
            refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
        },
        [this] {
            // Must come before the loop, so that the marks it moves into ServerReports are among
            // those read there.
            takeMarksOfOldVersions();
            // Add the collectables that the server hasn't been told about yet, so that the player has them even before
            // the server's list arrives.
            const int64_t player = UserDetailManager::localUserId();
            for (const auto& [name, note] : ServerReports::getInstance().all(ServerReports::collectable))
                if (const int64_t count = Unheard::fromNote(note).atLeast(); player > 0 && count > 0)
                    addUserCollectable(player, std::make_shared<UserCollectableV2>(-1, player, std::stoi(name), count));
        });
}

void UserCollectableManagerV2::initSignalsAndCallbacks() {
    configConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG &&
            state.subType == static_cast<int64_t>(ECDNConfigType::COLLECTABLEV2_CONFIG))
            parseCDNConfigJsonFile();
    });
    restoreConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::USER_RESTORE && state.isDataReady()) {
            // Set before the fetch, because applyMarks() reads it when the list arrives. If the
            // fetch fails, the flag stays set for the next list that does arrive.
            isRestored = true;
            // Fetch the collectables again, because the restored account may own others.
            makeDSForUserCollectables(UserDetailManager::localUserId());
            refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
        }
    });
}

void UserCollectableManagerV2::parseCDNConfigJsonFile() {
    const std::string text = readCDNConfigText(ECDNConfigType::COLLECTABLEV2_CONFIG);
    if (text.empty())
        return;
    bool hasList = false;
    try {
        rapidjson::Document document;
        // Text that can't be parsed leaves a null document. FindMember() asserts that it is called
        // on an object, so this case also ends in the catch below.
        document.Parse(text.c_str());
        const auto list = document.FindMember("collectables");
        hasList = list != document.MemberEnd() && list->value.IsArray();
        if (hasList)
            for (const rapidjson::Value& entry : list->value.GetArray())
                if (const auto collectable = CollectableV2::createFromJsonObject(entry))
                    addOrUpdateCollectableInVector(collectable);
    } catch (const std::logic_error&) {
        // If an entry is damaged, those before it are kept, but no signal is emitted.
        return;
    }
    // A file without the list doesn't count as a successful fetch, but the signal below is still
    // emitted.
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
    // The response is ignored, because the catalogue only comes from the configuration file.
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

// Replaces the pointer, not the object behind it. Code that kept the old shared_ptr goes on seeing
// the old entry, while the new one takes its place in the list.
void UserCollectableManagerV2::addOrUpdateCollectableInVector(const std::shared_ptr<CollectableV2>& collectable) {
    const auto found = std::ranges::find(*catalogue, collectable->collectableId, &CollectableV2::collectableId);
    if (found == catalogue->end())
        catalogue->push_back(collectable);
    else
        *found = collectable;
}

// The order of the keys matters: the same two ids with keyA and keyB swapped are stored as a
// second link.
void UserCollectableManagerV2::addOrUpdateCollectableLink(const std::shared_ptr<CollectableLinkV2>& link) {
    const auto found = std::ranges::find_if(
        links, [&](const auto& held) { return held->keyA == link->keyA && held->keyB == link->keyB; });
    if (found == links.end())
        links.push_back(link);
    else
        *found = link;
}

// Null means that no record was ever added for this player. After clearUserCollectables() the list
// exists but is empty, so callers must handle both.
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

// Only stores the record, without a signal, animation or report. The list is chosen by the userId
// argument, and record->userId isn't compared with it.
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

// Discards what is known about earlier fetches. The result is a copy, so changing it doesn't
// affect the stored state; getDSForUserCollectables() gives access to that.
RestAPIDataState UserCollectableManagerV2::makeDSForUserCollectables(int64_t userId) {
    ownedStates.erase(userId);
    return getDSForUserCollectables(userId);
}

void UserCollectableManagerV2::invalidateUserCollectables(int64_t userId) {
    if (const auto state = ownedStates.find(userId); state != ownedStates.end())
        state->second.markInvalid();
}

// Empties the shared list in place, so everyone who holds it sees the change. The fetch state
// isn't touched.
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
    getDSForUserCollectables(userId).onDataFetchStart();
    // The id is captured because another player may be the local one when the answer arrives. The
    // records still go to the player for whom they were requested.
    restGet("fetchUserCollectables", Utils::string_format("/userCollectablesV2/%ld/userCollectable/getByType", userId),
            {}, [this, userId](const rapidjson::Document& document, bool success) {
                OnUserCollectablesFromServer(document, success, userId);
            });
}

// Merges the list into the records already held; a record that the list doesn't contain is kept.
// After a failed request, or an answer that isn't an array, no count changes and
// onUserCollectablesFromServerV2 isn't emitted.
void UserCollectableManagerV2::OnUserCollectablesFromServer(const rapidjson::Document& document, bool success,
                                                            int64_t userId) {
    if (!success || !document.IsArray()) {
        getDSForUserCollectables(userId).errorOccurred();
        return;
    }
    std::map<int32_t, int64_t> listed;
    for (const rapidjson::Value& entry : document.GetArray()) {
        if (const auto record = UserCollectableV2::createFromJsonObject(entry)) {
            listed[record->collectableId] = record->count;
            // This overwrites wins that the server hasn't counted. With 2 on the server and one
            // waiting win, the record goes from 3 to 2, and applyMarks() brings it back to 2 + 1 =
            // 3.
            if (const auto held = getUserCollectableById(userId, record->collectableId))
                held->count = record->count;
            else
                addUserCollectable(userId, record);
        }
    }
    getDSForUserCollectables(userId).successFullyFetched();
    // Marks belong to the local player, so they mustn't be applied to another player's list. They
    // come before the signal, so that listeners read the corrected counts.
    if (userId == UserDetailManager::localUserId())
        applyMarks(userId, listed);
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
    // Adding one can't be turned into a final count while the server's number is unknown. A count
    // that was passed in is already final, so it doesn't wait.
    const bool waits = count < 0 && userId == UserDetailManager::localUserId() && !isListKnown(userId);
    // Without a player id there is no list to put a record in. Only the mark is kept, and
    // applyMarks() creates the record once the list has come.
    if (userId == -1) {
        if (waits)
            markAddition(collectableId, addWhenOwned);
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
        markAddition(collectableId, addWhenOwned);
        refreshUserCollectablesIfNeeded(userId);
    } else {
        addUserCollectableToServer(collectableId, record->count, ECurrencySource::UNKOWN, isThisASyncRetry);
    }
    // The id is queued before the signal, so that listeners already find it in the pending list. A
    // count set to 0 has nothing to show.
    if (record->count >= 1)
        addCollectableIDToPendingAnimation(collectableId);
    SignalManager::onUserCollectableAddedV2(record->userCollectableId, record->userId, collectableId, record->count);
}

void UserCollectableManagerV2::addUserCollectableToServer(int32_t collectableId, int64_t finalCount,
                                                          ECurrencySource source, bool isThisASyncRetry) {
    if (collectableId < 1)
        return;
    // Replaces the whole note, including waiting additions, because finalCount already contains
    // them. With 3 on the server, "-1,2,0" becomes "5,0,0".
    mark(collectableId, {.count = finalCount});
    // Report the collectable only after the current OneWrite has saved it. If the app were killed in between, the
    // server would have the item, but the device would still have what it was exchanged for, and the player could get
    // it twice.
    GameUserPreferences::OneWrite::whenWritten([this, collectableId, finalCount, source, isThisASyncRetry] {
        send(collectableId, finalCount, source, isThisASyncRetry,
             ServerReports::getInstance().expectAnswer(ServerReports::collectable, std::to_string(collectableId)));
    });
}

// Sends a total, not a difference, so repeating a report asks for the same number again instead of
// for one more.
void UserCollectableManagerV2::send(int32_t collectableId, int64_t finalCount, ECurrencySource source, bool isRetry,
                                    const std::function<void(bool heard)>& answer) {
    URLParams params;
    params.addParam("collectableId", std::to_string(collectableId));
    params.addParam("finalCount", std::to_string(finalCount));
    params.addParam("source", ECurrencySource_toString(source));
    params.addParam("isThisASyncRetry", isRetry ? "true" : "false");
    restReport(engine::HttpRequest::GET, "addUserCollectable",
               Utils::string_format("/userCollectablesV2/%ld/userCollectable/add", UserDetailManager::localUserId()),
               params, [this, answer](const rapidjson::Document& document, bool success) {
                   answer(success);
                   OnUserCollectableAddedToServer(document, success);
               });
}

void UserCollectableManagerV2::OnUserCollectableAddedToServer(const rapidjson::Document&, bool) {}

void UserCollectableManagerV2::mark(int32_t collectableId, const Unheard& unheard) {
    ServerReports::getInstance().mark(ServerReports::collectable, std::to_string(collectableId), unheard.note());
}

// Extends the waiting note, so that several wins before the list arrives are all counted. Two wins
// with addWhenOwned give "-1,1,0" and then "-1,2,0".
void UserCollectableManagerV2::markAddition(int32_t collectableId, bool addWhenOwned) {
    const auto note = ServerReports::getInstance().find(ServerReports::collectable, std::to_string(collectableId));
    Unheard unheard = note ? Unheard::fromNote(*note) : Unheard{};
    // After an unconditional addition the player has one anyway, so a conditional one changes
    // nothing. In the other order both are kept: "-1,1,1" gives 0 + 1 + 1 = 2 if the list has
    // none, but 3 + 0 + 1 = 4 if it has 3.
    if (addWhenOwned)
        ++unheard.added;
    else if (unheard.added == 0)
        unheard.addedIfNone = 1;
    mark(collectableId, unheard);
}

// Moves marks that are stored as collectableSync events into ServerReports. The fallbacks -1, 0
// and 0 are the defaults of Unheard. An event without a positive id gives no mark but is cleared
// as well.
void UserCollectableManagerV2::takeMarksOfOldVersions() {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const auto old = events.getFutureEventsByType(FutureEventTypes::collectableSync);
    for (const auto& event : old) {
        const auto id = static_cast<int32_t>(event->getIntegerFromMap("collectableID", -1));
        if (id > 0)
            mark(id, {.count = event->getIntegerFromMap("finalCount", -1),
                      .added = event->getIntegerFromMap("added", 0),
                      .addedIfNone = event->getIntegerFromMap("addedIfNone", 0)});
        events.clearFutureEventByID(event->futureEventID);
    }
    if (!old.empty())
        events.saveToFile();
}

bool UserCollectableManagerV2::isListKnown(int64_t userId) const {
    const auto state = ownedStates.find(userId);
    return state != ownedStates.end() && state->second.hasCome();
}

// A record with a count of 0 doesn't count as owning. If the player has no state, a default one
// gives the answer.
EKnown UserCollectableManagerV2::owns(int64_t userId, int32_t collectableId) const {
    const auto record = getUserCollectableById(userId, collectableId);
    const auto state = ownedStates.find(userId);
    return (state == ownedStates.end() ? RestAPIDataState() : state->second).answer(record && record->count > 0);
}

// Works out a final count for each mark: the number to start from, plus one for addedIfNone if
// that number is 0, plus the additions. With "-1,2,0" and 3 in the list this is 3 + 0 + 2 = 5,
// which differs from the list and is reported.
void UserCollectableManagerV2::applyMarks(int64_t userId, const std::map<int32_t, int64_t>& listed) {
    for (const auto& [name, note] : ServerReports::getInstance().all(ServerReports::collectable)) {
        const Unheard unheard = Unheard::fromNote(note);
        const int32_t collectableId = std::stoi(name);
        const auto there = listed.find(collectableId);
        const int64_t inList = there == listed.end() ? 0 : there->second;
        // A known final count normally wins over the list. After a restore the higher one is used:
        // with a count of 5 and 7 in the list, that is 7.
        const int64_t before = unheard.count < 0 || isRestored ? std::max(unheard.count, inList) : unheard.count;
        const int64_t first = before == 0 && unheard.addedIfNone > 0 ? 1 : 0;
        const int64_t count = before + first + unheard.added;

        // What the player won in this run has already been shown to them, so only change the count.
        if (const auto record = getUserCollectableById(userId, collectableId))
            record->count = count;
        else if (unheard.waitsForList())
            addUserCollectable(userId, collectableId, true, count, false);
        else
            addUserCollectable(userId, std::make_shared<UserCollectableV2>(-1, userId, collectableId, count));

        // Reporting replaces the mark with the final count, so the additions aren't applied again
        // to the next list. A final count that differs from the list keeps its mark; an equal one
        // has nothing left to report.
        if (unheard.waitsForList() && count != inList)
            addUserCollectableToServer(collectableId, count, ECurrencySource::UNKOWN, false);
        else if (count == inList)
            ServerReports::getInstance().drop(ServerReports::collectable, name);
    }
    // The higher count is only for the first list after a restore. Later, a lower count set on the
    // device must win again.
    isRestored = false;
}

void UserCollectableManagerV2::addCollectableIDToPendingAnimation(int32_t collectableId) {
    pendingAnimations.push_back(collectableId);
}

std::vector<int32_t> UserCollectableManagerV2::getCollectableIdsForAnimaton() const {
    return pendingAnimations;
}

// Removes every occurrence, so an id that was queued for two wins is gone after one call.
void UserCollectableManagerV2::deleteCollectableIDFromPendingAnimation(int32_t collectableId) {
    std::erase(pendingAnimations, collectableId);
}
