#pragma once

#include "app_core/account/UserSelection.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"

#include <map>

// What players wear on their profiles: one collectable for each place. The local player's choices show at once, hold
// until the server has heard of them, and are kept in a file for a start without it. Main thread only.
class UserSelectionDataManager {
public:
    using Selections = std::vector<std::shared_ptr<UserSelection>>;

    static UserSelectionDataManager& getInstance();

    // Null when the place is free.
    std::shared_ptr<UserSelection> getUserSelectionByType(int64_t userId, EUserSelectionType type) const;
    Selections getAllUserSelectionsFromMemory(int64_t userId) const;

    // An item that is worn already keeps its record and changes only its id.
    void addOrUpdateUserSelectionInMemory(const std::shared_ptr<UserSelection>& selection);
    void addOrUpdateUserSelectionInMemory(EUserSelectionType type, int32_t selectionId);
    // Equips the local player and tells the server.
    void addOrUpdateUserSelectionToServer(EUserSelectionType type, int32_t selectionId);

    void refreshUserSelectionsIfNeeded(int64_t userId);
    void fetchUserSelections(int64_t userId);
    void OnUserSelectionsFromServer(const rapidjson::Document& document, bool success, int64_t userId);
    void OnUserSelectionAddedToServer(const rapidjson::Document& document, bool success);
    void clearUserSelections(int64_t userId);

    // Reads the file only when nothing is known about the player; writes it only when something is.
    void extractUserSelectionsFromLocalFile(int64_t userId);
    void saveUserSelectionToLocalFile(int64_t userId);

    // Copies: store a changed one with updateDSForUserSelections.
    RestAPIDataState makeDSForUserSelections(int64_t userId);
    RestAPIDataState getDSForUserSelections(int64_t userId);
    void updateDSForUserSelections(int64_t userId, const RestAPIDataState& state);
    void invalidateUserSelections(int64_t userId);

private:
    UserSelectionDataManager();

    RestAPIDataState& stateOf(int64_t userId);
    void applyMarks(int64_t userId);

    std::map<int64_t, Selections> selections;
    std::map<int64_t, RestAPIDataState> states;
    ScopedConnection restorations;
};
