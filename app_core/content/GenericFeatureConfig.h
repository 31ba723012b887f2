#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The remote configuration of a feature: at which times, and for which app versions, editions and balances it is on,
// and the feature's own values. Features derive from this class and read their values from the maps. A limit of -1
// means no limit.
//
// In the files, every number in floatConfigMap needs a fraction: 1.0, not 1. One invalid value makes the whole
// configuration unusable.
class GenericFeatureConfig {
public:
    GenericFeatureConfig() = default;
    virtual ~GenericFeatureConfig() = default;

    virtual std::string getFileNameForAssetIntegrityVerification() const;
    virtual void init();
    virtual void setDefaultValues();

    static std::unique_ptr<GenericFeatureConfig> createObject();
    // Returns null if a required member is missing or has the wrong type.
    static std::shared_ptr<GenericFeatureConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    // Returns true if the feature is on for this player now. The limits of time and version are exclusive, those of the
    // balances inclusive.
    bool allConditionsSatisfied() const;
    bool allCurrencyConditionsSatisfied() const;
    bool isCurrency0ConditionSatisfied() const;
    bool isCurrency1ConditionSatisfied() const;
    bool isCurrency2ConditionSatisfied() const;
    bool isFeatureAllowedForAppId() const;
    bool isFeatureAllowedForOSType() const;

    bool getIsActive() const { return isActive; }
    int64_t getStartTime() const { return startTime; }
    int64_t getEndTime() const { return endTime; }
    std::string getAssetZipURL() const;
    std::string getVersionURL() const;
    std::string getAssetsLocalStoragePath() const;

    bool isActive = false;
    // When the feature is on, in Unix seconds.
    int64_t startTime = 0;
    int64_t endTime = 0;
    int64_t minAppVersion = -1;
    int64_t maxAppVersion = -1;
    // Limits for the player's balances. Currency 0 is coins, 1 is XP and 2 is gems.
    int64_t minCurrency0 = -1;
    int64_t maxCurrency0 = -1;
    int64_t minCurrency1 = -1;
    int64_t maxCurrency1 = -1;
    int64_t minCurrency2 = -1;
    int64_t maxCurrency2 = -1;
    // The operating systems and the editions of the app for which the feature is on. An empty list allows all.
    std::vector<int32_t> validOSTypes;
    std::vector<int32_t> validAppIds;
    std::map<std::string, std::string> strConfigMap;
    std::map<std::string, int64_t> numberConfigMap;
    std::map<std::string, float> floatConfigMap;
    std::map<std::string, bool> boolConfigMap;
    std::map<std::string, std::vector<int64_t>> mapOfInt64Vectors;
    std::map<std::string, std::vector<int32_t>> mapOfInt32Vectors;
    std::vector<int64_t> numberConfigList1;
    std::vector<int64_t> numberConfigList2;

private:
    std::string textFor(const char* key) const;
};
