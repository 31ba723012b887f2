#pragma once

#include "Classes/platform/PopupTurn.h"

#include <cstdint>
#include <memory>
#include <vector>

class CrossPromoGameDetails;

// Rewards for trying another of our games. No games are offered this way any more, but players who have tapped such an
// offer still get their prize. Main thread only.
class CrossPromoManager {
public:
    static CrossPromoManager& getInstance();

    void initData();
    // Returns null, since no game is promoted any more.
    std::shared_ptr<CrossPromoGameDetails> getGameToPromote() const { return nullptr; }
    std::shared_ptr<CrossPromoGameDetails> getGameById(int32_t gameId) const;
    void checkAndShowPrizePopup();

private:
    CrossPromoManager() { initData(); }
    // Returns the game that the player has tapped and installed, or null if there is none or its prize was collected.
    std::shared_ptr<CrossPromoGameDetails> getGameToPayFor() const;

    std::vector<std::shared_ptr<CrossPromoGameDetails>> games;
    PopupTurn turn;
};
