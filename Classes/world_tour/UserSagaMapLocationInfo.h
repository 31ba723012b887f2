#pragma once

#include "Classes/world_tour/ESagaMapLocationType.h"
#include "Classes/world_tour/ESagaMapUserLocationState.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// The player's progress at one location of the world tour. Times are in seconds since 1970, by the server's clock.
class UserSagaMapLocationInfo {
public:
    UserSagaMapLocationInfo() = default;
    UserSagaMapLocationInfo(int64_t recordId, int64_t user, int64_t location, ESagaMapLocationType type, int64_t points,
                            int64_t end, ESagaMapUserLocationState state, int64_t extensionApplyTime)
        : userSagaMapLocationInfoId(recordId), userId(user), locationId(location), locationType(type),
          pointsCollected(points), endTime(end), packExtensionApplyTime(extensionApplyTime), progressState(state) {}

    // Returns null if a member is missing or has the wrong type. Throws if the value isn't an object.
    static std::shared_ptr<UserSagaMapLocationInfo> createFromJsonObject(const rapidjson::Value& json);

    // The server's id of the record, or -1 until it's stored there.
    int64_t userSagaMapLocationInfoId = -1;
    int64_t userId = -1;
    int64_t locationId = -1;
    ESagaMapLocationType locationType = ESagaMapLocationType::PATH;
    // The travel points that the player has gained here.
    int64_t pointsCollected = 0;
    // Events can run several times. This is the end of the run in which the player made this progress.
    int64_t endTime = -1;
    // When the player's extension of the event began, or 0.
    int64_t packExtensionApplyTime = 0;
    ESagaMapUserLocationState progressState = ESagaMapUserLocationState::LOCKED;
};
