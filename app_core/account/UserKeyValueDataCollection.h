#pragma once

#include "app_core/account/UserKeyValueData.h"

#include <map>

// A player's statistics.
class UserKeyValueDataCollection {
public:
    // Null without the list of statistics; throws when the value, or one of the list, is no object.
    static std::shared_ptr<UserKeyValueDataCollection> createFromJsonObject(const rapidjson::Value& json);

    // Null when the player has no such number.
    std::shared_ptr<UserKeyValueData> getUKVDataForKey(const std::string& fieldName) const;
    int64_t getUserId() const { return userId; }
    // Whether others may see them.
    bool areStatsPublic() const { return shownToOthers; }

private:
    int64_t userId = -1;
    std::map<std::string, std::shared_ptr<UserKeyValueData>> dataByName;
    bool shownToOthers = false;
};
