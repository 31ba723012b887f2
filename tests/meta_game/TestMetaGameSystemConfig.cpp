/*
 * Gives JSON and hand-made objects to the configuration classes and checks what they accept.
 * Broken input has two outcomes: the whole configuration is rejected, or a faulty part is left out
 * and the rest is kept. Tables of cases express both as one number, -1 or the count of entries
 * left. The last test checks the packaged configurations of three turns.
 */
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"
#include "tests/meta_game/MiniGameRig.h"

namespace {

rapidjson::Document parse(const std::string& text) {
    rapidjson::Document document;
    document.Parse(text);
    return document;
}

// Reads a configuration from JSON and returns what `count` returns for it, or -1 if it was rejected.
template <typename Config, typename Count>
int64_t read(const std::string& text, Count count) {
    // The parsed document dies at the end of this statement, before the entries are counted, so a
    // configuration must copy what it keeps from the JSON. The null takes the place of the prize
    // validator.
    const auto config = Config::createFromJsonObject(parse(text), nullptr);
    return config ? count(*config) : -1;
}

struct Row {
    const char* text;
    int64_t entries;
};

} // namespace

TEST(MetaGameSystemConfig, RejectsIncompleteGames) {
    engine::testing::startTest();
    // The length of the game alone isn't enough, but an empty list of milestones is accepted. In
    // the last row one of three entries remains: the first has no rewards, and 7 is no object.
    const Row blitz[] = {
        {R"({"gameTimeInSec": 60})", -1},
        {R"({"gameTimeInSec": 60, "extraPurchaseTime": 30})", 0},
        {R"({"gameTimeInSec": 60, "mileStones": []})", 0},
        {R"({"mileStones": [{"Id": 1, "trophyPoints": 2}, {"Id": 2, "trophyPoints": 2, "rewards": []}, 7]})", 1},
    };
    for (const auto& [text, entries] : blitz)
        EXPECT_EQ(read<PokerBlitzMiniGameConfig>(text, [](const auto& c) { return std::ssize(c.mileStones); }), entries)
            << text;
    const Row match[] = {
        {R"({"numColumns": 4, "gameTime": 60})", -1},
        {R"({"numColumns": 4, "numRows": 3, "gameTime": 60})", 0},
        {R"({"timeRangeAndRewards": [{"Id": 1, "minTime": 0, "maxTime": 20, "trophyPoints": 1},
            {"Id": 2, "minTime": 20, "maxTime": 40, "trophyPoints": 2, "rewards": []}]})",
         1},
        {"[]", -1},
    };
    for (const auto& [text, entries] : match)
        EXPECT_EQ(read<MatchCardsMiniGameConfig>(text, [](const auto& c) { return std::ssize(c.timeRangeAndRewards); }),
                  entries)
            << text;
    // The first row lacks the number of columns. In the last row Pair is kept and Flush is
    // dropped, because its value is a list instead of a number.
    const Row five[] = {
        {R"({"numRows": 4, "gameTimeInSec": 60, "cardShowTimeInSec": 2})", -1},
        {R"({"numColumns": 6, "numRows": 4, "gameTimeInSec": 60, "cardShowTimeInSec": 2})", 0},
        {R"({"numColumns": 6, "numRows": 4, "gameTimeInSec": 60, "cardShowTimeInSec": 2,
            "handStatusTextToRewardsMap": {"Pair": 3, "Flush": []}})",
         1},
    };
    for (const auto& [text, entries] : five)
        EXPECT_EQ(read<BestFiveCardsMiniGameConfig>(
                      text, [](const auto& c) { return std::ssize(c.handStatusTextToRewardsMap); }),
                  entries)
            << text;
}

TEST(MetaGameSystemConfig, IsPlayableOnlyWithPairsAndTime) {
    struct Grid {
        int64_t columns, rows, seconds;
        bool playable;
    };
    // The number of cards must be even, above 0 and at most 52: 13 x 4 is the whole deck, 3 x 3 is
    // odd, and 9 x 6 is 54. The last grid would have 2 to the power of 64 cards, more than int64_t
    // can hold, so its product must not be relied on.
    const Grid grids[] = {{4, 3, 60, true},
                          {13, 4, 60, true},
                          {3, 3, 60, false},
                          {0, 4, 60, false},
                          {9, 6, 60, false},
                          {4, 3, 0, false},
                          {int64_t{1} << 62, 4, 60, false}};
    for (const Grid& grid : grids) {
        MatchCardsMiniGameConfig config;
        config.numColumns = grid.columns;
        config.numRows = grid.rows;
        config.timeRangeAndRewards.push_back(std::make_shared<TimeRangeAndRewards>());
        config.timeRangeAndRewards.back()->maxTime = grid.seconds;
        EXPECT_EQ(config.isPlayable(), grid.playable) << grid.columns << " x " << grid.rows;
    }
    // Without a time range there is no last entry from which to read the length of the game.
    EXPECT_FALSE(MatchCardsMiniGameConfig().isPlayable());
}

TEST(MetaGameSystemConfig, SkipsInvalidOffers) {
    MiniGameRig game;
    struct Change {
        const char* member;
        const char* value;
        // The number of valid offers, or -1 if the whole configuration is rejected.
        int64_t offers;
    };
    // Faulty offers cost only themselves: the entry without prizes is dropped and the other one
    // counts. A broken game leaves the 3 packaged offers as they are.
    const Change changes[] = {
        {"numOfFreeKeys", "\"many\"", -1},
        {"keyProgressPointsRanges", "{}", -1},
        {"metaGameKeyPurchaseOffers", "{}", 0},
        {"metaGameKeyPurchaseOffers", R"([{"id": 1, "numOfKeys": 2, "prizes": []},
            {"id": 2, "numOfKeys": 2, "prizes": [{"type": 3, "prizeID": 1, "amount": 1}], "productId": "a"}])",
         1},
        {"matchCardsMiniGame", "[]", 3},
    };
    for (const Change& change : changes) {
        rapidjson::Document document = parse(MiniGameRig::packaged(1));
        // The value is copied deeply into the document's own allocator, because the parsed source
        // dies at the end of this statement. The member must already exist in the packaged text.
        document[change.member].CopyFrom(parse(change.value), document.GetAllocator());
        const auto config = MetaGameSystemConfig::createFromJsonObject(document, MiniGameRig::event().prizeValidator);
        EXPECT_EQ(config ? std::ssize(config->metaGameKeyPurchaseOffers) : -1, change.offers) << change.member;
    }
}

TEST(MetaGameSystemConfig, IsCompleteForEachEvent) {
    MiniGameRig game;
    for (int32_t turn = 1; turn <= 3; ++turn) {
        // The three turns cover the three games. The configuration is read after enter(), because
        // it changes with the event.
        MiniGameRig::enter(turn);
        const auto config = MiniGameRig::event().config;
        ASSERT_TRUE(config);
        EXPECT_TRUE(MiniGameRig::event().canPlayActiveGame()) << turn;
        EXPECT_GT(config->trophyPointsForTrophy, 0);
        for (const auto& offer : config->metaGameKeyPurchaseOffers)
            EXPECT_TRUE(MiniGameRig::item(offer->productId)) << offer->productId;
        for (const std::string& picture :
             {config->tileImagePath, config->trophyPointsIconImagePath, config->keyIconImagePath,
              config->cardBgImagePath, config->buyInBgAImagePath, config->buyInBgBImagePath, config->podiumImagePath,
              config->trophyGlowImagePath, config->mainHolderImagePath, config->keyHolderImagePath,
              config->closeBtnImagePath, config->mainHolderBlurrImagePath})
            EXPECT_TRUE(engine::files::exists(picture)) << picture;
    }
}
