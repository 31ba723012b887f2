#pragma once

#include "Classes/world_tour/ESagaMapLocationReleaseState.h"
#include "Classes/world_tour/ESagaMapLocationType.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct TimeExtensionByPackSpecs;

// One place of the world tour, as the configuration has it. Times are seconds by the server's clock; after the end of
// an event a grace period follows, in which the player may collect his prize or buy more time.
class SagaMapLocationInfo {
public:
    static std::shared_ptr<SagaMapLocationInfo> createObject();
    // Null when something required is missing or of another type. A value that is no object throws.
    static std::shared_ptr<SagaMapLocationInfo> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void init() { setDefaultValues(); }
    void setDefaultValues() { *this = {}; }

    // These take the server's time in milliseconds, and are false while it is unknown. The start itself is excluded.
    bool isStartEndTimeValid(int64_t serverMs) const;
    bool isGracePeriodRunning(int64_t serverMs) const;
    // Either of the two.
    bool isActiveWRTTime(int64_t serverMs) const;
    bool extensionPackOfferDurationValid(int64_t serverMs) const;

    // In the player's language.
    std::string getVisibleName() const;
    std::string getVisibleNameCaps() const;
    // Until the end; negative after it.
    int64_t getRemainingTime() const;
    bool hasExtensionPack() const;
    // Seconds that a pack adds; 0 without one.
    int64_t getPackExtensionPeriod() const;

    int64_t locationId = -1;
    ESagaMapLocationType locationType = ESagaMapLocationType::PATH;
    ESagaMapLocationReleaseState releaseState = ESagaMapLocationReleaseState::RELEASED;
    std::string enumName;
    int64_t startTime = 0;
    int64_t endTime = 0;
    int64_t gracePeriodAfterEventEnd = 0;
    std::string displayName;
    std::string displayNameCaps;
    // From the middle of the map.
    float coordinateX = -100;
    float coordinateY = -100;
    // The location's own package. The path is relative to the writable directory.
    std::string assetsZIPURL;
    std::string assetsVersionURL;
    std::string assetsLocalStoragePath;
    // Travel points.
    int64_t pointsRequiredToComplete = 100;
    int64_t pointsRequiredForParticipationReward = 10;
    std::vector<GenericPrize> completionRewards;
    std::vector<GenericPrize> participationPrizes;
    // May be null.
    std::shared_ptr<TimeExtensionByPackSpecs> timeExtensionPackSpecs;
};
