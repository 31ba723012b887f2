#pragma once

#include "Classes/store/InAppItemV2.h"

// Something that is on sale for this player for a while, with a popup and an icon of its own.
class SaleInAppItemV2 : public InAppItemV2 {
public:
    using InAppItemV2::InAppItemV2;

    // 0 or less when the sale is over or has not begun.
    int64_t getRemainingTimeInSeconds() const;
    std::string getIconCSBFilePath() const;
};
