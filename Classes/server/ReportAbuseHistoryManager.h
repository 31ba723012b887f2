#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>

class ServerConfig;
class UserAbuseHistory;

// Counts reports of abuse for all servers of the process. A player who was reported by many others can't chat for a
// while. With even more reports, they only play with hackers (see ClientInfo::isHacker). Thread-safe.
class ReportAbuseHistoryManager {
public:
    static ReportAbuseHistoryManager& getIns();

    // Sets the configuration with the limits. All servers of the process use the one that was set last.
    void setServerConfig(const ServerConfig* config);
    // Call it before the configuration is destroyed.
    void removeServerConfig(const ServerConfig* config);

    bool getReportAbuseBlockingEnabled() const;
    int32_t getReportAbuseCountForChatBan() const;
    int32_t getReportAbuseCountForShadowBan() const;
    // All periods are in seconds.
    int64_t getChatBanPeriodAfterAbuse() const;
    int64_t getShadowBanPeriodAfterAbuse() const;
    int64_t getDeleteAbuseDataInactivePeriod() const;

    // Returns null if nobody has reported the player.
    std::shared_ptr<UserAbuseHistory> getUserAbuseHistoryObj(int64_t userId) const;
    std::shared_ptr<UserAbuseHistory> getOrCreateUserAbuseHistoryObj(int64_t userId);
    bool removeUserAbuseHistoryObj(int64_t userId);

    // Records a report. Returns whether it counts: only the first one by each reporter against the same player does.
    bool onReportAbuse(int64_t reporterUserId, int64_t reportedUserId, int32_t code);
    bool shouldBlockUsersChat(int64_t userId) const;
    bool shouldShadowBanUser(int64_t userId) const;
    // Deletes the records of players who weren't reported for a long time. Can be called every frame, since it only
    // runs every few minutes.
    void periodicCleanup();

private:
    ReportAbuseHistoryManager() = default;
    bool isOverLimit(int64_t userId, int64_t limit, int64_t period) const;

    mutable std::recursive_mutex mutex;
    std::map<int64_t, std::shared_ptr<UserAbuseHistory>> histories;
    const ServerConfig* serverConfig = nullptr;
    int64_t lastCleanupTime = -1;
};
