#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <vector>

enum class EUserQuestStatus : int32_t {
    UNKNOWN = -1,
    RUNNING = 1,
    // The player paid for it.
    SKIPPED = 2,
    // All tasks are done, the reward waits.
    CLAIMABLE = 3,
    CLAIMED = 4,
};

// How far the player is with one quest.
struct UserQuest {
    static std::shared_ptr<UserQuest> create(int32_t questID, int64_t numTasksCompleted, EUserQuestStatus status,
                                             int64_t expiryTime);
    // Members from the first missing one on keep their defaults.
    static std::shared_ptr<UserQuest> createFromJsonObject(const rapidjson::Value& json);
    static std::vector<std::shared_ptr<UserQuest>> createVectorFromJsonObject(const rapidjson::Value& json);
    // True when all members were there.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    int32_t questID = -1;
    int64_t numTasksCompleted = 0;
    EUserQuestStatus status = EUserQuestStatus::UNKNOWN;
    // Unix seconds.
    int64_t expiryTime = -1;
};

// A note about one of the player's quests. Type 0 with value 0 marks a quest of the season's pass.
struct UserQuestExtraData {
    static std::shared_ptr<UserQuestExtraData> create(int32_t questID, int32_t dataType, int32_t dataValue);
    static std::shared_ptr<UserQuestExtraData> createFromJsonObject(const rapidjson::Value& json);
    static std::vector<std::shared_ptr<UserQuestExtraData>> createVectorFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    int32_t questID = -1;
    int32_t dataType = -1;
    int64_t dataValue = -1;
};
