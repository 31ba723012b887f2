#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <vector>

// Friends, requests and the players at the table.
class SocialPopupMain : public SlideInPopup {
public:
    static engine::RefPtr<SocialPopupMain> show(const std::vector<int64_t>& userIdsAtTable);
};
