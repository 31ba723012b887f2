#pragma once

#include "Classes/rooms/EPokerBotStrategy.h"

#include <cstdint>

class PokerBotUtils {
public:
    // Returns whether a bot pays this amount for a call or a raise. The odds depend on its chance of winning, the size
    // of the pot and its character. `averageLevel` is ignored.
    static bool shouldCall(float probability, int64_t pot, int64_t amount, int64_t ownBet, int64_t balance,
                           int64_t smallBlind, int64_t currentBet, uint64_t boardCards, bool isRaise,
                           int32_t aggression, int32_t iq, float averageLevel, EPokerBotStrategy strategy);
    static void printBotInfo(int32_t, int32_t, EPokerBotStrategy) {}
};
