#pragma once

#include <cstdint>
#include <set>

// Abuse reports by and against the player since the app was started. The player doesn't see chat messages from people
// they have reported. Main thread only.
class ReportAbuseData {
public:
    static ReportAbuseData& getInstance();

    bool isAlreadyReportedByMe(int64_t userId) const { return reportedByMe.contains(userId); }
    void addReportedByMe(int64_t userId) { reportedByMe.insert(userId); }
    bool isAlreadyReportedAgainstMe(int64_t userId) const { return reportedAgainstMe.contains(userId); }
    void addReportedAgainstMe(int64_t userId) { reportedAgainstMe.insert(userId); }

private:
    std::set<int64_t> reportedByMe;
    std::set<int64_t> reportedAgainstMe;
};
