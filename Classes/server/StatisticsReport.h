#pragma once

#include "Classes/server/EKafkaLogType.h"

#include <cstdint>
#include <string>

class ServerConfig;

// A kind of statistics, and where they are written.
struct StatisticsReport {
    // Type, path and parameter name of the request to the statistics server.
    int32_t requestType;
    const char* path;
    const char* parameter;
    EKafkaLogType logType;

    void write(const ServerConfig& config, bool toServer, bool toFile, const std::string& text) const;
};
