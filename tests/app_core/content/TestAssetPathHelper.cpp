/*
 * Checks which image and sound paths are chosen for currencies, amounts and numbered items. The
 * paths are compared as text, without looking for the files. Two inputs are shared state instead
 * of arguments: the edition in AppConfig, which selects the limits for stacks of chips, and the
 * icon of the battle pass points, which stays set until it's changed.
 */
#include "app_core/content/AssetPathHelper.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

TEST(AssetPathHelper, PackPicturesDependOnAmountAndEdition) {
    engine::testing::startTest();
    const std::string folder = "csd_resources/feature_adaptive_purchase/images/";
    // A limit belongs to the lower picture: 2,000,000 gives 03 and 2,000,001 gives 04. A negative
    // amount gives 03 too, and 1,500,000,001 gives 01 instead of a number after 08. Edition 9 has
    // higher limits, so 45,000,000 still gives 03.
    const std::tuple<int, ECurrency, int64_t, const char*> packs[] = {
        {6, ECurrency::COIN, -5, "sale_chips_stack_03.png"},
        {6, ECurrency::COIN, 2'000'000, "sale_chips_stack_03.png"},
        {6, ECurrency::COIN, 2'000'001, "sale_chips_stack_04.png"},
        {6, ECurrency::COIN, 1'500'000'000, "sale_chips_stack_08.png"},
        {6, ECurrency::COIN, 1'500'000'001, "sale_chips_stack_01.png"},
        {9, ECurrency::COIN, 45'000'000, "sale_chips_stack_03.png"},
        {9, ECurrency::COIN, 450'000'001, "sale_chips_stack_07.png"},
        {6, ECurrency::GEMS, 110, "quick_sale_gems_stack_02.png"},
        {6, ECurrency::GEMS, 111, "quick_sale_gems_stack_03.png"},
        {6, ECurrency::GEMS, 651, "quick_sale_gems_stack_05.png"},
        {6, ECurrency::XP, 1, "xp_stack.png"},
    };
    for (const auto& [edition, currency, amount, file] : packs) {
        AppConfig::Ins().app_id = edition;
        EXPECT_EQ(AssetPathHelper::getCurrencyPackImagePath(currency, amount), folder + file) << amount;
    }
    EXPECT_EQ(AssetPathHelper::getCurrencyPackImagePath(ECurrency::LINEAR_COLLECTABLE_POINTS1, 1), "");
}

TEST(AssetPathHelper, BattlePassPointsHaveTheIconOfTheSeason) {
    using Paths = AssetPathHelper;
    const ECurrency points = ECurrency::BATTLE_PASS_POINTS;
    Paths::setBPPSingleCurrencyCDNPath("cdn_others/season.png");
    EXPECT_EQ(Paths::getIconPathForCurrency(points, 0), "cdn_others/season.png");
    EXPECT_EQ(Paths::getCurrencyTypeIconPathMap().at(5), "cdn_others/season.png");
    // The picture for rewards doesn't follow the season's icon.
    EXPECT_EQ(Paths::getImagePathForRewards(points), "csd_resources/ui/currency_stack_in_rewards/bpp_stack_reward.png");
    // An empty path brings back the built-in icon. It also resets the static setting, which would
    // otherwise outlast the test.
    Paths::setBPPSingleCurrencyCDNPath("");
    EXPECT_EQ(Paths::getIconPathForCurrency(points, 0), "csd_resources/feature_battle_pass/images/bpp.png");
    EXPECT_EQ(Paths::getIconPathForCurrency(ECurrency::LINEAR_COLLECTABLE_POINTS1, 0),
              "csd_resources/ui/single_currency_icons/gem.png");
}

TEST(AssetPathHelper, ReturnsThePathsOfNumberedFiles) {
    // Hand rankings run from 1, the royal flush, to 9, the high card, and the numbers on either
    // side give an empty path. Profile tags share the folder and file pattern of the collectables.
    const std::pair<std::string, const char*> paths[] = {
        {AssetPathHelper::getPathForCollectableV2Main(2001), "cdn_others/collectablev2/coll_img_main_2001.png"},
        {AssetPathHelper::getPathForProfileTag(7), "cdn_others/collectablev2/coll_img_main_7.png"},
        {AssetPathHelper::getSitNGoTrophyNameImagePath(3),
         "csd_resources/feature_rings/images/collectables/sng_trophy_txt_3.png"},
        {AssetPathHelper::getClosedTreasureBoxImagePath(1),
         "csd_resources/feature_treasure_box/images/treasure_box_close_1.png"},
        {AssetPathHelper::getPathForHandRankingStatusSound(1), "sounds/hand_ranking_voices/voice_royal_flush.mp3"},
        {AssetPathHelper::getPathForHandRankingStatusSound(9), "sounds/hand_ranking_voices/voice_high_card.mp3"},
        {AssetPathHelper::getPathForHandRankingStatusSound(0), ""},
        {AssetPathHelper::getPathForHandRankingStatusSound(10), ""},
    };
    for (const auto& [path, expected] : paths)
        EXPECT_EQ(path, expected);
    const auto cached = AssetPathHelper::getFilesToCacheOnGameLoad();
    // The size and both ends of the list are fixed here, so a change to the list may have to be
    // repeated in these checks. The double slash is part of the expected text.
    EXPECT_EQ(cached.size(), 93);
    EXPECT_EQ(cached.front(), "csd_resources//gift.png");
    EXPECT_EQ(cached.back(), "csd_resources/ui/main_menu/wheel_button.png");
}
