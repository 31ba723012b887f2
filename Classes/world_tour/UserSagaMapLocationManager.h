#pragma once

#include <cstdint>
#include <memory>

class UserSagaMapLocationInfo;

// How far the player has come at each location. Main thread only.
class UserSagaMapLocationManager {
public:
    static UserSagaMapLocationManager& getInstance();

    void refreshUserSagaMapLocationsFromServerIfNeeded();
    // Null where he never was.
    std::shared_ptr<UserSagaMapLocationInfo> getUserSagaMapLocationInfo(int64_t locationId) const;
};
