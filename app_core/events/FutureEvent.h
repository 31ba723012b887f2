#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

// Something that must still be shown to the player or reported to the server. The type tells which feature it belongs
// to. That feature decides what integerMap and stringMap contain.
class FutureEvent {
public:
    using Events = std::vector<std::shared_ptr<FutureEvent>>;
    using IntegerMap = std::map<std::string, int64_t>;
    using StringMap = std::map<std::string, std::string>;

    // Creates an event that expires after seven days. Rewards that the player has earned and reports to the server
    // never expire.
    static std::shared_ptr<FutureEvent> create(int64_t id, int32_t type);
    static std::shared_ptr<FutureEvent> createFromJsonObject(const rapidjson::Value& json);
    static Events createVectorFromJsonObject(const rapidjson::Value& json);

    void setDefaultValues();
    // Returns true if the id and type were present. Throws if the value isn't an object.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    int64_t getIntegerFromMap(const std::string& key, int64_t defaultValue) const;
    std::string getStringFromMap(const std::string& key, const std::string& defaultValue) const;
    void addIntegerToMap(const std::string& key, int64_t value) { integerMap[key] = value; }
    void addStringToMap(const std::string& key, const std::string& value) { stringMap[key] = value; }

    // Prizes of the same kind are merged.
    void addRewards(const GenericPrize::Prizes& prizes);
    void addReward(const std::shared_ptr<GenericPrize>& prize);

    // Returns true if the event has this type and contains all entries of both filters.
    bool doAllConditionsMatch(int32_t wantedType, const IntegerMap& integerFilter, const StringMap& stringFilter) const;

    int64_t futureEventID = -1;
    int32_t type = -1;
    // Unix seconds. Below 1, the event never expires.
    int64_t expiryTime = 0;
    IntegerMap integerMap;
    StringMap stringMap;
    GenericPrize::Prizes rewards;
};
