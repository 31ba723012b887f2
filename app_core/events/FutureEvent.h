#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

// Something that the player still has to be shown or the server still has to be told. Its type says which feature it
// belongs to; the rest is free for that feature.
class FutureEvent {
public:
    using Events = std::vector<std::shared_ptr<FutureEvent>>;
    using IntegerMap = std::map<std::string, int64_t>;
    using StringMap = std::map<std::string, std::string>;

    // Expires after seven days, unless it is something that the player has earned or the server has to hear.
    static std::shared_ptr<FutureEvent> create(int64_t id, int32_t type);
    static std::shared_ptr<FutureEvent> createFromJsonObject(const rapidjson::Value& json);
    static Events createVectorFromJsonObject(const rapidjson::Value& json);

    void setDefaultValues();
    // True when id and type were there. A value that is no object throws.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    int64_t getIntegerFromMap(const std::string& key, int64_t defaultValue) const;
    std::string getStringFromMap(const std::string& key, const std::string& defaultValue) const;
    void addIntegerToMap(const std::string& key, int64_t value) { integerMap[key] = value; }
    void addStringToMap(const std::string& key, const std::string& value) { stringMap[key] = value; }

    // Equal prizes become one.
    void addRewards(const GenericPrize::Prizes& prizes);
    void addReward(const std::shared_ptr<GenericPrize>& prize);

    // Whether the event is of the type and holds everything that the filters name.
    bool doAllConditionsMatch(int32_t wantedType, const IntegerMap& integerFilter, const StringMap& stringFilter) const;

    int64_t futureEventID = -1;
    int32_t type = -1;
    // Unix seconds; below 1 it never expires.
    int64_t expiryTime = 0;
    IntegerMap integerMap;
    StringMap stringMap;
    GenericPrize::Prizes rewards;
};
