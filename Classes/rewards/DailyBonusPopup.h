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
    // Returns whether the player has a battle pass, but it isn't known yet by how much that raises the bonus.
    static bool isPassAwaited();

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Returns the day in the calendar, or -1 if there was no bonus when the popup opened.
    int getBonusIndex() const { return bonusIndex; }
    int64_t getRewardAmount() const { return rewardAmount; }
    // Returns when the previous bonus was collected.
    int64_t getLastBonusTime() const { return lastBonusTime; }
    // Return the extra chips for the player's fame level and battle pass.
    int64_t getExtraBonusAmountForFameLevel() const { return rewardAmount * fameExtraPercent / 100; }
    int64_t getExtraBonusAmountForBattlePass() const { return rewardAmount * passExtraPercent / 100; }
    // Called when the player taps the collect button. The callback must pay the bonus with giveDailyBonus().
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

// Pays the popup's bonus and records that. Returns false if the bonus isn't available any more.
bool giveDailyBonus(const DailyBonusPopup& popup);
