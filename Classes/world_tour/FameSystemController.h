#pragma once

#include "app_core/wallet/CurrencyLevelBenefits.h"

#include <cstdint>
#include <memory>

class FutureEvent;
enum class ECurrencySource : int32_t;
namespace engine {
class Node;
}

// Awards fame points, pays for new levels and shows the popups of the leagues. Main thread only.
class FameSystemController {
public:
    using ECurrencyLevelBenefits = CurrencyLevelBenefits::ECurrencyLevelBenefits;

    static FameSystemController& getInstance();

    // Returns the added points.
    int64_t addFamePointsOnWinning(ECurrencySource source, int64_t chips);
    // Returns `famePoints`, or an estimate from the XP level if they are unknown (-1).
    int64_t getFamePointsToShowForOpponent(int64_t famePoints, int xpLevel) const;
    // Return the percentage that the player's league adds to gains of this kind, and show it in a node.
    int64_t getExtraPercentForFameLevel(ECurrencyLevelBenefits kind) const;
    void updateFameBonusHolder(engine::Node* holder, ECurrencyLevelBenefits kind);

    void clearPendingLevelUps();
    // Shows the popup for the last season's reward or, if that was paid, those for new levels. Returns false if nothing
    // is pending.
    bool checkAndShowLevelUpOnMainMenuEnter();
    bool checkAndShowActualLevelUp();
    bool doShowLevelUp(const std::shared_ptr<FutureEvent>& event);
    // Pays the event's chips and removes the event. If they were already paid, it only removes the event.
    void claimLevelUp(const std::shared_ptr<FutureEvent>& event);
    // Removes an event that was paid just before the app was killed. Call it at launch, before new chips are added to
    // that event.
    void removeClaimedLevelUp();

    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void checkAndShowFamePointGainAnimOnMainMenu(engine::Node* parent);
    void showFameLadderPopup();
    void showInfoPopupWithTabs();
    bool shouldShowFUEPointerOnHUD() const;
};
