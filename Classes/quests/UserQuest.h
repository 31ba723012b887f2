#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <vector>

enum class EUserQuestStatus : int32_t {
    UNKNOWN = -1,
    RUNNING = 1,
    // The player paid to skip it.
    SKIPPED = 2,
    // Completed, but the reward isn't collected yet.
    CLAIMABLE = 3,
    CLAIMED = 4,
};

// The player's progress in one quest.
struct UserQuest {
    static std::shared_ptr<UserQuest> create(int32_t questID, int64_t numTasksCompleted, EUserQuestStatus status,
                                             int64_t expiryTime);
    // Reading stops at the first missing member. The rest keep their defaults.
    static std::shared_ptr<UserQuest> createFromJsonObject(const rapidjson::Value& json);
    static std::vector<std::shared_ptr<UserQuest>> createVectorFromJsonObject(const rapidjson::Value& json);
    // Returns whether all members were there.
    bool populateFromJson(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    int32_t questID = -1;
    int64_t numTasksCompleted = 0;
    EUserQuestStatus status = EUserQuestStatus::UNKNOWN;
    // In seconds since 1970.
    int64_t expiryTime = -1;
};

// An additional value for one of the player's quests. Type 0 with value 0 marks a quest of the battle pass.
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
