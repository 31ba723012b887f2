#include "Classes/store/SaleInAppItemV2.h"

// Sales are missing: none ever begins.

int64_t SaleInAppItemV2::getRemainingTimeInSeconds() const {
    return -1;
}

std::string SaleInAppItemV2::getIconCSBFilePath() const {
    return "";
}
