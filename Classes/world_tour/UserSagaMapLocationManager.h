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

// How far the player has come on the world tour: one record for his place on the path and one for the event that he
// plays. What is on the device counts until the server has answered the newest change, also after a restart. Main
// thread only.
class UserSagaMapLocationManager {
public:
    using RecordPtr = std::shared_ptr<UserSagaMapLocationInfo>;
    using Records = std::vector<RecordPtr>;

    static UserSagaMapLocationManager& getInstance();

    // Null where he never was.
    RecordPtr getCurrentPathLocation() const { return currentPathLocation; }
    RecordPtr getCurrentEventLocation() const { return currentEventLocation; }
    RecordPtr getUserSagaMapLocationInfo(int64_t locationId) const;
    RecordPtr getUserSagaMapLocationInfoByUID(int64_t recordId) const;
    // -1 without a record.
    int64_t getPointsCollectedForLocation(int64_t locationId) const;
    // The path's record first.
    Records getAllUserLocations() const;
    Records getAllUnlockedLocations() const;
    Records getAllActiveUserLocations() const;
    // Passed on the path, or its reward is collected.
    bool isUserLocationComplete(int64_t locationId) const;
    // They came once. A refresh that fails takes nothing away.
    bool isUserDataReady() const { return locationsDataState.hasCome(); }
    bool isUserDataFetching() const { return locationsDataState.isFetching; }

    void refreshUserSagaMapLocationsFromServerIfNeeded();
    void fetchUserSagaMapLocationInfos();

    // Moves the player on: points complete a place, a collected reward opens the next one, events begin anew.
    void checkAndUpdateAllUserLocationStates();
    void checkAndUpdateUserLocationState(const RecordPtr& record);

    void updateUserSagaMapLocation(int64_t locationId, int64_t points, ESagaMapUserLocationState state);
    void addPointsForLocation(int64_t locationId, int64_t delta);
    void onUserRewardCollection(int64_t locationId);
    void updateUserSagaMapLocationByID(int64_t recordId, int64_t locationId, ESagaMapLocationType locationType,
                                       int64_t points, ESagaMapUserLocationState state, int64_t extensionApplyTime,
                                       int64_t endTime);
    // More time for an event, from now on.
    void addExtensionPack(int64_t locationId);
    RecordPtr createUserSagaMapLocationInfo(int64_t locationId);
    void setUserLocation(const RecordPtr& record, bool keepExistingPath);

    // Remembers that the player has paid for more time. The next event that needs it gets it.
    void addPaidExtension();
    // Another player uses the device: nothing of the former one's stays.
    void forgetPlayer();
    // Before another account of his is restored: where he had come further counts.
    void markPlaces() const;

private:
    UserSagaMapLocationManager();

    void OnUserSagaMapLocationsFromServer(const rapidjson::Document& document, bool success);
    void OnSingleUserSagaMapLocationFromServer(const rapidjson::Document& document, bool success);
    void forgetAnswers();
    void onUserSagaMapLocationInfoChanged();
    // Marks it for the server and tells it.
    void send(const UserSagaMapLocationInfo& record, ESagaMapLocationType type);
    void tell(ESagaMapLocationType type, const std::string& note, const std::function<void(bool heard)>& answer);
    void takeAnswer(const RecordPtr& record, ESagaMapLocationType type);

    void advanceOnPath();
    void openOrRestartEvents(int64_t now);
    void applyPaidExtension();

    RecordPtr currentPathLocation;
    RecordPtr currentEventLocation;
    RestAPIDataState locationsDataState;
    ScopedConnection restorations;
};
