#include "Classes/social/ReportAbuseData.h"

// Reports are missing: nobody is reported.

ReportAbuseData& ReportAbuseData::getInstance() {
    static ReportAbuseData instance;
    return instance;
}

bool ReportAbuseData::isAlreadyReportedByMe(int64_t) const {
    return false;
}

void ReportAbuseData::addReportedByMe(int64_t) {}
