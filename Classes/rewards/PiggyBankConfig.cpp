#include "Classes/rewards/PiggyBankConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/core/Core.h"

std::shared_ptr<PiggyBankConfig> PiggyBankConfig::createFromJsonObject(const rapidjson::Value& json) {
    const auto config = std::make_shared<PiggyBankConfig>();
    return config->populateFromJson(json) ? config : nullptr;
}

bool PiggyBankConfig::populateFromJson(const rapidjson::Value& json) {
    try {
        ZvJsonUtils::extractInt64VectorFromJson(json, storageLimits, "piggyBankStorageLimitsForEachLevel");
        ZvJsonUtils::extractInt64VectorFromJson(json, oneTimeAdditions, "initialOneTimeAdditionForEachLevel");
        std::map<std::string, std::vector<float>> factors;
        ZvJsonUtils::extractMapOfStringToFloatVectorFromJson(json, factors, "contributionFactorMap");
        for (const auto& [source, values] : factors)
            contributionFactors[ECurrencySource_fromString(source)] = values;
        return ZvJsonUtils::extractInt64VectorFromJson(json, deltaUpperLimits, "deltaUpperLimits");
    } catch (const std::logic_error&) {
        engine::log("PiggyBankConfig : populateFromJson : Exception while json parsing");
        return false;
    }
}
