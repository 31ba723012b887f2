#pragma once

#include "app_core/account/UserSelection.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"

#include <map>

// The collectables that players have equipped on their profiles, one for each place. The local player's choices take
// effect immediately, and override the server's data until the server has accepted them. They are also saved on the
// device, for starting without the server. Main thread only.
class UserSelectionDataManager {
public:
    using Selections = std::vector<std::shared_ptr<UserSelection>>;

    static UserSelectionDataManager& getInstance();

    // Null if the place is empty.
    std::shared_ptr<UserSelection> getUserSelectionByType(int64_t userId, EUserSelectionType type) const;
    Selections getAllUserSelectionsFromMemory(int64_t userId) const;

    // If the place is already filled, its record is kept and only the collectable's id changes.
    void addOrUpdateUserSelectionInMemory(const std::shared_ptr<UserSelection>& selection);
    void addOrUpdateUserSelectionInMemory(EUserSelectionType type, int32_t selectionId);
    // Equips the local player with a collectable and reports it to the server.
    void addOrUpdateUserSelectionToServer(EUserSelectionType type, int32_t selectionId);

    void refreshUserSelectionsIfNeeded(int64_t userId);
    void fetchUserSelections(int64_t userId);
    void OnUserSelectionsFromServer(const rapidjson::Document& document, bool success, int64_t userId);
    void OnUserSelectionAddedToServer(const rapidjson::Document& document, bool success);
    void clearUserSelections(int64_t userId);

    // Reads only if the player has no selections in memory, and saves only if they have some.
    void extractUserSelectionsFromLocalFile(int64_t userId);
    void saveUserSelectionToLocalFile(int64_t userId);

    // These return a copy of the state that tracks when the player's selections were fetched. makeDSForUserSelections()
    // resets it first. To store a changed copy, call updateDSForUserSelections().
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
