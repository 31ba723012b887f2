/*
 * Keeps each player's equipped collectables in memory, along with a state that tells when to fetch
 * them again. A choice by the local player goes into memory, is marked in ServerReports and is
 * then sent. A server answer replaces the player's list, after which the marks are applied on top
 * so that unreported choices survive. If a fetch fails, the old list stays, or the local player's
 * file fills an empty one.
 */
#include "app_core/account/UserSelectionDataManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionLocalDataUtils.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/http/ServerReports.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"
#include "engine/http/HttpRequest.h"

namespace {

// 300,000 ms, so five minutes.
constexpr int64_t refreshMs = 5 * 60 * 1000;

// Both numbers must be at least 1. This keeps out records without a real place or item, such as
// type -1 or item 0.
bool isChoice(EUserSelectionType type, int32_t selectionId) {
    return static_cast<int32_t>(type) >= 1 && selectionId >= 1;
}

} // namespace

UserSelectionDataManager& UserSelectionDataManager::getInstance() {
    static UserSelectionDataManager instance;
    return instance;
}

UserSelectionDataManager::UserSelectionDataManager()
    : restorations(SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
          // Other data types use this signal too, and a restoration also emits it before its data
          // is ready.
          if (state.dataType != RestAPIDataState::USER_RESTORE || !state.isDataReady())
              return;
          // Drop selections that haven't been reported yet. Otherwise they would override those of the restored
          // account.
          for (const auto& [place, item] : ServerReports::getInstance().all(ServerReports::selection))
              ServerReports::getInstance().drop(ServerReports::selection, place);
          // Start with a new state, so that SessionData repeats the request if it's lost.
          makeDSForUserSelections(UserDetailManager::localUserId());
          fetchUserSelections(UserDetailManager::localUserId());
      })) {
    // Registers how ServerReports sends one selection and how it puts the marked ones back into
    // memory. The callbacks capture this, which is fine for a singleton that lives until the
    // program ends.
    ServerReports::getInstance().setTell(
        ServerReports::selection,
        [this](const std::string& place, const std::string& item, const ServerReports::Answer& answer) {
            URLParams params;
            // The place is the number of the EUserSelectionType as text, and the item is the
            // collectable's id, just as addOrUpdateUserSelectionToServer() marked them.
            params.addParam("selectionType", place);
            params.addParam("selectionId", item);
            restReport(engine::HttpRequest::GET, "addOrUpdateUserSelection",
                       Utils::string_format("/userSelection/%ld/addOrUpdate", UserDetailManager::localUserId()), params,
                       [this, answer](const rapidjson::Document& document, bool success) {
                           // Passes the outcome to ServerReports, which keeps track of the
                           // selections still to be reported.
                           answer(success);
                           OnUserSelectionAddedToServer(document, success);
                       });
        },
        [this] { applyMarks(UserDetailManager::localUserId()); });
}

std::shared_ptr<UserSelection> UserSelectionDataManager::getUserSelectionByType(int64_t userId,
                                                                                EUserSelectionType type) const {
    const auto player = selections.find(userId);
    if (player == selections.end())
        return nullptr;
    const auto found = std::ranges::find(player->second, type, &UserSelection::selectionType);
    return found == player->second.end() ? nullptr : *found;
}

// Copies the list but not the records, so later changes to a record are visible in lists returned
// earlier.
UserSelectionDataManager::Selections UserSelectionDataManager::getAllUserSelectionsFromMemory(int64_t userId) const {
    const auto player = selections.find(userId);
    return player == selections.end() ? Selections{} : player->second;
}

void UserSelectionDataManager::addOrUpdateUserSelectionInMemory(const std::shared_ptr<UserSelection>& selection) {
    if (!selection || !isChoice(selection->selectionType, selection->selectionId))
        return;
    // Changing the record in place keeps the server's id for it. If record 70 holds item 5 and the
    // player picks 9, it becomes record 70 with item 9, even though the new selection carries the
    // id -1.
    if (const auto worn = getUserSelectionByType(selection->userId, selection->selectionType))
        worn->selectionId = selection->selectionId;
    else
        selections[selection->userId].push_back(selection);
}

void UserSelectionDataManager::addOrUpdateUserSelectionInMemory(EUserSelectionType type, int32_t selectionId) {
    addOrUpdateUserSelectionInMemory(
        std::make_shared<UserSelection>(-1, UserDetailManager::localUserId(), type, selectionId));
}

void UserSelectionDataManager::addOrUpdateUserSelectionToServer(EUserSelectionType type, int32_t selectionId) {
    if (!isChoice(type, selectionId))
        return;
    // Memory comes first, so the choice shows at once. The mark must be set before the report
    // starts, so that a list arriving in the meantime can't undo the choice.
    addOrUpdateUserSelectionInMemory(type, selectionId);
    const std::string place = std::to_string(static_cast<int32_t>(type));
    ServerReports::getInstance().mark(ServerReports::selection, place, std::to_string(selectionId));
    ServerReports::getInstance().tell(ServerReports::selection, place);
}

void UserSelectionDataManager::applyMarks(int64_t userId) {
    // Marks carry no user id and belong to the local player, so they must not be applied to anyone
    // else's list. Ids below 1 stand for no player.
    if (userId < 1 || userId != UserDetailManager::localUserId())
        return;
    // Reverses the std::to_string calls that made the marks: place "2" with item "41" equips item
    // 41 in place 2.
    for (const auto& [place, item] : ServerReports::getInstance().all(ServerReports::selection))
        addOrUpdateUserSelectionInMemory(static_cast<EUserSelectionType>(std::stoi(place)), std::stoi(item));
}

void UserSelectionDataManager::refreshUserSelectionsIfNeeded(int64_t userId) {
    const auto state = states.find(userId);
    // No state means that the player's selections were never requested.
    if (state == states.end() || state->second.refreshNeeded())
        fetchUserSelections(userId);
}

void UserSelectionDataManager::fetchUserSelections(int64_t userId) {
    stateOf(userId).onDataFetchStart();
    restGet("fetchUserSelections", Utils::string_format("/userSelection/%ld/getByType", userId), {},
            [this, userId](const rapidjson::Document& document, bool success) {
                OnUserSelectionsFromServer(document, success, userId);
            });
}

void UserSelectionDataManager::OnUserSelectionsFromServer(const rapidjson::Document& document, bool success,
                                                          int64_t userId) {
    // The old list isn't cleared here, so a failed refresh loses nothing. The marks come after the
    // file because they are the newer choices.
    if (!success || !document.IsArray()) {
        if (userId == UserDetailManager::localUserId())
            extractUserSelectionsFromLocalFile(userId);
        applyMarks(userId);
        stateOf(userId).errorOccurred();
        return;
    }
    // Adding only replaces or appends, so without clearing, a place that the server no longer
    // lists would stay filled.
    clearUserSelections(userId);
    // Skips rejected entries and those of other players. If two entries name the same place, the
    // later item wins.
    for (const rapidjson::Value& entry : document.GetArray())
        if (const auto selection = UserSelection::createFromJsonObject(entry); selection && selection->userId == userId)
            addOrUpdateUserSelectionInMemory(selection);
    // Must precede the signal, so that listeners read the list with the player's own unreported
    // choices in it.
    applyMarks(userId);
    stateOf(userId).successFullyFetched();
    SignalManager::onUserSelectionsFromServer(userId);
}

// Has nothing to do, because the choice is already in memory and the sending callback has passed
// on the outcome.
void UserSelectionDataManager::OnUserSelectionAddedToServer(const rapidjson::Document&, bool) {}

void UserSelectionDataManager::clearUserSelections(int64_t userId) {
    if (const auto player = selections.find(userId); player != selections.end())
        player->second.clear();
}

void UserSelectionDataManager::extractUserSelectionsFromLocalFile(int64_t userId) {
    // Selections in memory take precedence over the file.
    if (!getAllUserSelectionsFromMemory(userId).empty())
        return;
    // Null entries are ignored when added. Each record is stored under the user id it contains,
    // not under the one passed in.
    for (const auto& selection :
         UserSelection::createVectorFromJsonObject(UserSelectionLocalDataUtils::extractFromFile()))
        addOrUpdateUserSelectionInMemory(selection);
}

void UserSelectionDataManager::saveUserSelectionToLocalFile(int64_t userId) {
    const Selections worn = getAllUserSelectionsFromMemory(userId);
    // An empty list isn't written, so it can't replace selections saved earlier.
    if (!worn.empty())
        UserSelectionLocalDataUtils::saveToFile(UserSelection::getJsonStringFromVector(worn));
}

RestAPIDataState UserSelectionDataManager::makeDSForUserSelections(int64_t userId) {
    // try_emplace in stateOf() keeps an existing state, so the old one has to go first.
    states.erase(userId);
    return stateOf(userId);
}

RestAPIDataState UserSelectionDataManager::getDSForUserSelections(int64_t userId) {
    return stateOf(userId);
}

void UserSelectionDataManager::updateDSForUserSelections(int64_t userId, const RestAPIDataState& state) {
    states[userId] = state;
}

void UserSelectionDataManager::invalidateUserSelections(int64_t userId) {
    // Without a state there is nothing to mark, since the next refreshUserSelectionsIfNeeded()
    // fetches anyway.
    if (const auto state = states.find(userId); state != states.end())
        state->second.markInvalid();
}

RestAPIDataState& UserSelectionDataManager::stateOf(int64_t userId) {
    // Creates the state only if the player has none. The reference stays valid while other players
    // are added, because std::map doesn't move its elements, but not after
    // makeDSForUserSelections() erases this one.
    return states.try_emplace(userId, RestAPIDataState::USER_SELECTIONS, refreshMs).first->second;
}
