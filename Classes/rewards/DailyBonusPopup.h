#pragma once

#include "app_core/ui_core/Popup.h"

#include <array>
#include <cstdint>

namespace engine {
class Text;
}

// The daily bonus: a calendar of four days, and the button that collects today's.
class DailyBonusPopup : public Popup {
public:
    static engine::RefPtr<DailyBonusPopup> show();
    static engine::RefPtr<DailyBonusPopup> create();

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // -1 when nothing was due as it opened.
    int getBonusIndex() const { return bonusIndex; }
    int64_t getRewardAmount() const { return rewardAmount; }
    // When the bonus before this one was collected.
    int64_t getLastBonusTime() const { return lastBonusTime; }
    // What the fame level and the season's pass add.
    int64_t getExtraBonusAmountForFameLevel() const { return rewardAmount * fameExtraPercent / 100; }
    int64_t getExtraBonusAmountForBattlePass() const { return rewardAmount * passExtraPercent / 100; }
    // Called when the player collects: whoever opened the popup pays, with giveDailyBonus.
    void setClaimCallback(std::function<void()> callback) { claimCallback = std::move(callback); }

protected:
    void dropCallbacks() override;

private:
    void fillDays();
    std::string bottomText() const;

    int bonusIndex = -1;
    int64_t lastBonusTime = 0;
    int64_t rewardAmount = 0;
    int64_t fameExtraPercent = 0;
    int64_t passExtraPercent = 0;
    engine::RefPtr<engine::Node> rootNode;
    engine::Text* bottomLabel = nullptr;
    engine::Button* claimButton = nullptr;
    engine::Button* leaveButton = nullptr;
    std::function<void()> claimCallback;
};

// Pays what the popup offers and notes it, as long as that day's bonus is still due. False when it is not.
bool giveDailyBonus(const DailyBonusPopup& popup);
