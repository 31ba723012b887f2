/*
 * Pins the text that currency sources, collectable types and persistent statistics are converted
 * to and from. The conversions are free functions, and text that a reader doesn't know gives a
 * fallback value instead of an error. Upper and lower case are told apart. The last test goes a
 * step further and reads a whole statistics record from JSON.
 */
#include "app_core/account/unused/EPersistentStatType.h"
#include "app_core/account/unused/UserPersistentStats.h"
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/collectables/dep_collectables/ECollectable.h"
#include "app_core/collectables/dep_collectables/ECollectableType.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace {

// The server and saved files use these names, so their misspellings must stay.
TEST(EnumNames, CurrencySourcesKeepTheirSpelling) {
    // The round trip finds a name that is spelled differently in the two directions, or that two
    // numbers share. It can't find a spelling changed in both, so some names are also written out
    // below.
    for (int32_t number = 0; number <= 56; ++number) {
        const auto source = static_cast<ECurrencySource>(number);
        EXPECT_EQ(ECurrencySource_fromString(ECurrencySource_toString(source)), source) << number;
    }
    EXPECT_EQ(ECurrencySource_toString(static_cast<ECurrencySource>(11)), "RAGULAR_INAPP");
    EXPECT_EQ(ECurrencySource_toString(static_cast<ECurrencySource>(41)), "SIT_N_GO_GAME_LOOSE");
    // Numbers outside the list share the name of number 8, so they don't survive a round trip:
    // 1000 becomes ENUM_NONDEFINED, which reads back as 8.
    EXPECT_EQ(ECurrencySource_toString(static_cast<ECurrencySource>(1000)), "ENUM_NONDEFINED");
    EXPECT_EQ(ECurrencySource_toString(static_cast<ECurrencySource>(-1)), "ENUM_NONDEFINED");
    const std::pair<const char*, int32_t> cases[] = {
        {"UNKOWN", 0}, {"UNKNOWN", 0}, {"spin_wheel", 0}, {"SPIN_WHEEL", 17}, {"ENUM_NONDEFINED", 8}, {"", 0},
    };
    for (const auto& [text, number] : cases)
        EXPECT_EQ(static_cast<int32_t>(ECurrencySource_fromString(text)), number) << text;
}

TEST(EnumNames, CollectableTypesKeepTheirSpelling) {
    EXPECT_EQ(ECollectableTypeV2_toDisplayString(ECollectableTypeV2::CHAADAR_RING), "Match3 Trophy");
    // LINEAR_MAIN is written as UNKNOWN, so its text can't be turned back into it.
    EXPECT_EQ(ECollectableTypeV2_toString(ECollectableTypeV2::LINEAR_MAIN), "UNKNOWN");
    EXPECT_EQ(ECollectableTypeV2_fromString("PROFILE_TAG"), ECollectableTypeV2::PROFILE_TAG);
    EXPECT_EQ(ECollectableTypeV2_fromString("profile_tag"), ECollectableTypeV2::UNKNOWN);
    EXPECT_TRUE(ECollectableTypeV2_isKnownByClient("ALL"));
    EXPECT_FALSE(ECollectableTypeV2_isKnownByClient("UNKNOWN"));

    using namespace dep_collectables;
    EXPECT_EQ(ECollectableType_toString(static_cast<ECollectableType>(5)), "EVENT_RIN");
    // Number 5 is written without the final G, and the full word isn't accepted in its place.
    EXPECT_EQ(ECollectableType_fromString("EVENT_RING"), ECollectableType::UNKNOWN);
    EXPECT_EQ(ECollectable_toString(static_cast<ECollectable>(12)), "UNKNOWN");
    EXPECT_EQ(ECollectable_fromString("PROFILE_BORDER_STORE_1"), ECollectable::PROFILE_BORDER_STORE_1);
    EXPECT_EQ(ECollectable_fromString("profile_border_store_1"), ECollectable::UNKNOWN);
}

TEST(EnumNames, PersistentStatisticsKeepTheirSpelling) {
    EXPECT_EQ(EPersistentStatType_toVisibleText(EPersistentStatType::POKER_ONLINE_HANDS_PLAYED), "Hand Played");
    EXPECT_EQ(EPersistentStatType_fromString("POKER_ONLINE_NUM_OF_ALLINS"),
              EPersistentStatType::POKER_ONLINE_NUM_OF_ALLINS);
    EXPECT_EQ(EPersistentStatType_fromString("poker_online_hands_won"), EPersistentStatType::UNKNOWN);
    for (const int32_t number : {56, 99, 108})
        EXPECT_EQ(EPersistentStatType_toString(static_cast<EPersistentStatType>(number)), "UNKNOWN") << number;
}

TEST(EnumNames, PersistentStatisticIsReadUpToTheFirstMissingField) {
    rapidjson::Document json;
    // The type is a number where a name is expected, so reading stops there: the id before it is
    // kept, while value stays at -1 although the JSON holds 3.
    json.Parse(R"({"userPersistentStatsId":9,"type":51,"value":3})");
    const auto record = UserPersistentStats::createFromJsonObject(json);
    EXPECT_EQ(record->userPersistentStatsId, 9);
    EXPECT_EQ(record->type, EPersistentStatType::UNKNOWN);
    EXPECT_EQ(record->value, -1);
}

} // namespace
