#pragma once

#include "app_core/wallet/CurrencyLevelBenefits.h"

#include <cstdint>
#include <memory>

class FutureEvent;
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
    // What a season's end or new levels still have to pay, in this order. False when nothing is due.
    bool checkAndShowLevelUpOnMainMenuEnter();
    bool checkAndShowActualLevelUp();
    bool doShowLevelUp(const std::shared_ptr<FutureEvent>& event);
    // Pays the event's chips, once: it may be asked for an event that an earlier run has paid.
    void claimLevelUp(const std::shared_ptr<FutureEvent>& event);
    // For the start, before new chips are added to an event that was paid already.
    void removeClaimedLevelUp();

    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void checkAndShowFamePointGainAnimOnMainMenu(engine::Node* parent);
    void showFameLadderPopup();
    void showInfoPopupWithTabs();
    bool shouldShowFUEPointerOnHUD() const;
};
