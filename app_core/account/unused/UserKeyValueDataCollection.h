#pragma once

#include "app_core/account/UserKeyValueData.h"

#include <map>

// A player's statistics. The game never uses it.
class UserKeyValueDataCollection {
public:
    // Returns null if the value contains no list of statistics. Throws if the value, or an entry of the list, isn't an
    // object.
    static std::shared_ptr<UserKeyValueDataCollection> createFromJsonObject(const rapidjson::Value& json);

    // Null if the player's statistics have no number with this name.
    std::shared_ptr<UserKeyValueData> getUKVDataForKey(const std::string& fieldName) const;
    int64_t getUserId() const { return userId; }
    // Whether other players may see the statistics.
    bool areStatsPublic() const { return shownToOthers; }

private:
    int64_t userId = -1;
    std::map<std::string, std::shared_ptr<UserKeyValueData>> dataByName;
    bool shownToOthers = false;
};
