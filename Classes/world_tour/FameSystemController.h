#pragma once

#include "app_core/CurrencyLevelBenefits.h"

#include <cstdint>

enum class ECurrencySource : int32_t;
namespace engine {
class Node;
}

// Gives fame points and shows what they lead to. Main thread only.
class FameSystemController {
public:
    using ECurrencyLevelBenefits = CurrencyLevelBenefits::ECurrencyLevelBenefits;

    static FameSystemController& getInstance();

    // The points that were added.
    int64_t addFamePointsOnWinning(ECurrencySource source, int64_t chips);
    // A guess by the XP level when the points are -1, which is unknown.
    int64_t getFamePointsToShowForOpponent(int64_t famePoints, int xpLevel) const;
    // What the player's league adds to a gain, and the line that says so.
    int64_t getExtraPercentForFameLevel(ECurrencyLevelBenefits kind) const;
    void updateFameBonusHolder(engine::Node* holder, ECurrencyLevelBenefits kind);
    void clearPendingLevelUps();
    bool checkAndShowLevelUpOnMainMenuEnter();
    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void checkAndShowFamePointGainAnimOnMainMenu(engine::Node* parent);
    void showFameLadderPopup();
    bool shouldShowFUEPointerOnHUD() const;
};
