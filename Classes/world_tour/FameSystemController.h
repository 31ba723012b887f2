#pragma once

#include "app_core/wallet/CurrencyLevelBenefits.h"

#include <cstdint>
#include <memory>

class FutureEvent;
enum class ECurrencySource : int32_t;
namespace engine {
class Node;
}

// Awards fame points, pays the chips for new levels and shows the popups of the leagues. Main thread only.
class FameSystemController {
public:
    using ECurrencyLevelBenefits = CurrencyLevelBenefits::ECurrencyLevelBenefits;

    static FameSystemController& getInstance();

    // Adds fame points for a win of this many chips, and returns them.
    int64_t addFamePointsOnWinning(ECurrencySource source, int64_t chips);
    // Returns `famePoints`, or an estimate from the XP level if they are unknown (-1).
    int64_t getFamePointsToShowForOpponent(int64_t famePoints, int xpLevel) const;
    // Players in higher leagues get more chips from purchases and some bonuses, such as the daily bonus. These two
    // return the extra percentage for one of these, or show it in a node.
    int64_t getExtraPercentForFameLevel(ECurrencyLevelBenefits kind) const;
    void updateFameBonusHolder(engine::Node* holder, ECurrencyLevelBenefits kind);

    void clearPendingLevelUps();
    // Shows the popup for the last season's reward or, if that was paid, those for new levels. Returns false if nothing
    // is pending.
    bool checkAndShowLevelUpOnMainMenuEnter();
    bool checkAndShowActualLevelUp();
    bool doShowLevelUp(const std::shared_ptr<FutureEvent>& event);
    // Pays the chips of a level-up event and removes the event. Does nothing if it was removed already.
    void claimLevelUp(const std::shared_ptr<FutureEvent>& event);

    // Fetches the new season's configuration if the current season is over. If the player doesn't belong to a season
    // yet, they join the current one.
    void refreshSeason();
    // If the player's season has ended, demotes them if they have too few points to keep their level, and shows the
    // popups for the season's end. If they haven't seen a new level yet, shows only that, and must be called again.
    // Returns whether the season has ended.
    bool checkAndShowSeasonEnd();
    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void checkAndShowFamePointGainAnimOnMainMenu(engine::Node* parent);
    void showFameLadderPopup();
    void showInfoPopupWithTabs();
    bool shouldShowFUEPointerOnHUD() const;
};
