/*
 * Keeps the catalogue of collectables, and for each player a list of what they own with a state
 * that says when to fetch it again. Responses are merged into the catalogue, whereas a player's
 * list is cleared and refilled. A collectable given to the local player is added on the device
 * first, then marked and told through ServerReports. The marks are applied again after each fetch
 * of the local player's list, so a response that doesn't include the gift yet can't take it away.
 */
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/http/ServerReports.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"
#include "engine/http/HttpRequest.h"

#include <fmt/format.h>

namespace dep_collectables {

namespace {

// Both are in milliseconds: twelve hours for the catalogue, five minutes for each player's list.
constexpr int64_t catalogueRefreshMs = 12 * 60 * 60 * 1000;
constexpr int64_t ownedRefreshMs = 5 * 60 * 1000;

// Reads the note that is stored for a collectable until the server has accepted it: how many the player has, and the
// number of the ECurrencySource.
std::pair<int64_t, ECurrencySource> readNote(const std::string& note) {
    // For example, "3,5" means that the player has 3, and that the source is the one with number
    // 5. A note without exactly two parts counts as one copy from an unknown source.
    const std::vector<std::string> parts = Utils::split(note, ',');
    if (parts.size() != 2)
        return {1, ECurrencySource::UNKOWN};
    return {Utils::stringToInt64(parts[0]), static_cast<ECurrencySource>(Utils::stringToInt64(parts[1]))};
}

std::string ownPath(int64_t userId, const char* call) {
    return Utils::string_format("/userCollectables/%ld/userCollectable/", userId) + call;
}

} // namespace

UserCollectableManager& UserCollectableManager::getInstance() {
    static UserCollectableManager instance;
    return instance;
}

// The catalogue exists from the start and is never replaced by another vector, so the other
// methods use it without a check for null.
UserCollectableManager::UserCollectableManager()
    : catalogue(std::make_shared<Collectables>()), catalogueState(RestAPIDataState::COLLECTABLES, catalogueRefreshMs),
      restorations(SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
          if (state.dataType != RestAPIDataState::USER_RESTORE || !state.isDataReady())
              return;
          // Fetch the collectables again, because the restored account may own others.
          makeDSForUserCollectables(UserDetailManager::localUserId());
          refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());
      })) {
    // Hands ServerReports the two callbacks for picture reports: one that delivers a single
    // report, and one that applies the marks to whoever is the local player at the time of the
    // call.
    ServerReports::getInstance().setTell(
        ServerReports::picture,
        [this](const std::string& id, const std::string& note, const ServerReports::Answer& answer) {
            tell(id, note, answer);
        },
        [this] { applyMarks(UserDetailManager::localUserId()); });
}

void UserCollectableManager::refreshCollectablesIfNeeded() {
    if (!catalogueState.refreshNeeded())
        return;
    catalogueState.onDataFetchStart();
    fetchCollectables();
}

void UserCollectableManager::fetchCollectables() {
    restGet("fetchCollectables", "/collectables/getAll", {},
            [this](const rapidjson::Document& document, bool success) { OnCollectablesFromServer(document, success); });
}

// A failure is signalled too, so listeners must check getCollectableDataState() to learn whether
// the catalogue has come.
void UserCollectableManager::OnCollectablesFromServer(const rapidjson::Document& document, bool success) {
    if (!success) {
        catalogueState.errorOccurred();
        SignalManager::onCollectablesFromServer();
        return;
    }
    if (!document.IsArray())
        return;
    // Entries that can't be read are skipped, and the others still count as a successful fetch.
    for (const rapidjson::Value& entry : document.GetArray())
        if (const auto collectable = Collectable::createFromJsonObject(entry))
            addOrUpdateCollectableInVector(collectable);
    catalogueState.successFullyFetched();
    SignalManager::onCollectablesFromServer();
}

RestAPIDataState UserCollectableManager::getCollectableDataState() const {
    return catalogueState;
}

void UserCollectableManager::invalidateAllCollectables() {
    catalogueState.markInvalid();
}

// Returns the live list and not a copy, so the caller sees later updates, and changes to it change
// the catalogue.
std::shared_ptr<UserCollectableManager::Collectables> UserCollectableManager::getCollectables() const {
    return catalogue;
}

UserCollectableManager::Collectables UserCollectableManager::getCollectablesOfType(ECollectableType type) const {
    Collectables found;
    // Compares names, because an entry stores its type as text. An entry with a type that the enum
    // lacks is therefore not found with UNKNOWN, unless its text is exactly "UNKNOWN".
    std::ranges::copy_if(*catalogue, std::back_inserter(found),
                         [&](const auto& entry) { return entry->type == ECollectableType_toString(type); });
    return found;
}

std::shared_ptr<Collectable> UserCollectableManager::getCollectableById(const std::string& id) const {
    const auto found = std::ranges::find(*catalogue, id, &Collectable::collectableId);
    return found == catalogue->end() ? nullptr : *found;
}

// An update replaces the pointer and not the contents, so whoever still holds the old entry keeps
// the old values. The entry keeps its position in the list.
void UserCollectableManager::addOrUpdateCollectableInVector(const std::shared_ptr<Collectable>& collectable) {
    const auto found = std::ranges::find(*catalogue, collectable->collectableId, &Collectable::collectableId);
    if (found == catalogue->end())
        catalogue->push_back(collectable);
    else
        *found = collectable;
}

// A link is identified by both keys in this order; the same two keys swapped make a different
// link.
void UserCollectableManager::addOrUpdateCollectableLink(const std::shared_ptr<CollectableLink>& link) {
    const auto found = std::ranges::find_if(
        links, [&](const auto& held) { return held->keyA == link->keyA && held->keyB == link->keyB; });
    if (found == links.end())
        links.push_back(link);
    else
        *found = link;
}

// A player without a state has never been fetched, so that counts as old.
void UserCollectableManager::refreshUserCollectablesIfNeeded(int64_t userId) {
    const auto state = ownedStates.find(userId);
    if (state == ownedStates.end() || state->second.refreshNeeded())
        fetchUserCollectables(userId);
}

// Fetches whatever the age of the list. The user id is captured so that the response goes to the
// player for whom it was requested, even if the local player has changed since.
void UserCollectableManager::fetchUserCollectables(int64_t userId) {
    stateOf(userId).onDataFetchStart();
    restGet("fetchUserCollectables", ownPath(userId, "getByType"), {},
            [this, userId](const rapidjson::Document& document, bool success) {
                OnUserCollectablesFromServer(document, success, userId);
            });
}

// On failure the old list stays as it is, and no signal is sent. On success the list is complete,
// marks included, before the state changes and the listeners are told.
void UserCollectableManager::OnUserCollectablesFromServer(const rapidjson::Document& document, bool success,
                                                          int64_t userId) {
    if (!success || !document.IsArray()) {
        stateOf(userId).errorOccurred();
        return;
    }
    // Empties the list in place, so those who hold it from getUserCollectables() see the new
    // records.
    clearUserCollectables(userId);
    for (const rapidjson::Value& entry : document.GetArray())
        if (const auto record = UserCollectable::createFromJsonObject(entry))
            addUserCollectable(userId, record);
    // The marks belong to the local player, so they must not be added to the list of someone else.
    if (userId == UserDetailManager::localUserId())
        applyMarks(userId);
    stateOf(userId).successFullyFetched();
    SignalManager::onUserCollectablesFromServer(userId);
}

void UserCollectableManager::clearUserCollectables(int64_t userId) {
    if (const auto list = getUserCollectables(userId))
        list->clear();
}

std::shared_ptr<UserCollectableManager::UserCollectables>
UserCollectableManager::getUserCollectables(int64_t userId) const {
    const auto found = owned.find(userId);
    return found == owned.end() ? nullptr : found->second;
}

// The type is known only to the catalogue, so records whose collectable isn't in it are left out.
// Unlike getCollectablesOfType(), this converts the text to the enum, so UNKNOWN finds all types
// that the enum lacks.
UserCollectableManager::UserCollectables
UserCollectableManager::getUserCollectablesOfType(int64_t userId, ECollectableType type) const {
    UserCollectables found;
    if (const auto list = getUserCollectables(userId))
        std::ranges::copy_if(*list, std::back_inserter(found), [&](const auto& record) {
            const auto entry = getCollectableById(record->collectableId);
            return entry && ECollectableType_fromString(entry->type) == type;
        });
    return found;
}

// The record returned is the one in the list, so a change to it, as in applyMarks(), changes what
// the player owns on the device.
std::shared_ptr<UserCollectable>
UserCollectableManager::getUserCollectableById(int64_t userId, const std::string& collectableId) const {
    if (const auto list = getUserCollectables(userId))
        for (const auto& record : *list)
            if (record->collectableId == collectableId)
                return record;
    return nullptr;
}

RestAPIDataState UserCollectableManager::makeDSForUserCollectables(int64_t userId) {
    // Must be erased first, because stateOf() keeps a state that already exists.
    ownedStates.erase(userId);
    return stateOf(userId);
}

RestAPIDataState UserCollectableManager::getDSForUserCollectables(int64_t userId) {
    return stateOf(userId);
}

// Being const, this can't use stateOf(), which would insert a state for a player who has none.
RestAPIDataState UserCollectableManager::getUserCollectableDataState(int64_t userId) const {
    const auto state = ownedStates.find(userId);
    return state == ownedStates.end() ? RestAPIDataState() : state->second;
}

void UserCollectableManager::updateDSForUserCollectbles(int64_t userId, const RestAPIDataState& state) {
    ownedStates[userId] = state;
}

void UserCollectableManager::invalidateUserCollectables(int64_t userId) {
    if (const auto state = ownedStates.find(userId); state != ownedStates.end())
        state->second.markInvalid();
}

void UserCollectableManager::addUserCollectable(int64_t userId, ECollectable collectable) {
    if (collectable != ECollectable::UNKNOWN)
        addUserCollectable(userId, ECollectable_toString(collectable));
}

void UserCollectableManager::addUserCollectable(int64_t userId, const std::string& collectableId) {
    // The first -1 stands in for the record id, which the device doesn't know, and the last is the
    // same default for the expiry time as in UserCollectable.
    if (userId != -1)
        addUserCollectable(userId, std::make_shared<UserCollectable>(-1, userId, collectableId, 1, -1));
}

// Keeps at most one record per collectable, which getUserCollectableById() relies on, as it
// returns the first match.
void UserCollectableManager::addUserCollectable(int64_t userId, const std::shared_ptr<UserCollectable>& record) {
    if (const auto held = getUserCollectableById(userId, record->collectableId)) {
        ++held->count;
        return;
    }
    // For a new player this inserts a null pointer, which must be filled before the record is
    // added.
    auto& list = owned[userId];
    if (!list)
        list = std::make_shared<UserCollectables>();
    list->push_back(record);
}

void UserCollectableManager::addUserCollectableToServer(const std::string& collectableId, ECurrencySource source) {
    if (collectableId.empty())
        return;
    const int64_t userId = UserDetailManager::localUserId();
    // Comes before the note is written, because the note holds the new total. If the player had 2,
    // the count becomes 3 and the note starts with "3,".
    addUserCollectable(userId, collectableId);
    const auto held = getUserCollectableById(userId, collectableId);
    ServerReports& reports = ServerReports::getInstance();
    // The mark is set before the report is told, so that applyMarks() can already find the
    // collectable while the requests are running.
    reports.mark(ServerReports::picture, collectableId,
                 fmt::format("{},{}", held ? held->count : 1, static_cast<int32_t>(source)));
    reports.tell(ServerReports::picture, collectableId);
}

// Reports a collectable to the server. Each report that arrives adds another copy to the player's account, so this
// first checks whether an earlier one has arrived.
void UserCollectableManager::tell(const std::string& collectableId, const std::string& note,
                                  const std::function<void(bool heard)>& answer) {
    const int64_t userId = UserDetailManager::localUserId();
    // Sends the report itself. It is kept as a function because it may run only after the server's
    // list has come, and it copies what it needs, since tell() has returned by then.
    const auto add = [this, userId, collectableId, source = readNote(note).second, answer] {
        URLParams params;
        params.addParam("collectableId", collectableId);
        params.addParam("source", ECurrencySource_toString(source));
        restReport(engine::HttpRequest::GET, "addUserCollectable", ownPath(userId, "add"), params,
                   [this, answer](const rapidjson::Document& document, bool success) {
                       answer(success);
                       OnCollectableAddedToServer(document, success);
                   });
    };
    restGet(
        "fetchUserCollectables", ownPath(userId, "getByType"), {},
        [collectableId, wanted = readNote(note).first, answer, add](const rapidjson::Document& document, bool success) {
            // Without the list it can't be known whether an earlier report has arrived, so nothing
            // is added and the answer is that this one wasn't heard.
            if (!success || !document.IsArray())
                return answer(false);
            // Stays 0 if the server's list doesn't contain the collectable, so a first copy is
            // always reported.
            int64_t known = 0;
            for (const rapidjson::Value& entry : document.GetArray())
                if (const auto record = UserCollectable::createFromJsonObject(entry);
                    record && record->collectableId == collectableId)
                    known = record->count;
            // With a note for 3 copies, a server count of 3 means that the report arrived earlier,
            // so it is only confirmed. A count of 2 means that it is still outstanding, so it is
            // sent.
            if (known >= wanted)
                answer(true);
            else
                add();
        });
}

// Raises each count to at least the marked total. With 3 marked, a count of 2 becomes 3 and a
// count of 4 stays. Since it takes the maximum instead of adding, applying the marks repeatedly
// changes nothing more.
void UserCollectableManager::applyMarks(int64_t userId) {
    for (const auto& [id, note] : ServerReports::getInstance().all(ServerReports::picture)) {
        const int64_t count = readNote(note).first;
        if (const auto held = getUserCollectableById(userId, id))
            held->count = std::max<int64_t>(held->count, count);
        else
            addUserCollectable(userId, std::make_shared<UserCollectable>(-1, userId, id, count, -1));
    }
}

// The response isn't read. The whole list is fetched again instead, which replaces the device's
// own record with the server's.
void UserCollectableManager::OnCollectableAddedToServer(const rapidjson::Document&, bool success) {
    if (success)
        fetchUserCollectables(UserDetailManager::localUserId());
}

RestAPIDataState& UserCollectableManager::stateOf(int64_t userId) {
    // Creates the state only if there is none. The reference stays valid while other players are
    // added, but not after makeDSForUserCollectables() has erased the entry.
    return ownedStates.try_emplace(userId, RestAPIDataState::USER_COLLECTABLES_V1, ownedRefreshMs).first->second;
}

} // namespace dep_collectables
