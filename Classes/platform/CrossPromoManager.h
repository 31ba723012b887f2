#pragma once

#include "Classes/platform/PopupTurn.h"

#include <cstdint>
#include <memory>
#include <vector>

class CrossPromoGameDetails;

// Pays the player for another game of ours that he has tried. None is offered any more this way, but who has tapped the
// offer still gets his prize. Main thread only.
class CrossPromoManager {
public:
    static CrossPromoManager& getInstance();

    void initData();
    // Never one.
    std::shared_ptr<CrossPromoGameDetails> getGameToPromote() const { return nullptr; }
    std::shared_ptr<CrossPromoGameDetails> getGameById(int32_t gameId) const;
    void checkAndShowPrizePopup();

private:
    CrossPromoManager() { initData(); }
    // The game that he has tapped and installed, until he has collected its prize.
    std::shared_ptr<CrossPromoGameDetails> getGameToPayFor() const;

    std::vector<std::shared_ptr<CrossPromoGameDetails>> games;
    PopupTurn turn;
};
