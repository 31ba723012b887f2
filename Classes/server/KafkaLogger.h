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

// Writes statistics, one line of JSON for each event, into rotating files. Any thread may log: a line is only queued,
// and dropped when the disk cannot keep up.
class KafkaLogger {
public:
    static KafkaLogger& getInstance();

    void logToKafkaFile(EKafkaLogType type, const std::string& text);
    // Both count for files that are opened later. The directory ends with a slash.
    void setFileNameForLogType(EKafkaLogType type, const std::string& fileName);
    void setLogDirectory(const std::string& directory);

private:
    KafkaLogger();
    // The caller holds the mutex.
    void initLogger(EKafkaLogType type);

    std::mutex mutex;
    std::array<std::shared_ptr<spdlog::logger>, 4> loggers;
    std::map<EKafkaLogType, std::string> fileNames;
    std::string logDirectory = "kafka_logs/";
};
