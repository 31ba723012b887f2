#pragma once

#include "Classes/server/EKafkaLogType.h"

#include <array>
#include <map>
#include <memory>
#include <mutex>
#include <string>

namespace spdlog {
class logger;
} // namespace spdlog

// Writes statistics to rotating files, one line of JSON for each event. Lines are queued, and dropped if the disk is
// too slow. Thread-safe.
class KafkaLogger {
public:
    static KafkaLogger& getInstance();

    void logToKafkaFile(EKafkaLogType type, const std::string& text);
    // These functions only affect log files that are opened later. The directory must end with a slash.
    void setFileNameForLogType(EKafkaLogType type, const std::string& fileName);
    void setLogDirectory(const std::string& directory);

private:
    KafkaLogger();
    // Opens the log file for this type. The caller must hold the mutex.
    void initLogger(EKafkaLogType type);

    std::mutex mutex;
    std::array<std::shared_ptr<spdlog::logger>, 4> loggers;
    std::map<EKafkaLogType, std::string> fileNames;
    std::string logDirectory = "kafka_logs/";
};
