#pragma once

#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "engine/core/JsonFwd.h"

#include <memory>
#include <vector>

// Players ranked by score. Entry i of each of the three lists belongs to the same player.
class Rankings {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<Rankings> createFromJsonObject(const rapidjson::Value& json);

    EScoreType getScoretype() const { return scoreType; }
    EScoreDurationType getDurationtype() const { return durationType; }
    std::vector<int64_t> getUseridlist() const { return userIdList; }
    std::vector<int64_t> getRanklist() const { return rankList; }
    int64_t getStartTimeStamp() const { return startTimeStamp; }
    int64_t getEndTimeStamp() const { return endTimeStamp; }

    // Returns the player's rank, or -1 if they aren't listed.
    int64_t getRank(int64_t userId) const;
    // Like getRank(), but players with equal scores share the rank of the first of them.
    int64_t getEffectiveRank(int64_t userId) const;

    EScoreType scoreType = EScoreType::POINTS;
    EScoreDurationType durationType = EScoreDurationType::HOURLY;
    std::vector<int64_t> userIdList;
    std::vector<int64_t> rankList;
    std::vector<int64_t> scoreList;
    // Start and end of the period that the ranking covers, in seconds since 1970.
    int64_t startTimeStamp = 0;
    int64_t endTimeStamp = 0;
};
