#include "Classes/world_tour/SagaMapLocationInfo.h"

#include "Classes/store/TimeExtensionByPackSpecs.h"
#include "app_core/events/GameClock.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Log.h"

namespace {

constexpr const char* decimalPoint = ": write 420.0, not 420";

// Reads a coordinate. Returns false if it's missing or isn't written with a decimal point.
bool readCoordinate(const rapidjson::Value& json, float& out, const char* key) {
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || !member->value.IsFloat())
        return false;
    out = member->value.GetFloat();
    return true;
}

std::vector<GenericPrize> readPrizes(const rapidjson::Value& json, const char* key) {
    std::vector<GenericPrize> prizes;
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || !member->value.IsArray())
        return prizes;
    for (const rapidjson::Value& prize : member->value.GetArray())
        prizes.push_back(GenericPrize::createFromJsonObject(prize));
    return prizes;
}

} // namespace

std::shared_ptr<SagaMapLocationInfo> SagaMapLocationInfo::createObject() {
    return std::make_shared<SagaMapLocationInfo>();
}

std::shared_ptr<SagaMapLocationInfo> SagaMapLocationInfo::createFromJsonObject(const rapidjson::Value& json) {
    auto location = createObject();
    return location->populateFromJson(json) ? location : nullptr;
}

bool SagaMapLocationInfo::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    int32_t type = 0;
    std::string release;
    bool isComplete = true;
    const auto read = [&](auto extract, auto& out, const char* key, const char* hint = "") {
        if (extract(json, out, key))
            return;
        isComplete = false;
        engine::warn("World Tour: location %ld is left out, since its \"%s\" is missing or has the wrong type%s",
                     locationId, key, hint);
    };
    read(ZvJsonUtils::extractInt64FromJson, locationId, "locationId");
    read(ZvJsonUtils::extractInt32FromJson, type, "locationType");
    read(ZvJsonUtils::extractStringFromJson, release, "releaseState");
    read(ZvJsonUtils::extractStringFromJson, enumName, "enumName");
    read(ZvJsonUtils::extractInt64FromJson, startTime, "startTime");
    read(ZvJsonUtils::extractInt64FromJson, endTime, "endTime");
    read(ZvJsonUtils::extractStringFromJson, displayName, "displayName");
    read(ZvJsonUtils::extractStringFromJson, displayNameCaps, "displayNameCaps");
    read(readCoordinate, coordinateX, "coordinateX", decimalPoint);
    read(readCoordinate, coordinateY, "coordinateY", decimalPoint);
    read(ZvJsonUtils::extractStringFromJson, assetsZIPURL, "assetsZIPURL");
    read(ZvJsonUtils::extractStringFromJson, assetsVersionURL, "assetsVersionURL");
    read(ZvJsonUtils::extractStringFromJson, assetsLocalStoragePath, "assetsLocalStoragePath");
    read(ZvJsonUtils::extractInt64FromJson, pointsRequiredToComplete, "pointsRequiredToComplete");
    read(ZvJsonUtils::extractInt64FromJson, pointsRequiredForParticipationReward,
         "pointsRequiredForParticipationReward");
    read(ZvJsonUtils::extractInt64FromJson, gracePeriodAfterEventEnd, "gracePeriodAfterEventEnd");
    locationType = static_cast<ESagaMapLocationType>(type);
    releaseState = ESagaMapLocationReleaseState_fromString(release);
    completionRewards = readPrizes(json, "completionRewards");
    participationPrizes = readPrizes(json, "participationPrizes");
    if (const auto pack = json.FindMember("timeExtensionPackSpecs"); pack != json.MemberEnd() && pack->value.IsObject())
        timeExtensionPackSpecs = TimeExtensionByPackSpecs::createFromJsonObject(pack->value);
    return isComplete;
}

bool SagaMapLocationInfo::isStartEndTimeValid(int64_t serverMs) const {
    const int64_t now = serverMs / 1000;
    return serverMs >= 1 && startTime < now && now < endTime;
}

bool SagaMapLocationInfo::isGracePeriodRunning(int64_t serverMs) const {
    const int64_t now = serverMs / 1000;
    return serverMs >= 1 && startTime < now && endTime <= now && now < endTime + gracePeriodAfterEventEnd;
}

bool SagaMapLocationInfo::isActiveWRTTime(int64_t serverMs) const {
    const int64_t now = serverMs / 1000;
    return serverMs >= 1 && startTime < now && now < endTime + gracePeriodAfterEventEnd;
}

bool SagaMapLocationInfo::extensionPackOfferDurationValid(int64_t serverMs) const {
    return timeExtensionPackSpecs && isGracePeriodRunning(serverMs) &&
           serverMs / 1000 < endTime + timeExtensionPackSpecs->periodToOfferExtensionPack;
}

std::string SagaMapLocationInfo::getVisibleName() const {
    return translated(displayName);
}

std::string SagaMapLocationInfo::getVisibleNameCaps() const {
    return translated(displayNameCaps);
}

int64_t SagaMapLocationInfo::getRemainingTime() const {
    return GameClock::secondsUntil(endTime);
}

bool SagaMapLocationInfo::hasExtensionPack() const {
    return timeExtensionPackSpecs && timeExtensionPackSpecs->packExtensionPeriod > 0 &&
           !timeExtensionPackSpecs->inAppProductID.empty() && timeExtensionPackSpecs->periodToOfferExtensionPack > 0;
}

int64_t SagaMapLocationInfo::getPackExtensionPeriod() const {
    return hasExtensionPack() ? timeExtensionPackSpecs->packExtensionPeriod : 0;
}
