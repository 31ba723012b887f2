#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

// The daily bonus: a calendar, and the button that collects today's.
class DailyBonusPopup : public SlideInPopup {
public:
    static engine::RefPtr<DailyBonusPopup> show();
    int64_t getRewardAmount() const;
    // What the fame level and the season's pass add.
    int64_t getExtraForFameLevel() const;
    int64_t getExtraForBattlePass() const;
    // Called when the player collects: whoever opened the popup pays.
    void setClaimCallback(std::function<void()> callback);
};
