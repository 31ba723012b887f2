#include "Classes/world_tour/FameSystemController.h"

#include "Classes/ui/popups/ComingSoon.h"
#include "engine/nodes/Node.h"

// Fame is missing: no points are given, and no league adds anything.

namespace {

// Of XP. Players from here on are taken for old hands.
constexpr int firstStrongLevel = 47;

} // namespace

FameSystemController& FameSystemController::getInstance() {
    static FameSystemController instance;
    return instance;
}

int64_t FameSystemController::addFamePointsOnWinning(ECurrencySource, int64_t) {
    return 0;
}

int64_t FameSystemController::getFamePointsToShowForOpponent(int64_t famePoints, int xpLevel) const {
    if (famePoints != -1)
        return famePoints;
    return xpLevel < firstStrongLevel ? 20 : 6000;
}

int64_t FameSystemController::getExtraPercentForFameLevel(ECurrencyLevelBenefits) const {
    return 0;
}

void FameSystemController::updateFameBonusHolder(engine::Node* holder, ECurrencyLevelBenefits) {
    if (holder)
        holder->setVisible(false);
}

void FameSystemController::clearPendingLevelUps() {}

bool FameSystemController::checkAndShowLevelUpOnMainMenuEnter() {
    return false;
}

void FameSystemController::showSeasonStartAndEndPopups(int, int) {}

void FameSystemController::checkAndShowFamePointGainAnimOnMainMenu(engine::Node*) {}

void FameSystemController::showFameLadderPopup() {
    sayComingSoon();
}

bool FameSystemController::shouldShowFUEPointerOnHUD() const {
    return false;
}
