/*
 * Checks how lists of Sit-and-Go tournaments are read from JSON, replaced and searched, and how a
 * round number leads to a small blind. The tests load a list into a new SitNGoConfigManager with
 * parseJsonData and look at it through the getters, while addConfig changes a list that was loaded
 * before. The last test reads the packaged file and checks that its numbers fit together.
 */
#include "Classes/rooms/SitNGoConfigManager.h"
#include "cmake/Places.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

std::shared_ptr<SitNGoConfig> configOf(int64_t buyIn, int32_t eventType) {
    auto config = std::make_shared<SitNGoConfig>();
    config->buyInAmount = buyIn;
    config->eventType = eventType;
    return config;
}

} // namespace

TEST(SitNGoConfigManager, AnInvalidFileKeepsThePreviousList) {
    // A value of a wrong type rejects the whole file, and so does 3000000000, which doesn't fit
    // into an int32_t. A collectableID that is text is an exception and keeps its entry. A root
    // that isn't an array, or text that isn't JSON, empties the list instead.
    struct {
        const char* json;
        // The number of tournaments in the list, or -1 if the file is invalid and the previous list is kept.
        int count;
    } const cases[] = {
        {R"([{"buyInAmount":5},{"buyInAmount":6,"prizeAmounts":[3,2]}])", 2},
        {R"([{"collectableID":"abc"}])", 1},
        {R"([])", 0},
        {R"({"buyInAmount":5})", 0},
        {R"(no json)", 0},
        {R"([{"buyInAmount":5},{"smallBlinds":[50,2.5]}])", -1},
        {R"([{"buyInAmount":"5"}])", -1},
        {R"([{"rewardPoints":[3000000000]}])", -1},
        {R"([{"roundIndexes":7}])", -1},
        {R"([7])", -1},
    };
    for (const auto& c : cases) {
        SitNGoConfigManager store;
        // No valid row has three tournaments, so a list that was kept can't be mistaken for a new
        // one.
        store.parseJsonData(EGameId::SITNGO, R"([{"buyInAmount":1},{"buyInAmount":2},{"buyInAmount":3}])");
        store.parseJsonData(EGameId::SITNGO, c.json);
        EXPECT_EQ(store.getAllConfigs(EGameId::SITNGO).size(), c.count < 0 ? 3u : static_cast<size_t>(c.count))
            << c.json;
    }
    const auto config = SitNGoConfig::createFromJsonObject(rapidjson::Value(rapidjson::kObjectType));
    EXPECT_EQ(config->winsRequiredForFirstTrophy, 10);
    EXPECT_EQ(config->gameId, EGameId::SITNGO);
}

TEST(SitNGoConfigManager, ReturnsTheBlindOfEachRound) {
    // With rounds 0, 5, 10 and blinds 100, 200, 400, round 4 still has 100 and round 5 has 200. If
    // there are fewer blinds than rounds, the last blind stays. Before the first round index, or
    // if either list is empty, the blind is 0.
    struct {
        std::vector<int32_t> rounds;
        std::vector<int64_t> blinds;
        std::vector<int64_t> expected;
    } const cases[] = {
        {{0, 5, 10}, {100, 200, 400}, {0, 100, 100, 200, 200, 400, 400}},
        {{0, 5, 10}, {100, 200}, {0, 100, 100, 200, 200, 200, 200}},
        {{5}, {100}, {0, 0, 0, 100, 100, 100, 100}},
        {{0}, {}, {0, 0, 0, 0, 0, 0, 0}},
        {{}, {100}, {0, 0, 0, 0, 0, 0, 0}},
    };
    for (const auto& c : cases) {
        SitNGoConfig config;
        config.roundIndexes = c.rounds;
        config.smallBlinds = c.blinds;
        std::vector<int64_t> found;
        for (const int32_t round : {-1, 0, 4, 5, 9, 10, 99})
            found.push_back(config.getSmallBlind(round));
        EXPECT_EQ(found, c.expected);
    }
}

TEST(SitNGoConfigManager, FindsTournamentsByBuyInAndCollectable) {
    SitNGoConfigManager store;
    store.addConfig(EGameId::CHAADAR, configOf(5, 0));
    EXPECT_TRUE(store.getAllConfigs(EGameId::CHAADAR).empty()) << "no file was read for the game";

    // Both entries have the same buy-in, and the lookup by buy-in must return the first.
    store.parseJsonData(EGameId::SITNGO, R"([{"buyInAmount":5,"collectableID":7},{"buyInAmount":5,"eventType":2}])");
    const auto first = store.getConfigForBuyIn(EGameId::SITNGO, 5);
    EXPECT_EQ(first->collectableID, 7);
    EXPECT_EQ(store.getConfigForCollectableID(7), first);
    EXPECT_EQ(store.getConfigAtIndex(EGameId::SITNGO, -1), nullptr);
    EXPECT_EQ(store.getConfigAtIndex(EGameId::SITNGO, 2), nullptr);

    // Buy-in and event type together identify a tournament: 5 and 2 replace the second entry in
    // place, 5 and 3 are appended, and null is ignored, which leaves three.
    const auto replacement = configOf(5, 2);
    store.addConfig(EGameId::SITNGO, replacement);
    store.addConfig(EGameId::SITNGO, configOf(5, 3));
    store.addConfig(EGameId::SITNGO, nullptr);
    EXPECT_EQ(store.getAllConfigs(EGameId::SITNGO).size(), 3u);
    EXPECT_EQ(store.getConfigAtIndex(EGameId::SITNGO, 1), replacement);
    EXPECT_EQ(store.getAllConfigs(EGameId::SITNGO, 2), std::vector{replacement});
}

TEST(SitNGoConfigManager, PackagedTournamentsAreConsistent) {
    std::ifstream file(inSource("/assets/sitngo_config_local.json"));
    std::stringstream text;
    text << file.rdbuf();
    SitNGoConfigManager store;
    store.parseJsonData(EGameId::SITNGO, text.str());
    const auto configs = store.getAllConfigs(EGameId::SITNGO);
    // With an empty list, the loop below would pass without checking anything.
    ASSERT_EQ(configs.size(), 5u);
    for (const auto& config : configs) {
        // The prizes add up to the buy-ins of seven players.
        EXPECT_EQ(std::accumulate(config->prizeAmounts.begin(), config->prizeAmounts.end(), int64_t{0}),
                  7 * config->buyInAmount);
        EXPECT_EQ(config->smallBlinds.size(), config->roundIndexes.size());
        EXPECT_GE(config->smallBlinds.back(), config->startingChips) << "bots would never finish";
    }
}
