#pragma once

#include "Classes/rooms/EPokerBotStrategy.h"

#include <cstdint>

class PokerBotUtils {
public:
    // Whether a bot puts this amount in, for a call or for a raise, by its chance of winning, the size of the pot and
    // its character. Chance decides within fixed odds. The experience of the players does not count.
    static bool shouldCall(float probability, int64_t pot, int64_t amount, int64_t ownBet, int64_t balance,
                           int64_t smallBlind, int64_t currentBet, uint64_t boardCards, bool isRaise,
                           int32_t aggression, int32_t iq, float averageLevel, EPokerBotStrategy strategy);
    static void printBotInfo(int32_t, int32_t, EPokerBotStrategy) {}
};
