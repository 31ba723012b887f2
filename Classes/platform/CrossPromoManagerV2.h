#pragma once

#include <memory>

class GenericPrizeValidator;

// Which of our other games may be offered to the player, and for what reward. Main thread only.
class CrossPromoManagerV2 {
public:
    static CrossPromoManagerV2& getInstance();

    std::shared_ptr<GenericPrizeValidator> prizeValidator;
};
