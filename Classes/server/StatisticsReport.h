#pragma once

#include "Classes/server/KafkaLogger.h"

#include <cstdint>
#include <string>

class ServerConfig;

// Hands one text to the statistics server of that configuration.
void sendStatistics(const ServerConfig& config, int32_t requestType, const std::string& path,
                    const std::string& parameter, const std::string& text);
