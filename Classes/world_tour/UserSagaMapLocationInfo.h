#pragma once

#include "Classes/world_tour/ESagaMapLocationType.h"
#include "Classes/world_tour/ESagaMapUserLocationState.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// How far the player has come at one place of the world tour. Times are seconds by the server's clock.
class UserSagaMapLocationInfo {
public:
    UserSagaMapLocationInfo() = default;
    UserSagaMapLocationInfo(int64_t recordId, int64_t user, int64_t location, ESagaMapLocationType type, int64_t points,
                            int64_t end, ESagaMapUserLocationState state, int64_t extensionApplyTime)
        : userSagaMapLocationInfoId(recordId), userId(user), locationId(location), locationType(type),
          pointsCollected(points), endTime(end), packExtensionApplyTime(extensionApplyTime), progressState(state) {}

    // Null when a member is missing or of another type. A value that is no object throws.
    static std::shared_ptr<UserSagaMapLocationInfo> createFromJsonObject(const rapidjson::Value& json);

    // The server's; -1 until it has stored the record.
    int64_t userSagaMapLocationInfoId = -1;
    int64_t userId = -1;
    int64_t locationId = -1;
    ESagaMapLocationType locationType = ESagaMapLocationType::PATH;
    // Travel points.
    int64_t pointsCollected = 0;
    // Of the run of the event that it belongs to.
    int64_t endTime = -1;
    // When the player got more time for the event; 0 for never.
    int64_t packExtensionApplyTime = 0;
    ESagaMapUserLocationState progressState = ESagaMapUserLocationState::LOCKED;
};
