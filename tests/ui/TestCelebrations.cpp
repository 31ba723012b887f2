/*
 * Loads each celebration scene with its opening animation, lets it run for a second and checks
 * that a sound was played. A new celebration is covered by adding a row.
 */
#include "app_core/ui_core/ZvUI.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

struct Celebration {
    // Path below csd_resources, without the extension.
    const char* file;
    const char* animation = "center_pop_in";
};

TEST(Celebrations, PlayASoundWhenTheyOpen) {
    // A scene with two opening animations has a row for each, since either could be silent.
    const Celebration celebrations[] = {
        {"ui/level_up/level_up_reward_popup"},
        {"ui/level_up/chips_collect", "animation_coin_appear"},
        {"fame_popup_levelup"},
        {"fame_notif_levelup", "level_up_drop_down"},
        {"fame_notif_checkpoint", "level_up_drop_down"},
        {"trophyReward_popup_v2"},
        {"SitngoChaadarGameOverWinPopup", "center_pop_in_0"},
        {"SitngoChaadarGameOverWinPopup", "center_pop_in_1"},
        {"RankingResultPopupSITNGO_win"},
        {"RankingResultPopupCHAADAR_win"},
        {"coin_rewards"},
        {"ui/hud_walletanim/hud_walletanim_fly_coin_small", "animation_coin_appear"},
        {"piggybank_icon", "chips_add_animation"},
        {"piggybank_popup_reward"},
        {"feature_treasure_box/csd/treasurebox_popup_1"},
        {"feature_treasure_box/csd/treasure_box_reward_node", "reward_coming_out_anim"},
        {"feature_shop/csd/shop_tile_reward_popup_banner", "enter_anim_owned_delay"},
        {"feature_shop/csd/shop_tile_reward_popup_character", "enter_anim_owned_delay"},
        {"feature_shop/csd/shop_tile_reward_popup_header", "enter_anim_owned_delay"},
    };
    ScreenRig rig;
    for (const auto& [file, animation] : celebrations) {
        // Drops the sounds of the previous row, which would otherwise hide a silent scene.
        engine::testing::sounds().clear();
        const auto scene = ZvUI::getAnimatedNodeFromTessel(std::string("csd_resources/") + file + ".csb", animation);
        ASSERT_TRUE(scene) << file;
        rig.add(scene);
        // A sound that starts later than this counts as missing.
        rig.advance(1);
        EXPECT_FALSE(engine::testing::sounds().empty()) << file << " is silent during " << animation;
        // Otherwise this scene would keep running during the next rows and could play sounds
        // there.
        scene->removeFromParent();
    }
}

} // namespace
