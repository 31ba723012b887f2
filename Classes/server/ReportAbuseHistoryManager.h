#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>

class ServerConfig;
class UserAbuseHistory;

// Counts who was reported for abuse on the servers of this process: many reporters silence a player for a while, more
// of them set him apart. Any thread may ask.
class ReportAbuseHistoryManager {
public:
    static ReportAbuseHistoryManager& getIns();

    // Whose limits apply: those of the server that was made last.
    void setServerConfig(const ServerConfig* config);
    // That server goes.
    void removeServerConfig(const ServerConfig* config);

    bool getReportAbuseBlockingEnabled() const;
    int32_t getReportAbuseCountForChatBan() const;
    int32_t getReportAbuseCountForShadowBan() const;
    // Seconds.
    int64_t getChatBanPeriodAfterAbuse() const;
    int64_t getShadowBanPeriodAfterAbuse() const;
    int64_t getDeleteAbuseDataInactivePeriod() const;

    // Null when nobody reported the player.
    std::shared_ptr<UserAbuseHistory> getUserAbuseHistoryObj(int64_t userId) const;
    std::shared_ptr<UserAbuseHistory> getOrCreateUserAbuseHistoryObj(int64_t userId);
    bool removeUserAbuseHistoryObj(int64_t userId);

    // True when the report counts.
    bool onReportAbuse(int64_t reporterUserId, int64_t reportedUserId, int32_t code);
    bool shouldBlockUsersChat(int64_t userId) const;
    bool shouldShadowBanUser(int64_t userId) const;
    // Forgets who was not reported for long. Every frame of every server may call it.
    void periodicCleanup();

private:
    ReportAbuseHistoryManager() = default;
    bool isOverLimit(int64_t userId, int64_t limit, int64_t period) const;

    mutable std::recursive_mutex mutex;
    std::map<int64_t, std::shared_ptr<UserAbuseHistory>> histories;
    const ServerConfig* serverConfig = nullptr;
    int64_t lastCleanupTime = -1;
};
