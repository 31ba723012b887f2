#include "Classes/server/KafkaLogger.h"

#include <spdlog/async.h>
#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/spdlog.h>

namespace {

constexpr size_t queueSize = 8192;
constexpr std::chrono::seconds flushPeriod{2};
constexpr size_t maxFileSize = 5 * 1024 * 1024;
constexpr size_t rotatedFiles = 3;

} // namespace

KafkaLogger::KafkaLogger() {
    spdlog::init_thread_pool(queueSize, 1);
    spdlog::flush_every(flushPeriod);
}

KafkaLogger& KafkaLogger::getInstance() {
    static KafkaLogger instance;
    return instance;
}

void KafkaLogger::logToKafkaFile(EKafkaLogType type, const std::string& text) {
    const auto index = static_cast<size_t>(type);
    if (index >= loggers.size())
        return;
    std::lock_guard lock(mutex);
    if (!loggers[index])
        initLogger(type);
    // If the queue is full, drop the new line, since the library would drop the oldest one or block. Only this function
    // adds lines, so the check is reliable.
    if (loggers[index] && spdlog::thread_pool()->queue_size() < queueSize)
        loggers[index]->info(text);
}

void KafkaLogger::setFileNameForLogType(EKafkaLogType type, const std::string& fileName) {
    std::lock_guard lock(mutex);
    fileNames[type] = fileName;
}

void KafkaLogger::setLogDirectory(const std::string& directory) {
    std::lock_guard lock(mutex);
    logDirectory = directory;
}

void KafkaLogger::initLogger(EKafkaLogType type) {
    const auto named = fileNames.find(type);
    const std::string path =
        logDirectory + (named != fileNames.end() ? named->second : std::to_string(static_cast<int32_t>(type)) + ".log");
    std::shared_ptr<spdlog::logger> logger = spdlog::get(path);
    if (!logger) {
        try {
            logger =
                spdlog::create_async_nb<spdlog::sinks::rotating_file_sink_mt>(path, path, maxFileSize, rotatedFiles);
        } catch (const spdlog::spdlog_ex&) {
            // Ignore the error, since games don't depend on statistics. The next call tries again to open the file.
            return;
        }
        logger->flush_on(spdlog::level::err);
    }
    loggers[static_cast<size_t>(type)] = logger;
}
