/*
 * Keeps one record for each reported player and derives two temporary bans from it.
 * onReportAbuse() updates the record. shouldBlockUsersChat() and shouldShadowBanUser() compare it
 * with the configured limits through isOverLimit(), so a ban ends by itself as time passes.
 * periodicCleanup() drops old records. One mutex guards the map and the configuration pointer, and
 * it must be recursive because public methods call each other while they hold it.
 */
#include "Classes/server/ReportAbuseHistoryManager.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/UserAbuseHistory.h"
#include "app_core/http/ServerLog.h"

namespace {

constexpr int64_t secondsBetweenCleanups = 300;

// Returns the value of a field of the configuration, or the fallback if there is no configuration. The fallback must be
// the same as the field's default in ServerConfig.
template <typename T>
T valueOr(const ServerConfig* config, const std::atomic<T> ServerConfig::* field, T fallback) {
    // The field is loaded at each call, so a changed limit applies at once. The caller must hold
    // the mutex, which keeps removeServerConfig() from returning while the pointer is in use.
    return config ? (config->*field).load() : fallback;
}

} // namespace

std::shared_ptr<UserAbuseHistory> UserAbuseHistory::create(int64_t userId) {
    auto history = std::make_shared<UserAbuseHistory>();
    history->userId = userId;
    return history;
}

ReportAbuseHistoryManager& ReportAbuseHistoryManager::getIns() {
    static ReportAbuseHistoryManager instance;
    return instance;
}

void ReportAbuseHistoryManager::setServerConfig(const ServerConfig* config) {
    std::lock_guard lock(mutex);
    serverConfig = config;
}

void ReportAbuseHistoryManager::removeServerConfig(const ServerConfig* config) {
    std::lock_guard lock(mutex);
    // Another server may have set its own configuration in the meantime, and that one must stay in
    // use.
    if (serverConfig == config)
        serverConfig = nullptr;
}

bool ReportAbuseHistoryManager::getReportAbuseBlockingEnabled() const {
    std::lock_guard lock(mutex);
    return valueOr(serverConfig, &ServerConfig::report_abuse_blocking_enabled, true);
}

int32_t ReportAbuseHistoryManager::getReportAbuseCountForChatBan() const {
    std::lock_guard lock(mutex);
    return valueOr(serverConfig, &ServerConfig::report_abuse_count_for_chat_ban, 10);
}

int32_t ReportAbuseHistoryManager::getReportAbuseCountForShadowBan() const {
    std::lock_guard lock(mutex);
    return valueOr(serverConfig, &ServerConfig::report_abuse_count_for_shadow_ban, 20);
}

int64_t ReportAbuseHistoryManager::getChatBanPeriodAfterAbuse() const {
    std::lock_guard lock(mutex);
    // The type is given explicitly because the literal is an int, which would conflict with the
    // type deduced from the 64-bit field.
    return valueOr<int64_t>(serverConfig, &ServerConfig::chat_ban_period_after_abuse, 3600);
}

int64_t ReportAbuseHistoryManager::getShadowBanPeriodAfterAbuse() const {
    std::lock_guard lock(mutex);
    return valueOr<int64_t>(serverConfig, &ServerConfig::shadow_ban_period_after_abuse, 3600);
}

int64_t ReportAbuseHistoryManager::getDeleteAbuseDataInactivePeriod() const {
    std::lock_guard lock(mutex);
    return valueOr<int64_t>(serverConfig, &ServerConfig::delete_abuse_data_inactive_period, 86400);
}

std::shared_ptr<UserAbuseHistory> ReportAbuseHistoryManager::getUserAbuseHistoryObj(int64_t userId) const {
    std::lock_guard lock(mutex);
    const auto found = histories.find(userId);
    // The caller shares ownership, so the record stays alive even if a cleanup removes it from the
    // map.
    return found == histories.end() ? nullptr : found->second;
}

std::shared_ptr<UserAbuseHistory> ReportAbuseHistoryManager::getOrCreateUserAbuseHistoryObj(int64_t userId) {
    std::lock_guard lock(mutex);
    // For a new id, operator[] inserts a null pointer. It must be replaced under the same lock,
    // since periodicCleanup() dereferences the pointers without a check.
    auto& history = histories[userId];
    if (!history)
        history = UserAbuseHistory::create(userId);
    return history;
}

bool ReportAbuseHistoryManager::removeUserAbuseHistoryObj(int64_t userId) {
    std::lock_guard lock(mutex);
    return histories.erase(userId) > 0;
}

bool ReportAbuseHistoryManager::onReportAbuse(int64_t reporterUserId, int64_t reportedUserId, int32_t) {
    std::lock_guard lock(mutex);
    const auto history = getOrCreateUserAbuseHistoryObj(reportedUserId);
    // insert() reports whether the reporter is new for this player. Reports by users 5, 5 and 7
    // therefore raise the count by two.
    const bool counts = history->reporterIds.insert(reporterUserId).second;
    if (counts) {
        // A duplicate doesn't renew the time, so one reporter can't prolong a ban by repeating the
        // report.
        history->lastReportTime = tableSecs();
        ++history->reportCount;
    }
    ServerLog::log(LOGLEVEL::INFO,
                   std::string("ReportAbuseHistoryManager::onReportAbuse ") + (counts ? "" : "duplicate ignored, ") +
                       "to_user_id = " + std::to_string(reportedUserId) + ", by_user_id = " +
                       std::to_string(reporterUserId) + ", counter = " + std::to_string(history->reportCount) +
                       (counts ? ", unique_reporters = " + std::to_string(history->reporterIds.size()) : ""));
    return counts;
}

bool ReportAbuseHistoryManager::isOverLimit(int64_t userId, int64_t limit, int64_t period) const {
    // The caller must hold the mutex, since serverConfig is read here directly. Without a
    // configuration nobody is over a limit, whatever the fallbacks of the getters are. The limit
    // itself is still allowed: with limit 10 and period 3600, the 11th counted report starts the
    // ban, and it ends once 3600 seconds have passed since the latest counted report.
    const auto history = getUserAbuseHistoryObj(userId);
    return serverConfig && serverConfig->report_abuse_blocking_enabled && history && history->reportCount > limit &&
           tableSecs() - history->lastReportTime < period;
}

bool ReportAbuseHistoryManager::shouldBlockUsersChat(int64_t userId) const {
    std::lock_guard lock(mutex);
    const bool block = isOverLimit(userId, getReportAbuseCountForChatBan(), getChatBanPeriodAfterAbuse());
    if (block) {
        ServerLog::log(LOGLEVEL::INFO, "ReportAbuseHistoryManager::shouldBlockUsersChat user=true for user_id = " +
                                           std::to_string(userId));
    }
    return block;
}

bool ReportAbuseHistoryManager::shouldShadowBanUser(int64_t userId) const {
    std::lock_guard lock(mutex);
    const bool ban = isOverLimit(userId, getReportAbuseCountForShadowBan(), getShadowBanPeriodAfterAbuse());
    if (ban) {
        ServerLog::log(LOGLEVEL::INFO, "ReportAbuseHistoryManager::shouldShadowBanUser user=true for user_id = " +
                                           std::to_string(userId));
    }
    return ban;
}

void ReportAbuseHistoryManager::periodicCleanup() {
    const int64_t now = tableSecs();
    std::lock_guard lock(mutex);
    // Checked under the lock, so that only one of several threads calling at the same time does
    // the work.
    if (now - lastCleanupTime < secondsBetweenCleanups)
        return;
    lastCleanupTime = now;
    // This period should not be shorter than the ban periods, because deleting a record also ends
    // its bans and lets the same reporters count again.
    const int64_t period = getDeleteAbuseDataInactivePeriod();
    std::string remaining;
    for (auto it = histories.begin(); it != histories.end();) {
        // A record whose age is exactly the period is kept: with 86400 seconds, it goes at 86401.
        if (now - it->second->lastReportTime > period) {
            it = histories.erase(it);
        } else {
            remaining += ", " + std::to_string(it->first);
            ++it;
        }
    }
    ServerLog::log(LOGLEVEL::INFO,
                   "ReportAbuseHistoryManager::periodicCleanup() Remaining users in the list after cleanup: " +
                       remaining);
}
