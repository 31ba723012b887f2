#pragma once

#include <cstdint>

// Whom the player has reported in this run. Main thread only.
class ReportAbuseData {
public:
    static ReportAbuseData& getInstance();

    bool isAlreadyReportedByMe(int64_t userId) const;
    void addReportedByMe(int64_t userId);
};
