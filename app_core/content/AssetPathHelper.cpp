#include "app_core/content/AssetPathHelper.h"

#include "app_core/settings/Editions.h"
#include "app_core/wallet/ECurrency.h"

namespace {

const std::string icons = "csd_resources/ui/single_currency_icons/";
const std::string heaps = "csd_resources/ui/currency_stack_in_rewards/";
const std::string packs = "csd_resources/feature_adaptive_purchase/images/";
const std::string rings = "csd_resources/feature_rings/images/collectables/";
const std::string boxes = "csd_resources/feature_treasure_box/images/treasure_box_";
const std::string collectables = "cdn_others/collectablev2/coll_img_";

std::string seasonIcon;
std::string seasonReward;

// The picture for packs that contain up to this amount of a currency, inclusive.
struct Tier {
    int64_t upTo;
    const char* name;
};

constexpr int64_t anyAmount = std::numeric_limits<int64_t>::max();
constexpr Tier gemTiers[] = {{110, "02"}, {250, "03"}, {650, "04"}, {anyAmount, "05"}};
constexpr Tier chipTiers[] = {{2'000'000, "03"},   {20'000'000, "04"},    {100'000'000, "05"}, {300'000'000, "06"},
                              {600'000'000, "07"}, {1'500'000'000, "08"}, {anyAmount, "01"}};
constexpr Tier teenPattiChipTiers[] = {
    {45'000'000, "03"}, {120'000'000, "04"}, {250'000'000, "05"}, {450'000'000, "06"}, {anyAmount, "07"}};

std::string pack(const std::string& name, std::span<const Tier> tiers, int64_t amount) {
    const auto tier = std::find_if(tiers.begin(), tiers.end(), [&](const Tier& t) { return amount <= t.upTo; });
    return packs + name + tier->name + ".png";
}

std::string picture(const std::string& folderAndName, int number) {
    return folderAndName + std::to_string(number) + ".png";
}

constexpr const char* handVoices[] = {"royal_flush",     "four_of_a_kind", "full_house", "flush",    "straight",
                                      "three_of_a_kind", "two_pair",       "pair",       "high_card"};

const std::pair<const char*, std::vector<const char*>> filesToCache[] = {
    {"csd_resources//", {"gift.png", "gift_bag.png"}},
    {"csd_resources/ui/",
     {"arrow.png", "bubble.png", "button_6.png", "button_only_boundary.png", "cart_icon.png", "hud_rules_boundary.png",
      "hud_rules_button.png", "hud_rules_button_h.png", "invite_buttons_fb.png", "invite_buttons_whatsapp.png",
      "poker_bet_button.png", "poker_bet_button_check_d.png", "poker_bet_button_d.png", "rounded_shine.png",
      "spinner.png", "spinner2.png", "sunburn_bg.png"}},
    {"csd_resources/ui/common/",
     {"10000.png",
      "100000.png",
      "1000000.png",
      "boundary2pxl_9patch.png",
      "boundary_9patch.png",
      "boundary_9patch_upper_cut.png",
      "boundary_grey_9patch.png",
      "button_9patch.png",
      "button_9patch_blue_boundary.png",
      "button_9patch_blue_boundary_nonshadow.png",
      "button_9patch_greenblue.png",
      "button_blue_slice9.png",
      "circle_fill.png",
      "edit_icon.png",
      "fill_transperant.png",
      "fill_white.png",
      "fill_white_semitransparent.png",
      "glow_green.png",
      "glow_red.png",
      "glow_round.png",
      "glow_star.png",
      "glow_star2.png",
      "gradient.png",
      "line.png",
      "slider_progress2.png",
      "tile_orange_bndry.jpg",
      "trophy_gold.png",
      "trophy_silver.png"}},
    {"csd_resources/ui/popup/",
     {"background_full.jpg", "background_small.png", "bg_full_window.png", "button.png", "chat_bg.png",
      "close-button-2.png", "scroll_bg.png", "switch_button.png", "switch_button_d.png", "switch_button_h.png",
      "switch_button_inner.png", "switch_button_inner_d.png"}},
    {"csd_resources/ui/slider/", {"sliderThumb.png"}},
    {"csd_resources/ui/popup/purchase/", {"chip_for_table_anim.png"}},
    {"csd_resources/ui/popup/rankings/",
     {"black.png", "divider.png", "help_button.png", "rank_badge_bg.png", "rank_badge_bg_0.png", "rank_badge_bg_1.png",
      "rank_badge_bg_2.png", "rank_badge_bg_3.png", "rank_tile_points_bg.png", "ranking_tab_bg.png",
      "ranking_tab_bg_h.png", "ranking_tile.png", "ranking_tile_my_bg.png", "ranking_tile_self_overlay.png",
      "tile_red_light.png"}},
    {"csd_resources/ui/popup/side_menu/", {"facebook_login.png", "side_menu_close.png", "stats_button.png"}},
    {"csd_resources/ui/main_menu/",
     {"cross_promo_button.png", "daily_bonus_button.png", "facebook_invite_button.png", "facebook_login_button.png",
      "leaderboard_button.png", "play_blackjack.png", "play_chaadar.png", "play_poker.png", "play_poker_online.png",
      "play_sitngo.png", "rate_app_btn.png", "rewarded_video_button.png", "secret_gift.png", "wheel_button.png"}},
};

} // namespace

std::string AssetPathHelper::getIconPathForCurrency(ECurrency currency, int64_t) {
    switch (currency) {
    case ECurrency::COIN:
        return icons + "poker_chip.png";
    case ECurrency::XP:
        return icons + "xp.png";
    case ECurrency::FAMEPOINTS:
        return icons + "fp.png";
    case ECurrency::BATTLE_PASS_POINTS:
        return seasonIcon.empty() ? "csd_resources/feature_battle_pass/images/bpp.png" : seasonIcon;
    default:
        return icons + "gem.png";
    }
}

std::string AssetPathHelper::getImagePathForRewards(ECurrency currency) {
    switch (currency) {
    case ECurrency::COIN:
        return heaps + "chip_stack_reward.png";
    case ECurrency::XP:
        return heaps + "xp_stack_reward.png";
    case ECurrency::FAMEPOINTS:
        return heaps + "fp_stack_reward.png";
    case ECurrency::BATTLE_PASS_POINTS:
        return seasonReward.empty() ? heaps + "bpp_stack_reward.png" : seasonReward;
    default:
        return heaps + "gem_stack_reward.png";
    }
}

std::map<int, std::string> AssetPathHelper::getCurrencyTypeIconPathMap() {
    std::map<int, std::string> paths;
    for (const ECurrency currency :
         {ECurrency::COIN, ECurrency::XP, ECurrency::GEMS, ECurrency::FAMEPOINTS, ECurrency::BATTLE_PASS_POINTS})
        paths[static_cast<int>(currency)] = getIconPathForCurrency(currency, 0);
    return paths;
}

std::string AssetPathHelper::getCurrencyPackImagePath(ECurrency currency, int64_t amount) {
    switch (currency) {
    case ECurrency::COIN:
        return isTeenPattiEdition() ? pack("sale_chips_stack_", teenPattiChipTiers, amount)
                                    : pack("sale_chips_stack_", chipTiers, amount);
    case ECurrency::XP:
        return packs + "xp_stack.png";
    case ECurrency::GEMS:
        return pack("quick_sale_gems_stack_", gemTiers, amount);
    case ECurrency::FAMEPOINTS:
        return packs + "fame_points_stack.png";
    case ECurrency::BATTLE_PASS_POINTS:
        return packs + "bpp_stack.png";
    default:
        return "";
    }
}

void AssetPathHelper::setBPPSingleCurrencyCDNPath(const std::string& path) {
    seasonIcon = path;
}

void AssetPathHelper::setBPPRewardIconCDNPath(const std::string& path) {
    seasonReward = path;
}

std::string AssetPathHelper::getPathForCollectableV2Main(int id) {
    return picture(collectables + "main_", id);
}

std::string AssetPathHelper::getPathForCollectableV2Name(int id) {
    return picture(collectables + "txt_", id);
}

std::string AssetPathHelper::getPathForCollectableImageForAlbum(const std::string& name) {
    return "cdn_others/collectable/" + name + ".png";
}

std::string AssetPathHelper::getPathForLinearMainCollectable(int number) {
    return picture(rings + "LINEAR_COLL_", number);
}

std::string AssetPathHelper::getPathForLinearChunkCollectable(int number) {
    return picture(rings + "LINEAR_CHUNK_", number);
}

std::string AssetPathHelper::getSitNGoTrophyNameImagePath(int number) {
    return picture(rings + "sng_trophy_txt_", number);
}

std::string AssetPathHelper::getChaadarTrophyImagePath(int number) {
    return picture(rings + "chaadar_trophy_", number);
}

std::string AssetPathHelper::getChaadarTrophyNameImagePath(int number) {
    return picture(rings + "chaadar_trophy_txt_", number);
}

std::string AssetPathHelper::getOpenTreasureBoxImagePath(int boxType) {
    return picture(boxes + "open_", boxType);
}

std::string AssetPathHelper::getClosedTreasureBoxImagePath(int boxType) {
    return picture(boxes + "close_", boxType);
}

std::string AssetPathHelper::getPathForHandRankingStatusSound(int handRank) {
    if (handRank < 1 || handRank > static_cast<int>(std::size(handVoices)))
        return "";
    return std::string("sounds/hand_ranking_voices/voice_") + handVoices[handRank - 1] + ".mp3";
}

std::vector<std::string> AssetPathHelper::getFilesToCacheOnGameLoad() {
    std::vector<std::string> paths;
    for (const auto& [folder, names] : filesToCache)
        for (const char* name : names)
            paths.push_back(std::string(folder) + name);
    return paths;
}
