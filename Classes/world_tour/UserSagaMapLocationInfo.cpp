#include "Classes/world_tour/UserSagaMapLocationInfo.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserSagaMapLocationInfo> UserSagaMapLocationInfo::createFromJsonObject(const rapidjson::Value& json) {
    if (!json.IsObject())
        rapidjsonAssertionFailed();
    auto record = std::make_shared<UserSagaMapLocationInfo>();
    int32_t type = 0;
    int64_t state = 0;
    const bool complete =
        ZvJsonUtils::extractInt64FromJson(json, record->userSagaMapLocationInfoId, "userSagaMapLocationInfoId") &&
        ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId") &&
        ZvJsonUtils::extractInt64FromJson(json, record->locationId, "locationId") &&
        ZvJsonUtils::extractInt32FromJson(json, type, "locationType") &&
        ZvJsonUtils::extractInt64FromJson(json, record->pointsCollected, "pointsCollected") &&
        ZvJsonUtils::extractInt64FromJson(json, record->endTime, "endTime") &&
        ZvJsonUtils::extractInt64FromJson(json, state, "progressState") &&
        ZvJsonUtils::extractInt64FromJson(json, record->packExtensionApplyTime, "packExtensionApplyTime");
    record->locationType = static_cast<ESagaMapLocationType>(type);
    record->progressState = static_cast<ESagaMapUserLocationState>(state);
    return complete ? record : nullptr;
}
