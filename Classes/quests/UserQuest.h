#pragma once

#include <cstdint>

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
    int32_t questID = -1;
    int64_t numTasksCompleted = 0;
    EUserQuestStatus status = EUserQuestStatus::UNKNOWN;
    // Unix seconds.
    int64_t expiryTime = -1;
};
