/*
 * Checks the built-in tables of rewards, bonuses, table locations and sounds against fixed values.
 * The rewards and bonuses are read directly from LoadingTables, while the locations are first
 * added to TableLocationManager and then looked up there. Pictures and sounds are also searched
 * for among the packaged files, so a wrong path fails here.
 */
#include "Classes/shell/LoadingTables.h"

#include "Classes/shell/PreloadedSounds.h"
#include "app_core/content/TableLocationManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

TEST(LoadingTables, RankingRewardsHaveTheirExactAmounts) {
    const auto specs = LoadingTables::rankingRewards();
    ASSERT_EQ(specs.size(), 34);
    // Places count from 0. The result is -1 if no row matches, which differs from all expected
    // amounts and so fails the comparison; a buy-in of -1, however, is a real row.
    const auto pays = [&](int64_t buyIn, EScoreDurationType period, int64_t place) {
        for (const auto& spec : specs)
            if (spec->gameId == EGameId::SITNGO && spec->buyInAmount == buyIn && spec->durationType == period)
                return spec->rewards.at(place).at(0)->amount;
        return int64_t{-1};
    };
    using enum EScoreDurationType;
    // The amounts don't follow a clean factor, so they can't be replaced by a formula. The first
    // daily place pays 40 times a buy-in of 10,000 or 2,000,000,000, but for 12,000,000 it pays
    // 480,000,032, which is 32 more than 40 times. The largest amounts also need 64 bits.
    const std::tuple<int64_t, EScoreDurationType, int64_t, int64_t> amounts[] = {
        {-1, DAILY, 0, 500'000'000},         {-1, DAILY, 19, 50'000'000},
        {10'000, DAILY, 0, 400'000},         {10'000, DAILY, 19, 20'000},
        {10'000, HOURLY, 1, 20'000},         {2'000'000'000, DAILY, 0, 80'000'000'000},
        {45'000'000, HOURLY, 3, 17'999'998}, {45'000'000, HOURLY, 19, 8'999'999},
        {12'000'000, DAILY, 0, 480'000'032}, {12'000'000, DAILY, 1, 240'000'016},
        {12'000'000, DAILY, 2, 120'000'008},
    };
    for (const auto& [buyIn, period, place, amount] : amounts)
        EXPECT_EQ(pays(buyIn, period, place), amount) << buyIn << " place " << place;
}

TEST(LoadingTables, EditionsHaveDifferentBonuses) {
    EXPECT_EQ(LoadingTables::entryBonus(9).size(), 2);
    EXPECT_EQ(LoadingTables::entryBonus(6).back().chipAmount, 50'000);
    EXPECT_EQ(LoadingTables::piggyBank(9).oneTimeAdditions.front(), 7'500'000);
    EXPECT_EQ(LoadingTables::piggyBank(6).oneTimeAdditions.front(), 150'000);
    EXPECT_EQ(LoadingTables::levelBenefits().size(), 25);
}

TEST(LoadingTables, EachBuyInHasALocationWithAPicture) {
    GameRig game;
    for (const TableLocationSpec& location : LoadingTables::tableLocations()) {
        TableLocationManager::getInstance().addTableLocation(location);
        EXPECT_TRUE(engine::files::exists(location.imagePath)) << location.imagePath;
    }
    // A location begins exactly at its lowest buy-in: 99,999 still belongs to Home Town, and
    // 100,000 is already Chandigarh.
    const std::pair<int64_t, const char*> places[] = {
        {0, "Home Town"}, {99'999, "Home Town"}, {100'000, "Chandigarh"}, {2'500'000'000, "Switzerland"}};
    for (const auto& [buyIn, name] : places)
        EXPECT_EQ(TableLocationManager::getInstance().getTableSpecForBuyIn(buyIn).locationName, name) << buyIn;
}

TEST(LoadingTables, EveryPreloadedSoundIsPackaged) {
    GameRig game;
    // The count must be changed together with the list, so a sound can't disappear from it
    // unnoticed.
    EXPECT_EQ(getPreloadedSounds().size(), 153);
    for (const std::string& sound : getPreloadedSounds())
        EXPECT_TRUE(engine::files::exists(sound)) << sound;
}
