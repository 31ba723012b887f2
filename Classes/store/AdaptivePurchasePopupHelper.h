#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <memory>

class GenericPrize;
class Popup;

// Offers the smallest pack that makes up for what the player lacks. Main thread only.
class AdaptivePurchasePopupHelper {
public:
    // Who asks.
    enum class EAdaptivePurchasePopupSource : int32_t {
        TOURNAMENT_TILE = 1,
        SPIN_WHEEL = 2,
        FRIEND_TILE = 3,
        TOURNAMENT_OVER = 4,
        TABLE = 5,
        QUESTS = 6,
    };

    static AdaptivePurchasePopupHelper& getInstance();

    // Null when there is nothing to offer.
    engine::RefPtr<Popup> showAdaptivePurchasePopup(const std::shared_ptr<GenericPrize>& need,
                                                    EAdaptivePurchasePopupSource source);
};
