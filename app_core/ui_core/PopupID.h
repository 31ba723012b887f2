#pragma once

#include <cstdint>

// Identifies a popup in analytics and for listeners. -1 means none.
using PopupID = int32_t;

// The analytics names of the popups and their ids. PopupIDConverter creates its table from this list.
#define POPUP_IDS(ID)                                                                                                  \
    ID(UNKNOWN, -1)                                                                                                    \
    ID(CONNECTION_ERROR_POPUP_ROOM, 1)                                                                                 \
    ID(PURCHASE_POPUP, 2)                                                                                              \
    ID(SALE_POPUP, 3)                                                                                                  \
    ID(ENTRY_BONUS_POPUP, 4)                                                                                           \
    ID(EDIT_NAME_POPUP, 5)                                                                                             \
    ID(PROFILE_PIC_SELECTION_POPUP, 6)                                                                                 \
    ID(DAILY_BONUS_POPUP, 7)                                                                                           \
    ID(SECRET_GIFT_POPUP, 8)                                                                                           \
    ID(SOCIAL_POPUP_MAIN, 9)                                                                                           \
    ID(SEND_FRIEND_REQUEST_BY_USERID, 10)                                                                              \
    ID(REFERRAL_POPUP, 11)                                                                                             \
    ID(QUEST_MAIN_POPUP, 12)                                                                                           \
    ID(SPIN_WHEEL_POPUP, 13)                                                                                           \
    ID(BUY_IN_POPUP, 14)                                                                                               \
    ID(PIGGY_BANK, 15)                                                                                                 \
    ID(SITNGO_SELECTION_POPUP, 16)                                                                                     \
    ID(CHAADAR_SELECTION_POPUP, 17)                                                                                    \
    ID(ADAPTIVE_PURCHASE_POPUP, 18)                                                                                    \
    ID(FAME_LADDER_POPUP, 19)                                                                                          \
    ID(FAME_LEVEL_UP_POPUP, 20)                                                                                        \
    ID(FAME_INFO_POPUP_WITH_TABS, 21)                                                                                  \
    ID(FAME_BENEFITS_POPUP, 22)                                                                                        \
    ID(FAME_INGAME_INFO_POPUP, 23)                                                                                     \
    ID(XP_LEVEL_UP_POPUP, 24)                                                                                          \
    ID(CHAT_POPUP, 26)                                                                                                 \
    ID(SITNGO_ALL_TROPHIES_POPUP, 27)                                                                                  \
    ID(CHAADAR_ALL_TROPHIES_POPUP, 28)                                                                                 \
    ID(QUEST_NEW_BADGE_POPUP, 29)                                                                                      \
    ID(QUEST_PURCHASE_POPUP, 30)                                                                                       \
    ID(SETTINGS_MAIN_POPUP, 31)                                                                                        \
    ID(FESTIVE_REWARD_POPUP, 32)                                                                                       \
    ID(WHATS_NEW_POPUP, 33)                                                                                            \
    ID(TABLE_INFO_POPUP, 34)                                                                                           \
    ID(RANKING_REWARD_POPUP, 35)                                                                                       \
    ID(REFERRAL_MILESTONE_REWARD_POPUP, 36)                                                                            \
    ID(SAGAMAP_FUE_POPUP, 37)                                                                                          \
    ID(SAGAMAP_INFO_POPUP, 38)                                                                                         \
    ID(SOCIAL_USER_INFO_POPUP, 39)                                                                                     \
    ID(PREVIOUS_GAME_OVERVIEW, 40)                                                                                     \
    ID(RATE_APP_PROMPT_POPUP, 41)                                                                                      \
    ID(RATE_APP_POPUP, 42)                                                                                             \
    ID(FAQ_POPUP, 43)                                                                                                  \
    ID(TREASURE_BOX_POPOP, 44)                                                                                         \
    ID(TREASURE_BOX_INFO_POPOP, 45)                                                                                    \
    ID(CROSS_PROMO_POPUP, 46)                                                                                          \
    ID(CROSS_PROMO_REWARD_POPUP, 47)                                                                                   \
    ID(MINI_GAME_MATCH_CARDS_MAIN_POPOP, 48)                                                                           \
    ID(MINI_GAME_BEST_FIVE_CARDS_MAIN_POPOP, 49)                                                                       \
    ID(MINI_GAME_POKER_BLITZ, 50)                                                                                      \
    ID(MINI_GAME_BUY_IN_POPUP, 51)                                                                                     \
    ID(DELETE_ACCOUNT_ATTEMPT_POPUP, 52)                                                                               \
    ID(DELETE_ACCOUNT_SUCESS_POPUP, 53)                                                                                \
    ID(GAME_BLOCKED_PLAY_AGE_SIGNAL, 54)                                                                               \
    ID(PURCHASE_BLOCKED_PLAY_AGE_SIGNAL, 55)

// The popups that only this game has. GameSpecificPopupIDConverter holds their names.
#define GAME_POPUP_IDS(ID)                                                                                             \
    ID(SAGA_MAP_INTRO_POPUP, 10001)                                                                                    \
    ID(SAGA_MAP_ALBUM_POPUP, 10002)                                                                                    \
    ID(SAGA_MAP_WORLD_TOUR_POPUP, 10003)                                                                               \
    ID(SIT_N_GO_EVENT, 10004)

struct PopupIDs {
#define POPUP_ID(name, id) name = id,
    enum : PopupID { POPUP_IDS(POPUP_ID) GAME_POPUP_IDS(POPUP_ID) };
#undef POPUP_ID
};
