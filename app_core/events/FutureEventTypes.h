#pragma once

#include <cstdint>

// What future events record. The numbers stand in the stored file.
namespace FutureEventTypes {

// Rewards that wait to be shown.
inline constexpr int32_t fameLevelUp = 1;
inline constexpr int32_t xpLevelUp = 2;
inline constexpr int32_t battlePassReward = 3;

inline constexpr int32_t piggyFillAnimation = 101;
inline constexpr int32_t questTaskProgress = 102;
inline constexpr int32_t questsCompleted = 201;
inline constexpr int32_t newQuests = 202;
// Its badge shows until the player has seen it.
inline constexpr int32_t newCollectable = 220;
// A game of a streak that the player may have left.
inline constexpr int32_t unfinishedSitNGo = 230;
// Counts that the server has not taken yet.
inline constexpr int32_t collectableSync = 301;

// Of the Sit-and-Go event: its configuration, and the reward of its leaderboard.
inline constexpr int32_t sitNGoEvent = 501;
inline constexpr int32_t metaGameInAppItem = 502;
inline constexpr int32_t crossPromotionReward = 511;

inline constexpr int32_t trophyProgress = 601;
inline constexpr int32_t miniGameKeys = 602;
inline constexpr int32_t miniGameKeyProgress = 603;

inline constexpr int32_t privacyConsent = 701;

// What the player has seen of the mini games.
inline constexpr int32_t bestFiveCardsSeen = 901;
inline constexpr int32_t matchCardsSeen = 902;
inline constexpr int32_t pokerBlitzSeen = 903;
inline constexpr int32_t miniGameBuyInSeen = 904;

} // namespace FutureEventTypes
