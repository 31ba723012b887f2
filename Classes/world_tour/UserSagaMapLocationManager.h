#pragma once

#include "Classes/world_tour/ESagaMapLocationType.h"
#include "Classes/world_tour/ESagaMapUserLocationState.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class SagaMapLocationInfo;
class UserSagaMapLocationInfo;

// The player's progress on the world tour: one record for their location on the path and one for their current event.
// Until the server has confirmed the latest change, the records on the device take precedence, also after a restart.
// Main thread only.
class UserSagaMapLocationManager {
public:
    using RecordPtr = std::shared_ptr<UserSagaMapLocationInfo>;
    using Records = std::vector<RecordPtr>;

    static UserSagaMapLocationManager& getInstance();

    // Return null if the player has no record for the path, the event, the location or the record id.
    RecordPtr getCurrentPathLocation() const { return currentPathLocation; }
    RecordPtr getCurrentEventLocation() const { return currentEventLocation; }
    RecordPtr getUserSagaMapLocationInfo(int64_t locationId) const;
    RecordPtr getUserSagaMapLocationInfoByUID(int64_t recordId) const;
    // Returns the player's travel points at the location, or -1 if they have no record there.
    int64_t getPointsCollectedForLocation(int64_t locationId) const;
    // These three return the player's records: first the one for the path, then the one for the event, if there are
    // any.
    Records getAllUserLocations() const;
    Records getAllUnlockedLocations() const;
    Records getAllActiveUserLocations() const;
    // Returns true if the player has passed the location on the path or collected its reward.
    bool isUserLocationComplete(int64_t locationId) const;
    // Returns true once the records have been fetched, even if a later refresh fails.
    bool isUserDataReady() const { return locationsDataState.hasCome(); }
    bool isUserDataFetching() const { return locationsDataState.isFetching; }
    // Returns true if the records are still missing, and a world tour is running or might be.
    bool isUserDataAwaited() const;

    // Returns true if the world tour is running and the records are missing or old.
    bool isRefreshNeeded() const;
    void refreshUserSagaMapLocationsFromServerIfNeeded();
    void fetchUserSagaMapLocationInfos();

    // Updates the progress: enough points complete a location, a collected reward opens the next one, and events
    // restart.
    void checkAndUpdateAllUserLocationStates();
    void checkAndUpdateUserLocationState(const RecordPtr& record);

    void updateUserSagaMapLocation(int64_t locationId, int64_t points, ESagaMapUserLocationState state);
    void addPointsForLocation(int64_t locationId, int64_t delta);
    void onUserRewardCollection(int64_t locationId);
    void updateUserSagaMapLocationByID(int64_t recordId, int64_t locationId, ESagaMapLocationType locationType,
                                       int64_t points, ESagaMapUserLocationState state, int64_t extensionApplyTime,
                                       int64_t endTime);
    // Extends an event for this player. The extension begins now.
    void addExtensionPack(int64_t locationId);
    RecordPtr createUserSagaMapLocationInfo(int64_t locationId);
    void setUserLocation(const RecordPtr& record, bool keepExistingPath);

    // Stores that the player has paid for more time. It's added to the next event that needs it.
    void addPaidExtension();
    // Removes the player's progress from memory. Call it when the device changes to another account.
    void forgetPlayer();
    // Call it before the data of another account of the player is restored. It stores the current progress, so that the
    // more advanced progress of the two accounts is kept.
    void markPlaces() const;

private:
    UserSagaMapLocationManager();

    void OnUserSagaMapLocationsFromServer(const rapidjson::Document& document, bool success);
    void OnSingleUserSagaMapLocationFromServer(const rapidjson::Document& document, bool success);
    void forgetAnswers();
    void onUserSagaMapLocationInfoChanged();
    // Stores that the server doesn't know this record yet, and sends it.
    void send(const UserSagaMapLocationInfo& record, ESagaMapLocationType type);
    // Sends a record to the server. `note` is the record as a string, as ServerReports has stored it. Calls `answer`
    // with true if the server has received it.
    void tell(ESagaMapLocationType type, const std::string& note, const std::function<void(bool heard)>& answer);
    void takeAnswer(const RecordPtr& record, ESagaMapLocationType type);

    void advanceOnPath();
    void openOrRestartEvents(int64_t now);
    void applyPaidExtension();

    // Stores the rewards that the player has earned at their event so far, so that payEventRewards() can pay them
    // later.
    void storeEventRewards() const;
    // Pays the stored rewards of events whose grace period is over.
    void payEventRewards();
    // Deletes the stored rewards of this record's event. Call it if the player has collected them.
    void dropEventRewards(const UserSagaMapLocationInfo& record) const;

    RecordPtr currentPathLocation;
    RecordPtr currentEventLocation;
    RestAPIDataState locationsDataState;
    ScopedConnection restorations;
};
