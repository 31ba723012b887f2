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
    const auto need = [&json](auto extract, auto& out, const char* key) {
        return Json::extractRequired(extract, json, out, key);
    };
    const bool complete = need(Json::extractBoolFromJson, isActive, "isActive") &&
                          need(Json::extractInt64FromJson, startTime, "startTime") &&
                          need(Json::extractInt64FromJson, endTime, "endTime") &&
                          need(Json::extractInt64FromJson, minAppVersion, "minAppVersion") &&
                          need(Json::extractInt64FromJson, maxAppVersion, "maxAppVersion") &&
                          need(Json::extractInt64FromJson, minCurrency0, "minCurrency0") &&
                          need(Json::extractInt64FromJson, maxCurrency0, "maxCurrency0") &&
                          need(Json::extractInt64FromJson, minCurrency1, "minCurrency1") &&
                          need(Json::extractInt64FromJson, maxCurrency1, "maxCurrency1") &&
                          need(Json::extractInt64FromJson, minCurrency2, "minCurrency2") &&
                          need(Json::extractInt64FromJson, maxCurrency2, "maxCurrency2") &&
                          need(Json::extractStringMapFromJson, strConfigMap, "strConfigMap") &&
                          need(Json::extractInt64MapFromJson, numberConfigMap, "numberConfigMap") &&
                          need(Json::extractFloatMapFromJson, floatConfigMap, "floatConfigMap") &&
                          need(Json::extractBoolMapFromJson, boolConfigMap, "boolConfigMap") &&
                          need(Json::extractInt64VectorFromJson, numberConfigList1, "numberConfigList1") &&
                          need(Json::extractInt64VectorFromJson, numberConfigList2, "numberConfigList2");

    // The members from here on are optional, so they don't affect the result.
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
