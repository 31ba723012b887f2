/*
 * Checks how ServerConfig turns lines of the form key=value into settings, from a text or from a
 * file. testConfig supplies a text with the required keys, to which a test adds the lines that it
 * is about. Further tests cover reloading a changed file, which must take over either everything
 * or nothing, and the choice of the rake by buy-in. The last one compares the packaged files with
 * AppConfig.
 */
#include "engine/files/Files.h"
#include "tests/server/ServerRig.h"

using ServerConfigTest = ServerTest;

namespace {

using ESource = ServerConfig::ESource;

} // namespace

TEST_F(ServerConfigTest, ConvertsEachKindOfValue) {
    // Numbers are read as far as they go, so "30=40" gives 30, and one that is too large stops at
    // INT64_MAX. An empty value leaves bot_batch_size at 10 instead of making it 0. In a list, an
    // empty entry counts as 0, but nothing follows the last comma: "5,,7," gives 5, 0 and 7.
    const struct {
        const char* lines;
        // This is a plain function pointer, so the lambdas in the table can't capture anything.
        bool (*holds)(const ServerConfig& config);
    } cases[] = {
        // Some flags are on if they are a number other than 0, others only if they are exactly the word "true".
        {"ping_enabled=2", [](const auto& c) { return c.ping_enabled; }},
        {"ping_enabled=true", [](const auto& c) { return !c.ping_enabled; }},
        {"bots_enabled=1", [](const auto& c) { return !c.bots_enabled; }},
        {"bots_enabled=true\r", [](const auto& c) { return !c.bots_enabled; }},
        // A second "=" in a line, an empty value, and two lines with the same key.
        {"main_loop_fps=30=40", [](const auto& c) { return c.main_loop_fps == 30; }},
        {"admin_http_credential=a=b", [](const auto& c) { return c.admin_http_credential == "a=b"; }},
        {"bot_batch_size=\nfoo", [](const auto& c) { return c.bot_batch_size == 10; }},
        {"bot_batch_size=4\nbot_batch_size=5", [](const auto& c) { return c.bot_batch_size == 5; }},
        {"max_buy_in_hard_limit=99999999999999999999",
         [](const auto& c) { return c.max_buy_in_hard_limit == INT64_MAX; }},
        {"game_id=poker", [](const auto& c) { return c.game_id == EGameId::INVALID; }},
        {"ccccc_limits=5,,7,", [](const auto& c) { return c.ccccc_limits == std::vector<int64_t>{5, 0, 7}; }},
        // Without a public port, the server's own port is used. Placeholders that nobody has replaced count as missing.
        {"game_server_port=77", [](const auto& c) { return c.my_public_port == 77; }},
        {"game_server_port=77\nmy_public_port=PUBLIC_PORT_PLACEHOLDER",
         [](const auto& c) { return c.my_public_port == 77; }},
        {"my_public_port=78\nmy_public_ip_address=PUBLIC_IP_PLACEHOLDER",
         [](const auto& c) { return c.my_public_port == 78 && c.my_public_ip_address.empty(); }},
    };
    for (const auto& each : cases)
        EXPECT_TRUE(each.holds(ServerConfig(ESource::TEXT, testConfig(each.lines)))) << each.lines;
}

TEST_F(ServerConfigTest, FileValueEndsAtSecondEqualsSign) {
    const std::string path = engine::files::writablePath() + "server.conf";
    ASSERT_TRUE(engine::files::writeText(path, testConfig("admin_http_credential=a=b\n")));
    // The same line gives "a=b" when it is passed as a text, as the first test shows. So the two
    // sources can't share one parser without changing a result.
    EXPECT_EQ(ServerConfig(ESource::PATH, path).admin_http_credential, "a");
    // A missing file causes the same exception as a missing key, so a caller can't tell them apart
    // by type.
    EXPECT_THROW(ServerConfig(ESource::PATH, path + ".missing"), std::out_of_range);
}

TEST_F(ServerConfigTest, FailedReloadChangesNothing) {
    const std::string path = engine::files::writablePath() + "server.conf";
    ASSERT_TRUE(engine::files::writeText(path, testConfig("bot_batch_size=4\n")));
    ServerConfig config(ESource::PATH, path);

    // The last required key is missing.
    std::string broken = testConfig("main_loop_fps=33\nbot_batch_size=5\n");
    // Only the start of the key changes, so the line remains but its key is unknown.
    broken.replace(broken.find("max_timeout_after_bankrupt"), 3, "xxx");
    ASSERT_TRUE(engine::files::writeText(path, broken));
    EXPECT_THROW(config.reload(), std::out_of_range);
    // A value of 33 would mean that reload stores settings before it has found all the required
    // keys.
    EXPECT_EQ(config.main_loop_fps, 100);
    EXPECT_EQ(config.bot_batch_size, 4);

    // If a key was removed from the file, the setting keeps its value.
    ASSERT_TRUE(engine::files::writeText(path, testConfig("main_loop_fps=33\n")));
    config.reload();
    EXPECT_EQ(config.main_loop_fps, 33);
    // The 4 is from the first file. It is neither the 5 of the refused file nor the 10 that a new
    // object would have.
    EXPECT_EQ(config.bot_batch_size, 4);
}

// The expected values fit an index that is the number of digits, limited to the last entry. 5000
// has 4 digits and takes entry 4, which is 1. 10000000000 has 11 and takes the last one, 4. A
// buy-in of 0 counts as one digit and takes entry 1, which is 6. Without a list, the rake is 5.
TEST_F(ServerConfigTest, RakeDependsOnTheDigitsOfTheBuyIn) {
    const struct {
        const char* percents;
        int64_t buyIn;
        int32_t expected;
    } cases[] = {
        {"", 5000, 5},
        {"0,0,0,1,1,2,2,3,3,4", 5000, 1},
        {"0,0,0,1,1,2,2,3,3,4", 50000000, 3},
        {"0,0,0,1,1,2,2,3,3,4", 10000000000, 4},
        {"5,6", 0, 6},
    };
    for (const auto& each : cases) {
        const ServerConfig config(ESource::TEXT, testConfig(std::string("rake_percent_vector=") + each.percents));
        EXPECT_EQ(config.getRakePercentFromVector(each.buyIn), each.expected) << each.percents << " " << each.buyIn;
    }
}

// The packaged server configurations must match the app's, so that it finds the servers that it has started.
TEST_F(ServerConfigTest, PackagedFilesMatchTheAppsSettings) {
    const AppConfig& app = AppConfig::Ins();
    const struct {
        const char* game;
        EGameId id;
        int32_t port;
        int32_t seats;
    } cases[] = {
        {"poker", EGameId::POKER, app.local_poker_server_port, 7},
        {"blackjack", EGameId::BLACKJACK, app.local_blackjack_server_port, 3},
        {"teenpatti", EGameId::TEENPATTI, app.local_teenpatti_server_port, 5},
        {"chaadar", EGameId::CHAADAR, app.local_chaadar_server_port, 4},
    };
    for (const auto& each : cases) {
        const std::string text = engine::files::readText(std::string("serverconfig_") + each.game + "_local.conf");
        const ServerConfig config(ESource::TEXT, text);
        EXPECT_EQ(config.game_id, each.id);
        EXPECT_EQ(config.game_server_port, each.port);
        EXPECT_EQ(config.max_players_in_room, each.seats);
        // Otherwise the app would be too old to reconnect to the server that it has started
        // itself.
        EXPECT_GE(app.appVersionCode, config.min_app_version_to_reconnect);
        // A carriage return would become part of the value. As the first test shows, "true\r"
        // doesn't switch on bots_enabled.
        EXPECT_EQ(text.find('\r'), std::string::npos);
    }
}
