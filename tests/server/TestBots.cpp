#include "engine/files/Files.h"
#include "tests/server/ServerRig.h"

#include <set>

using Bots = ServerTest;

TEST_F(Bots, AreDrawnFromABatchThatChanges) {
    BotDetails& roster = BotDetails::getIns();
    const ServerConfig config(ServerConfig::ESource::TEXT,
                              testConfig("bot_batch_size=5\nbot_batch_change_interval=100\n"));
    EXPECT_EQ(roster.getRandomBotId(config), -1);
    EXPECT_EQ(roster.getNameForId(5), "");
    EXPECT_EQ(roster.getUserIdForId(5), 0);

    roster.addGuestBots(66100, 40, false, false, "Guest");
    const auto draw = [&] {
        std::set<int64_t> ids;
        for (int i = 0; i < 5; ++i)
            ids.insert(roster.getRandomBotId(config));
        return ids;
    };
    const std::set<int64_t> batch = draw();
    EXPECT_EQ(batch.size(), 5U);
    EXPECT_EQ(draw(), batch);
    engine::testing::moveClocks(101);
    EXPECT_NE(draw(), batch);

    // If the whole batch is taken, the next bot comes from another one. If all are taken, there is none.
    std::vector<int64_t> taken(batch.begin(), batch.end());
    for (int i = 5; i < 40; ++i) {
        const int64_t id = roster.getRandomBotId(taken, config);
        EXPECT_EQ(std::count(taken.begin(), taken.end(), id), 0);
        taken.push_back(id);
    }
    EXPECT_EQ(roster.getRandomBotId(taken, config), -1);

    const Bot bot(66100, 0, "", "", 1000);
    EXPECT_EQ(bot.name, "Guest66101");
    EXPECT_EQ(bot.userId, 3500000);
    EXPECT_EQ(bot.famePoints % 100, 0);
    EXPECT_LE(bot.famePoints, 9900);
    EXPECT_GT(Bot(66100, 0, "", "", std::numeric_limits<int64_t>::max()).famePoints, 0);
}

// Everybody at a table has a different picture, as long as the roster has others.
TEST_F(Bots, HaveDifferentPicturesAtATable) {
    BotDetails& roster = BotDetails::getIns();
    std::string bots;
    for (int i = 0; i < 20; ++i)
        bots += R"({"name":"Bot"},)";
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig("starting_room_bots=6\nmax_players_in_room=9\n"));
    // The twenty bots have ten different pictures.
    roster.readBotDetailsFromData(R"({"botdetails":[)" + bots + "{}]}", false, 0);
    TestServer server(config);
    const auto client = ClientInfo::createNew(std::make_shared<EncryptedSocket>());
    client->money = 50000;
    client->setProfilePicIdV2(5);
    const auto room = server.findFreeRoomAndAddPlayer(-1, true, client, -1, EGameVariation::NONE);
    const auto getPictures = [&] {
        std::multiset<int64_t> pictures{client->getFinalProfilePicIdToShow()};
        for (const auto& bot : room->bots)
            pictures.insert(bot->getProfilePicId());
        return pictures;
    };
    const auto pictures = getPictures();
    EXPECT_EQ(pictures.size(), 7U);
    EXPECT_EQ(std::set<int64_t>(pictures.begin(), pictures.end()).size(), 7U);

    // Another player joins together with a simulated friend. Two bots already have their pictures.
    constexpr int64_t omar = 900001;
    roster.addFriend({.name = "Omar", .profilePicId = room->bots[0]->getProfilePicId(), .botId = omar, .userId = omar});
    const auto other = ClientInfo::createNew(std::make_shared<EncryptedSocket>());
    other->money = 50000;
    other->setProfilePicIdV2(room->bots[1]->getProfilePicId());
    ASSERT_EQ(server.findFreeRoomAndAddPlayer(-1, true, other, omar, EGameVariation::NONE), room);
    EXPECT_EQ(getPictures().size(), 8U) << "nobody leaves in the middle of a round";
    room->addRemoveHandsOnStart();
    const auto together = getPictures();
    EXPECT_EQ(together.size(), 6U);
    EXPECT_EQ(std::set<int64_t>(together.begin(), together.end()).size(), 6U);
    EXPECT_FALSE(together.contains(other->getFinalProfilePicIdToShow()));
}

TEST_F(Bots, MostAtATableHaveNames) {
    BotDetails& roster = BotDetails::getIns();
    roster.readBotDetailsFromData(R"({"botdetails":[{"name":"A"},{"name":"B"},{"name":"C"},{"name":"D"}]})", false, 0);
    roster.addGuestBots(66100, 40, false, false, "Guest");
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    std::vector<int64_t> table;
    for (int i = 0; i < 5; ++i)
        table.push_back(roster.getRandomBotId(table, config));
    EXPECT_EQ(std::ranges::count_if(table, [](int64_t id) { return id >= 66100; }), 1);
}

// A client and a bot can sit at the same table, so their ids must be different.
TEST_F(Bots, NoClientGetsTheIdOfABot) {
    const int64_t last = ClientInfo::generateUniqueClientId();
    BotDetails::getIns().addGuestBots(last + 1, 2, false, false, "Guest");
    EXPECT_EQ(ClientInfo::generateUniqueClientId(), last + 3);
}

TEST_F(Bots, RosterFileAlsoAddsGuestBots) {
    const std::string path = engine::files::writablePath() + "bots.json";
    engine::files::writeText(path,
                             R"({"botdetails":[{"name":"Ann","fbid":"1","nameV2":"A"},{"name":"Bob"},{"fbid":"3"}]})");
    const ServerConfig config(ServerConfig::ESource::TEXT,
                              testConfig("guest_bots_multiplier=10\nbotcdn_pics_enabled=true\ncdn_pic_id_start=500\n"));
    BotDetails& roster = BotDetails::getIns();
    roster.readBotDetailsFromFile(path, config);
    EXPECT_EQ(roster.getNameForId(66000), "Ann");
    EXPECT_EQ(roster.getNameV2ForId(66000), "A");
    EXPECT_EQ(roster.getCDNProfilePicID(66001), "501");
    EXPECT_EQ(roster.getFBIDForId(66002), "3");
    EXPECT_TRUE(roster.getIsVIPForId(66000));
    EXPECT_FALSE(roster.getIsVIPForId(66001));
    // At least 40 guests follow the bots from the file.
    EXPECT_EQ(roster.getNameForId(66042).substr(0, 5), "Guest");
    EXPECT_EQ(roster.getProfilePicIdforId(66043), 2);
}
