#pragma once

#include <cstdint>
#include <set>

// Who has reported whom in this run. What a player writes whom the player reported is not shown to him. Main thread
// only.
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
