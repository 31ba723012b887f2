/*
 * Checks how collectable ids are mapped to types, trophies, free profile items and chunks. The
 * helper derives this from ranges of numbers, so an id means something even without a catalogue.
 * An invalid input gives -1 or, for trophies, the first trophy.
 */
#include "app_core/collectables/CollectableIDHelper.h"

#include <gtest/gtest.h>

namespace {

const CollectableIDHelper& ids = CollectableIDHelper::getInstance();

TEST(CollectableIDHelper, DerivesTheTypeFromTheRangeOfTheId) {
    // The pairs test the edges of the ranges: 1100 still belongs to the first type and 1101 to the
    // next. Ids in a gap, such as 1300, give -1.
    const std::pair<int32_t, int32_t> cases[] = {
        {1000, -1},   {1001, 1001}, {1100, 1001}, {1101, 1002}, {1300, -1},   {1501, 1005}, {1700, 1006},  {2001, 1080},
        {4000, 1080}, {4001, 1020}, {6001, 1050}, {8010, 1090}, {9094, 1100}, {10050, -1},  {10120, 1200}, {10121, -1},
    };
    for (const auto& [id, type] : cases)
        EXPECT_EQ(static_cast<int32_t>(ids.getCollectableType(id)), type) << id;
    // The filter keeps the order of the ids and their duplicates, so 4001 comes back twice.
    EXPECT_EQ(ids.getCollectableIdsOfSpecificType({4001, 2001, 4005, 9001, 4001}, ECollectableTypeV2::PROFILE_TAG),
              (std::vector<int32_t>{4001, 4005, 4001}));
}

TEST(CollectableIDHelper, InvalidTrophyIndexReturnsTheFirstTrophy) {
    EXPECT_EQ(ids.getSitNGoTrophyIDForIndex(2), 1003);
    // Indexes start at 0 and the last valid one is 4, so 5 is already out of range.
    EXPECT_EQ(ids.getSitNGoTrophyIDForIndex(5), 1001);
    EXPECT_EQ(ids.getSitNGoTrophyIDForIndex(-1), 1001);
    EXPECT_EQ(ids.getChaadarTrophyIDForIndex(4), 1505);
    EXPECT_EQ(ids.getChaadarTrophyIDForIndex(7), 1501);
    EXPECT_TRUE(ids.isSitNGoFixedTrophy(1005));
    EXPECT_FALSE(ids.isSitNGoFixedTrophy(1006));
    EXPECT_FALSE(ids.isChaadarFixedTrophy(1001));
    EXPECT_EQ(ids.getBattlePassCollectableID(2), 10102);
    // Here indexes start at 1, and an invalid one gives -1 instead of the first item.
    EXPECT_EQ(ids.getBattlePassCollectableID(0), -1);
    EXPECT_EQ(ids.getBattlePassCollectableID(3), -1);
}

TEST(CollectableIDHelper, ReturnsTheFreeProfileItems) {
    EXPECT_EQ(ids.getFirstComplementaryCollectableIDForSelectionType(EUserSelectionType::SELECTION_TYPE_BANNER), 2001);
    EXPECT_EQ(ids.getFirstComplementaryCollectableIDForSelectionType(static_cast<EUserSelectionType>(4)), -1);
    EXPECT_EQ(ids.getFirstComplementaryCollectableID(ECollectableTypeV2::SITNGO_RING), -1);
    EXPECT_EQ(ids.getComplementaryCollectableIDs(ECollectableTypeV2::PROFILE_BANNER),
              (std::vector<int32_t>{2001, 2002, 2003, 2004}));
    EXPECT_EQ(ids.getCollectableTypeToSelectionType(ECollectableTypeV2::PROFILE_CHARACTER),
              EUserSelectionType::SELECTION_TYPE_CHARACTER);
}

TEST(CollectableIDHelper, FindsTheChunksOfALinearCollectable) {
    // Main ids are ten chunk numbers apart, of which four are used: 8001 starts at 9001, so 8003
    // starts at 9001 + 2 * 10 = 9021.
    EXPECT_EQ(ids.getLinearChunkCollectableIDsForMainID(8003), (std::vector<int32_t>{9021, 9022, 9023, 9024}));
    EXPECT_EQ(ids.getIndexOfMainLinearCollectableID(8010), 9);
}

} // namespace
