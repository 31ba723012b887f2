#include "Classes/world_tour/SagaMapLocationInfo.h"

#include "Classes/store/TimeExtensionByPackSpecs.h"
#include "app_core/events/GameClock.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/ZvJsonUtils.h"

namespace {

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
    // Read all members before checking the results, so that one invalid member doesn't keep the others from being read.
    const bool read[] = {
        ZvJsonUtils::extractInt64FromJson(json, locationId, "locationId"),
        ZvJsonUtils::extractInt32FromJson(json, type, "locationType"),
        ZvJsonUtils::extractStringFromJson(json, release, "releaseState"),
        ZvJsonUtils::extractStringFromJson(json, enumName, "enumName"),
        ZvJsonUtils::extractInt64FromJson(json, startTime, "startTime"),
        ZvJsonUtils::extractInt64FromJson(json, endTime, "endTime"),
        ZvJsonUtils::extractStringFromJson(json, displayName, "displayName"),
        ZvJsonUtils::extractStringFromJson(json, displayNameCaps, "displayNameCaps"),
        readCoordinate(json, coordinateX, "coordinateX"),
        readCoordinate(json, coordinateY, "coordinateY"),
        ZvJsonUtils::extractStringFromJson(json, assetsZIPURL, "assetsZIPURL"),
        ZvJsonUtils::extractStringFromJson(json, assetsVersionURL, "assetsVersionURL"),
        ZvJsonUtils::extractStringFromJson(json, assetsLocalStoragePath, "assetsLocalStoragePath"),
        ZvJsonUtils::extractInt64FromJson(json, pointsRequiredToComplete, "pointsRequiredToComplete"),
        ZvJsonUtils::extractInt64FromJson(json, pointsRequiredForParticipationReward,
                                          "pointsRequiredForParticipationReward"),
        ZvJsonUtils::extractInt64FromJson(json, gracePeriodAfterEventEnd, "gracePeriodAfterEventEnd"),
    };
    locationType = static_cast<ESagaMapLocationType>(type);
    releaseState = ESagaMapLocationReleaseState_fromString(release);
    completionRewards = readPrizes(json, "completionRewards");
    participationPrizes = readPrizes(json, "participationPrizes");
    if (const auto pack = json.FindMember("timeExtensionPackSpecs"); pack != json.MemberEnd() && pack->value.IsObject())
        timeExtensionPackSpecs = TimeExtensionByPackSpecs::createFromJsonObject(pack->value);
    return std::ranges::find(read, false) == std::end(read);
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
    return LocalizationManager::getInstance().getTranslationFor(displayName);
}

std::string SagaMapLocationInfo::getVisibleNameCaps() const {
    return LocalizationManager::getInstance().getTranslationFor(displayNameCaps);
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
