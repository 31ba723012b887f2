#include "Classes/social/ReportAbuseData.h"

ReportAbuseData& ReportAbuseData::getInstance() {
    static ReportAbuseData instance;
    return instance;
}
