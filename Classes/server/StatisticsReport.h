#pragma once

#include "Classes/server/EKafkaLogType.h"

#include <cstdint>
#include <string>

class ServerConfig;

// One kind of statistics: where its texts go.
struct StatisticsReport {
    // On the statistics server.
    int32_t requestType;
    const char* path;
    const char* parameter;
    EKafkaLogType logType;

    void write(const ServerConfig& config, bool toServer, bool toFile, const std::string& text) const;
};
