#include "app_core/ui_core/PopupIDConverter.h"

#include <array>

namespace {

PopupIDConverter* installed = nullptr;

constexpr const char* noName = "ENUM_NONDEFINED";

// From id -1 on.
constexpr std::array names{
    "UNKNOWN",
    noName,
    "CONNECTION_ERROR_POPUP_ROOM",
    "PURCHASE_POPUP",
    "SALE_POPUP",
    "ENTRY_BONUS_POPUP",
    "EDIT_NAME_POPUP",
    "PROFILE_PIC_SELECTION_POPUP",
    "DAILY_BONUS_POPUP",
    "SECRET_GIFT_POPUP",
    "SOCIAL_POPUP_MAIN",
    "SEND_FRIEND_REQUEST_BY_USERID",
    "REFERRAL_POPUP",
    "QUEST_MAIN_POPUP",
    "SPIN_WHEEL_POPUP",
    "BUY_IN_POPUP",
    "PIGGY_BANK",
    "SITNGO_SELECTION_POPUP",
    "CHAADAR_SELECTION_POPUP",
    "ADAPTIVE_PURCHASE_POPUP",
    "FAME_LADDER_POPUP",
    "FAME_LEVEL_UP_POPUP",
    "FAME_INFO_POPUP_WITH_TABS",
    "FAME_BENEFITS_POPUP",
    "FAME_INGAME_INFO_POPUP",
    "XP_LEVEL_UP_POPUP",
    noName,
    "CHAT_POPUP",
    "SITNGO_ALL_TROPHIES_POPUP",
    "CHAADAR_ALL_TROPHIES_POPUP",
    "QUEST_NEW_BADGE_POPUP",
    "QUEST_PURCHASE_POPUP",
    "SETTINGS_MAIN_POPUP",
    "FESTIVE_REWARD_POPUP",
    "WHATS_NEW_POPUP",
    "TABLE_INFO_POPUP",
    "RANKING_REWARD_POPUP",
    "REFERRAL_MILESTONE_REWARD_POPUP",
    "SAGAMAP_FUE_POPUP",
    "SAGAMAP_INFO_POPUP",
    "SOCIAL_USER_INFO_POPUP",
    "PREVIOUS_GAME_OVERVIEW",
    "RATE_APP_PROMPT_POPUP",
    "RATE_APP_POPUP",
    "FAQ_POPUP",
    "TREASURE_BOX_POPOP",
    "TREASURE_BOX_INFO_POPOP",
    "CROSS_PROMO_POPUP",
    "CROSS_PROMO_REWARD_POPUP",
    "MINI_GAME_MATCH_CARDS_MAIN_POPOP",
    "MINI_GAME_BEST_FIVE_CARDS_MAIN_POPOP",
    "MINI_GAME_POKER_BLITZ",
    "MINI_GAME_BUY_IN_POPUP",
    "DELETE_ACCOUNT_ATTEMPT_POPUP",
    "DELETE_ACCOUNT_SUCESS_POPUP",
    "GAME_BLOCKED_PLAY_AGE_SIGNAL",
    "PURCHASE_BLOCKED_PLAY_AGE_SIGNAL",
};
static_assert(names.size() == 57);

} // namespace

void PopupIDConverter::setInstance(PopupIDConverter* converter) {
    installed = converter;
}

PopupIDConverter* PopupIDConverter::getInstance() {
    return installed;
}

std::string PopupIDConverter::convertToString(PopupID id) {
    if (std::string name = gameSpecificConvertToString(id); !name.empty())
        return name;
    return id >= -1 && id < static_cast<PopupID>(names.size()) - 1 ? names[static_cast<size_t>(id + 1)] : noName;
}
