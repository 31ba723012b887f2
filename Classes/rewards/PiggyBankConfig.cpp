/*
 * Reads the piggy bank's rules from JSON. The lists of whole numbers go through ZvJsonUtils, and
 * the factors through readFactors, which skips what it can't use. Only the result of reading
 * "deltaUpperLimits" or an exception decides whether the configuration is accepted.
 */
#include "Classes/rewards/PiggyBankConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/core/Core.h"

namespace {

using Factors = std::map<std::string, std::vector<float>>;

// ZvJsonUtils can't read the factors, since its lists of floats accept only numbers with a fraction.
Factors readFactors(const rapidjson::Value& json) {
    Factors factors;
    const auto sources = json.FindMember("contributionFactorMap");
    if (sources == json.MemberEnd() || !sources->value.IsObject())
        return factors;
    for (const auto& [source, list] : sources->value.GetObject()) {
        if (!list.IsArray())
            continue;
        std::vector<float>& values = factors[source.GetString()] = {};
        // Whole numbers such as 1 are accepted as well as 0.5. Numbers beyond the range of a float
        // are skipped, since converting them would be undefined.
        for (const auto& value : list.GetArray())
            if (value.IsNumber() && std::abs(value.GetDouble()) <= std::numeric_limits<float>::max())
                values.push_back(static_cast<float>(value.GetDouble()));
    }
    return factors;
}

} // namespace

std::shared_ptr<PiggyBankConfig> PiggyBankConfig::createFromJsonObject(const rapidjson::Value& json) {
    const auto config = std::make_shared<PiggyBankConfig>();
    // A failed read can leave some lists filled, so the whole object is dropped.
    return config->populateFromJson(json) ? config : nullptr;
}

bool PiggyBankConfig::populateFromJson(const rapidjson::Value& json) {
    try {
        ZvJsonUtils::extractInt64VectorFromJson(json, storageLimits, "piggyBankStorageLimitsForEachLevel");
        ZvJsonUtils::extractInt64VectorFromJson(json, oneTimeAdditions, "initialOneTimeAdditionForEachLevel");
        // If two names stand for the same source, the later one in alphabetical order replaces the
        // earlier.
        for (const auto& [source, values] : readFactors(json))
            contributionFactors[ECurrencySource_fromString(source)] = values;
        return ZvJsonUtils::extractInt64VectorFromJson(json, deltaUpperLimits, "deltaUpperLimits");
    } catch (const std::logic_error&) {
        // Only logic errors end up here. Other exceptions pass on to the caller.
        engine::log("PiggyBankConfig : populateFromJson : Exception while json parsing");
        return false;
    }
}
