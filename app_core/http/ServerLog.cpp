#include "app_core/http/ServerLog.h"

#include "engine/core/Core.h"

namespace {

std::atomic<int> currentLevel{5};

} // namespace

void ServerLog::log(LOGLEVEL level, std::string_view message) {
    if (static_cast<int>(level) > currentLevel.load(std::memory_order_relaxed))
        return;
    const auto length = static_cast<int>(message.size());
    engine::log("server-log:%.*s", length, message.data());
}

void ServerLog::setLogLevel(int level) {
    currentLevel.store(level, std::memory_order_relaxed);
}
