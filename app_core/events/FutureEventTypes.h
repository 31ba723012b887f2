#pragma once

#include <cstdint>

// Types of future events. The numbers are stored on players' devices, so don't change them.
namespace FutureEventTypes {

// Rewards that haven't been shown yet.
inline constexpr int32_t fameLevelUp = 1;
inline constexpr int32_t xpLevelUp = 2;
inline constexpr int32_t battlePassReward = 3;

inline constexpr int32_t piggyFillAnimation = 101;
inline constexpr int32_t questTaskProgress = 102;
inline constexpr int32_t questsCompleted = 201;
inline constexpr int32_t newQuests = 202;
// The rewards of a completed quest, which were paid when it expired.
inline constexpr int32_t expiredQuestsPaid = 203;
// What the player has earned at an event of the World Tour. It's paid if they don't collect it in time.
inline constexpr int32_t worldTourReward = 204;
// A reward of the World Tour that was paid because the player hadn't collected it in time.
inline constexpr int32_t worldTourRewardPaid = 205;
// The player has bought more time on the World Tour and can't use it yet.
inline constexpr int32_t worldTourTimeWaits = 206;
// What came with a bought level of the battle pass.
inline constexpr int32_t battlePassLevelPaid = 207;
// Shows a badge until the player has seen the collectable.
inline constexpr int32_t newCollectable = 220;
// An unfinished game of the Sit-and-Go streak event. If the player doesn't finish it, their streak is reset.
inline constexpr int32_t unfinishedSitNGo = 230;
// Tells the server how many of a collectable the player has. Only earlier versions of the app created these events.
inline constexpr int32_t collectableSync = 301;

// A leaderboard of the Sit-and-Go event, whose result the player must be told.
inline constexpr int32_t sitNGoEvent = 501;
// The product that the player last bought in the meta game. It determines the next offer.
inline constexpr int32_t metaGameInAppItem = 502;
inline constexpr int32_t crossPromotionReward = 511;

inline constexpr int32_t trophyProgress = 601;
inline constexpr int32_t miniGameKeys = 602;
inline constexpr int32_t miniGameKeyProgress = 603;

inline constexpr int32_t privacyConsent = 701;

// Which mini games the player has already seen.
inline constexpr int32_t bestFiveCardsSeen = 901;
inline constexpr int32_t matchCardsSeen = 902;
inline constexpr int32_t pokerBlitzSeen = 903;
inline constexpr int32_t miniGameBuyInSeen = 904;

} // namespace FutureEventTypes
