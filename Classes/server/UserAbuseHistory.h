#pragma once

#include <cstdint>
#include <memory>
#include <set>

// The reports against one player. Each reporter counts once.
class UserAbuseHistory {
public:
    static std::shared_ptr<UserAbuseHistory> create(int64_t userId);

    int64_t userId = 0;
    // When the last report that counts arrived, in seconds since 1970.
    int64_t lastReportTime = -1;
    int64_t reportCount = 0;
    std::set<int64_t> reporterIds;
};
