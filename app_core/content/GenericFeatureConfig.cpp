#include "app_core/content/GenericFeatureConfig.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Device.h"

namespace {

constexpr int64_t noBound = -1;

bool liesBetween(int64_t value, int64_t after, int64_t before) {
    return (after == noBound || after < value) && (before == noBound || value < before);
}

bool isBalanceWithin(ECurrency currency, int64_t min, int64_t max) {
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(currency);
    return (min == noBound || balance >= min) && (max == noBound || balance <= max);
}

bool allows(const std::vector<int32_t>& list, int32_t value) {
    return list.empty() || std::ranges::find(list, value) != list.end();
}

} // namespace

void GenericFeatureConfig::init() {
    setDefaultValues();
}

void GenericFeatureConfig::setDefaultValues() {
    isActive = false;
    startTime = endTime = 0;
    minAppVersion = maxAppVersion = noBound;
    minCurrency0 = maxCurrency0 = minCurrency1 = maxCurrency1 = minCurrency2 = maxCurrency2 = noBound;
    strConfigMap.clear();
    numberConfigMap.clear();
    floatConfigMap.clear();
    boolConfigMap.clear();
}

std::unique_ptr<GenericFeatureConfig> GenericFeatureConfig::createObject() {
    auto config = std::make_unique<GenericFeatureConfig>();
    config->init();
    return config;
}

std::shared_ptr<GenericFeatureConfig> GenericFeatureConfig::createFromJsonObject(const rapidjson::Value& json) {
    std::shared_ptr<GenericFeatureConfig> config = createObject();
    return config->populateFromJson(json) ? config : nullptr;
}

bool GenericFeatureConfig::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    using Json = ZvJsonUtils;
    const bool complete = Json::extractBoolFromJson(json, isActive, "isActive") &&
                          Json::extractInt64FromJson(json, startTime, "startTime") &&
                          Json::extractInt64FromJson(json, endTime, "endTime") &&
                          Json::extractInt64FromJson(json, minAppVersion, "minAppVersion") &&
                          Json::extractInt64FromJson(json, maxAppVersion, "maxAppVersion") &&
                          Json::extractInt64FromJson(json, minCurrency0, "minCurrency0") &&
                          Json::extractInt64FromJson(json, maxCurrency0, "maxCurrency0") &&
                          Json::extractInt64FromJson(json, minCurrency1, "minCurrency1") &&
                          Json::extractInt64FromJson(json, maxCurrency1, "maxCurrency1") &&
                          Json::extractInt64FromJson(json, minCurrency2, "minCurrency2") &&
                          Json::extractInt64FromJson(json, maxCurrency2, "maxCurrency2") &&
                          Json::extractStringMapFromJson(json, strConfigMap, "strConfigMap") &&
                          Json::extractInt64MapFromJson(json, numberConfigMap, "numberConfigMap") &&
                          Json::extractFloatMapFromJson(json, floatConfigMap, "floatConfigMap") &&
                          Json::extractBoolMapFromJson(json, boolConfigMap, "boolConfigMap") &&
                          Json::extractInt64VectorFromJson(json, numberConfigList1, "numberConfigList1") &&
                          Json::extractInt64VectorFromJson(json, numberConfigList2, "numberConfigList2");

    // The other members are optional, and are read even if one above is invalid.
    Json::extractMapOfStringToInt64VectorFromJson(json, mapOfInt64Vectors, "mapOfInt64Vectors");
    Json::extractMapOfStringToInt32VectorFromJson(json, mapOfInt32Vectors, "mapOfInt32Vectors");
    validAppIds.clear();
    validOSTypes.clear();
    Json::extractInt32VectorFromJson(json, validAppIds, "validAppIds");
    Json::extractInt32VectorFromJson(json, validOSTypes, "validOSTypes");
    return complete;
}

bool GenericFeatureConfig::allConditionsSatisfied() const {
    return GameClock::isServerTimeKnown() && isActive && liesBetween(GameClock::now(), startTime, endTime) &&
           liesBetween(Utils::appVersionToInt(engine::appVersion()), minAppVersion, maxAppVersion) &&
           allCurrencyConditionsSatisfied() && isFeatureAllowedForAppId() && isFeatureAllowedForOSType();
}

bool GenericFeatureConfig::allCurrencyConditionsSatisfied() const {
    return isCurrency0ConditionSatisfied() && isCurrency1ConditionSatisfied() && isCurrency2ConditionSatisfied();
}

bool GenericFeatureConfig::isCurrency0ConditionSatisfied() const {
    return isBalanceWithin(ECurrency::COIN, minCurrency0, maxCurrency0);
}

bool GenericFeatureConfig::isCurrency1ConditionSatisfied() const {
    return isBalanceWithin(ECurrency::XP, minCurrency1, maxCurrency1);
}

bool GenericFeatureConfig::isCurrency2ConditionSatisfied() const {
    return isBalanceWithin(ECurrency::GEMS, minCurrency2, maxCurrency2);
}

bool GenericFeatureConfig::isFeatureAllowedForAppId() const {
    return allows(validAppIds, AppConfig::Ins().app_id);
}

bool GenericFeatureConfig::isFeatureAllowedForOSType() const {
    return allows(validOSTypes, AppConfig::Ins().getOSType());
}

std::string GenericFeatureConfig::textFor(const char* key) const {
    const auto found = strConfigMap.find(key);
    return found == strConfigMap.end() ? "" : found->second;
}

std::string GenericFeatureConfig::getAssetZipURL() const {
    return textFor("assetsZIPURL");
}

std::string GenericFeatureConfig::getVersionURL() const {
    return textFor("assetsVersionURL");
}

std::string GenericFeatureConfig::getAssetsLocalStoragePath() const {
    return textFor("assetsLocalStoragePath");
}

std::string GenericFeatureConfig::getFileNameForAssetIntegrityVerification() const {
    return textFor("assetIntegrityVerificationFileName");
}
