#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <memory>

class GenericPrize;
class Popup;

// If the player has too few chips or gems for something, offers to sell them the smallest pack that's enough. Main
// thread only.
class AdaptivePurchasePopupHelper {
public:
    // Where the offer is made.
    enum class EAdaptivePurchasePopupSource : int32_t {
        TOURNAMENT_TILE = 1,
        SPIN_WHEEL = 2,
        FRIEND_TILE = 3,
        TOURNAMENT_OVER = 4,
        TABLE = 5,
        QUESTS = 6,
    };

    static AdaptivePurchasePopupHelper& getInstance();

    // Returns null if there is nothing to offer.
    engine::RefPtr<Popup> showAdaptivePurchasePopup(const std::shared_ptr<GenericPrize>& need,
                                                    EAdaptivePurchasePopupSource source);
};
