#pragma once

#include "Classes/world_tour/ESagaMapLocationReleaseState.h"
#include "Classes/world_tour/ESagaMapLocationType.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct TimeExtensionByPackSpecs;

// A location of the world tour, as configured. Times are in seconds since 1970, by the server's clock. An event is
// followed by a grace period, in which players can collect their prize or buy more time.
class SagaMapLocationInfo {
public:
    static std::shared_ptr<SagaMapLocationInfo> createObject();
    // Returns null if a required member is missing or has the wrong type. Throws if the value isn't an object.
    static std::shared_ptr<SagaMapLocationInfo> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void init() { setDefaultValues(); }
    void setDefaultValues() { *this = {}; }

    // Returns whether the event is running, without its grace period. `serverMs` is the server's time in milliseconds.
    // If it's unknown (0), this and the next three functions return false. An event begins one second after its start
    // time.
    bool isStartEndTimeValid(int64_t serverMs) const;
    bool isGracePeriodRunning(int64_t serverMs) const;
    // Returns true during the event and its grace period.
    bool isActiveWRTTime(int64_t serverMs) const;
    bool extensionPackOfferDurationValid(int64_t serverMs) const;

    // These return the name in the player's language.
    std::string getVisibleName() const;
    std::string getVisibleNameCaps() const;
    // Seconds until the event's end, negative afterwards.
    int64_t getRemainingTime() const;
    bool hasExtensionPack() const;
    // Seconds that an extension pack adds, or 0 if there is none.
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
    // The location's position, relative to the middle of the map.
    float coordinateX = -100;
    float coordinateY = -100;
    // Where to download the location's own assets, and where to store them, relative to the writable directory.
    std::string assetsZIPURL;
    std::string assetsVersionURL;
    std::string assetsLocalStoragePath;
    // How many travel points the rewards for completing the location and for taking part require.
    int64_t pointsRequiredToComplete = 100;
    int64_t pointsRequiredForParticipationReward = 10;
    std::vector<GenericPrize> completionRewards;
    std::vector<GenericPrize> participationPrizes;
    // How players can extend the event with a purchase. Null if they can't.
    std::shared_ptr<TimeExtensionByPackSpecs> timeExtensionPackSpecs;
};
