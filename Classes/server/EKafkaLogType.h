#pragma once

#include <cstdint>
#include <string>

// The kinds of statistics. Each has its own log file.
enum class EKafkaLogType : int32_t {
    ROUND_STATS = 0,
    GAME_END_STATS = 1,
    LIVE_STATUS_PER_USER = 2,
    LIVE_STATUS_ALLUSER_PERIODIC = 3,
};

std::string EKafkaLogType_toString(EKafkaLogType type);
