/*
 * Tests how backend::Content turns JSON files in a content folder into what is published, and how
 * backend::Players answers for registered and simulated players. The fixture gives each of its
 * tests a content folder, a fixed wall clock and a Content object over that folder. Tests write
 * files there, move the clock and compare the published text exactly. Content has to notice
 * rewritten files and a new time without being rebuilt, because tests change both between reads.
 * One test without the fixture loads the real content folder and expects an empty log.
 */
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace files = engine::files;

namespace {

// Wednesday, 1 July 2026, 0:00 GMT.
constexpr int64_t today = 1782864000;
constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;

class ContentTest : public testing::Test {
protected:
    // The time is 15:00 rather than midnight, so a placeholder such as {day} must round down: it
    // gives 1782864000, not 1782918000.
    ContentTest() { setTime(today + 15 * hour); }

    static void setTime(int64_t seconds) { engine::testing::setWallMicros(seconds * 1'000'000); }
    // A failed ASSERT_TRUE only leaves this helper. The calling test is marked as failed but goes
    // on.
    void write(const std::string& path, const std::string& text) const {
        files::makeDirectory(Utils::getDirectoryPathFromFilePath(root + "/" + path));
        ASSERT_TRUE(files::writeText(root + "/" + path, text));
    }

    // Members are initialized in the order of their declaration, before the constructor's body. So
    // startTest() runs before the path is built, before content gets the root and before
    // setTime().
    const std::string root = [] {
        engine::testing::startTest();
        return files::writablePath() + "content";
    }();
    backend::Content content{root, [] { return std::string("http://here"); }};
};

} // namespace

// {week} is Monday, 29 June, 0:00, or 1782691200, and {week-12h} is 43200 seconds less. In the
// last case, the remaining turn lasts one day from today and ends at 1782950400. So {end+1d} is
// 1783036800, which replaces the outer "endTime" of 5.
TEST_F(ContentTest, ReplacesPlaceholdersAndFiltersEditions) {
    const std::pair<const char*, const char*> cases[] = {
        // A placeholder for an address can be a part of a text. One for a time must be the whole text, and becomes a
        // number.
        {R"({"a": ["{content}x.zip", "{backend}/pages {unknown}"]})",
         R"({"a":["http://here/content/x.zip","http://here/pages {unknown}"]})"},
        {R"(["{day}", "{day+2d}", "{week}", "{week+4d}", "{week-12h}"])",
         "[1782864000,1783036800,1782691200,1783036800,1782648000]"},
        {R"(["{day+2}", "{day+d}", "{start}", "on {day}"])", R"(["{day+2}","{day+d}","{start}","on {day}"])"},
        // A strConfigMap contains only texts, so other values are converted.
        {R"({"strConfigMap": {"a": {"b": [1.10, 5000000000, 0.3], "c": "{day}"}, "d": "{day}", "e": "x"}})",
         R"({"strConfigMap":{"a":"{\"b\":[1.1,5000000000,0.3],\"c\":1782864000}","d":"1782864000","e":"x"}})"},
        // The edition here is 6. Entries for other editions are removed, even from the list of "turns".
        {R"([{"editions": [6, 8], "a": 1}, {"editions": [9], "a": 2}, {"a": 3}])", R"([{"a":1},{"a":3}])"},
        {R"({"turns": {"days": 1, "list": [{"editions": [9], "a": 1}, {"editions": [6], "endTime": "{end+1d}"}]},
             "endTime": 5, "b": "{start}"})",
         R"({"endTime":1783036800,"startTime":1782864000,"b":1782864000})"},
    };
    for (const auto& [written, published] : cases) {
        // Every case overwrites the same file, so a result kept from the previous case would fail
        // here.
        write("features/A.json", written);
        EXPECT_EQ(content.json("features/A.json"), published);
    }
}

TEST_F(ContentTest, AddsBlockFilesToTheMainFile) {
    write("list+one.json", R"(["one"])");
    // An addition publishes nothing as long as its main file is missing.
    EXPECT_FALSE(content.json("list.json"));
    write("list.json", R"(["own"])");
    write("list+two.json", R"(["two"])");
    write("lists.json", R"(["another file"])");
    // The main file's entries come first. lists.json is left out, since only a "+" after the name
    // marks an addition.
    EXPECT_EQ(content.json("list.json"), R"(["own","one","two"])");

    write("files/a.json", R"({"own": 1, "inner": {"own": "own"}, "list": [1]})");
    write("files/a+one.json", R"({"own": 2, "inner": {"own": {}, "one": 1}, "list": [2]})");
    write("files/a+two.json", "{damaged");
    // Objects are merged at every depth and lists are joined, but where both files have another
    // value, the main file's wins: "own" stays 1, and the inner "own" stays a text although the
    // addition has an object. The damaged addition is skipped and the rest is still served.
    EXPECT_EQ(content.serve("a.json")->body, R"({"own":1,"inner":{"own":"own","one":1},"list":[1,2]})");
    EXPECT_FALSE(content.serve("a+one.json"));
    write("files/b.json", "{damaged");
    // Unlike a damaged addition, a damaged main file leaves nothing to serve.
    EXPECT_FALSE(content.serve("b.json"));
    EXPECT_TRUE(engine::testing::logged("files/a+two.json:1: "));
}

TEST_F(ContentTest, PublishesTurnsOneAfterAnother) {
    write("configs/season/season.json",
          R"({"turns": {"days": 7, "pause": 1, "list": [{"name": "b"}, {"name": "a"}]}})");
    // The same text is also put into a package of plain files, so that the versions of both kinds
    // of package can be compared when the turn changes.
    write("files/pack/season.json", files::readText(root + "/configs/season/season.json"));
    const std::string package = "cdn_configs/season/season";
    const auto read = [&] { return content.serve("pack/season.json")->body; };
    const auto version = [&](const std::string& path) { return content.serve(path + ".version")->body; };

    // The entries of the list are published in turn, for seven days each, from Thursday to Thursday. On the last day,
    // the season has ended but its entry stays published.
    constexpr int64_t next = today + day;
    // Each turn takes 7 days, of which the last is the pause, so "endTime" is 6 days after
    // "startTime": 1782345600 + 518400 = 1782864000. That is today at 0:00, so at 15:00 this turn
    // is already over but still published.
    const std::string a = R"({"name":"a","startTime":1782345600,"endTime":1782864000})";
    const std::string b = R"({"name":"b","startTime":1782950400,"endTime":1783468800})";
    EXPECT_EQ(read(), a);
    const std::string versions[] = {version(package), version("pack")};
    setTime(next - 1);
    EXPECT_EQ(read(), a);
    EXPECT_EQ(version(package), versions[0]);
    EXPECT_EQ(version("pack"), versions[1]);
    setTime(next);
    EXPECT_EQ(read(), b);
    // No file was written in between. The versions must change with the turn alone, or a game that
    // compares them would keep the old entry.
    EXPECT_NE(version(package), versions[0]);
    EXPECT_NE(version("pack"), versions[1]);

    // If a tester selects another turn, it's published with the dates of the current one.
    for (const auto& [turn, name] : {std::pair(1, "b"), std::pair(2, "a"), std::pair(3, "b"), std::pair(0, "b")}) {
        // Turns count from 1 in the order of the list and start over after its end, so 3 is "b"
        // again. 0 returns to the schedule, which the check after the shift relies on.
        content.setTurn(turn);
        EXPECT_EQ(read(), Utils::replaceSubstring(b, R"("b")", "\"" + std::string(name) + "\""));
    }
    // The shift moves the published content back before the change of turns, but toldMillis()
    // doesn't include it.
    content.clock().setShift([] { return -1; });
    EXPECT_EQ(read(), a);
    EXPECT_EQ(content.clock().toldMillis(), next * 1000);
}

TEST_F(ContentTest, ClockStartsAtTheConfiguredTime) {
    write("appconfig.json", "{}");
    // In milliseconds, one second before the next midnight. Moving the clocks by one second must
    // therefore change {day}.
    write("appconfig+tester.json", R"({"server_unix_timestamp": 1782950399000})");
    write("day.json", R"(["{day}"])");
    EXPECT_EQ(content.json("day.json"), "[1782864000]");
    engine::testing::moveClocks(1);
    EXPECT_EQ(content.json("day.json"), "[1782950400]");
    EXPECT_EQ(content.clock().toldMillis(), 1782950400000);
    write("appconfig+tester.json", "{}");
    // Without a configured time, the clock follows the wall clock again, which moveClocks() has
    // moved by a second, too.
    EXPECT_EQ(content.clock().toldMillis(), (today + 15 * hour + 1) * 1000);
}

TEST(GameContent, HasNoDamagedFiles) {
    engine::testing::startTest();
    const std::string root = inSource("/backend/content");
    const backend::Content content(root, [] { return ""; });
    for (const auto& file : std::filesystem::recursive_directory_iterator(root))
        if (file.path().extension() == ".json")
            content.json(file.path().lexically_relative(root));
    // The results of json() are ignored, because a damaged file shows up as a line in the log.
    EXPECT_EQ(engine::testing::logLines(), std::vector<std::string>());
}

TEST_F(ContentTest, KnowsRegisteredAndSimulatedPlayers) {
    write("players.json", R"({"900001": {"profile": {"name": "Asha", "profilePicId2": 4},
                                         "social": {"numFriends": 3, "numGameLikes": 5}},
                              "900002": {"profile": {"name": "Leo", "profilePicId2": 27}}})");
    write("bots.json", R"({"botdetails": [{"name": "Ann"}, {"name": "Eve", "picture": 6}]})");
    backend::Records records("");
    const int64_t registered = records.addPlayer("device");
    // This id lies in the range of the simulated players. Once it's registered, nothing may be
    // made up for it, so get() returns the given default below.
    records.addPlayer(3500003, "another device");
    records.keep(900001, "social", "numGameLikes", "6");
    const backend::Players players(records, content);

    EXPECT_EQ(players.madeUp(), (std::vector<int64_t>{900001, 900002}));
    // A saved record takes precedence over the 5 in players.json. Values are returned as JSON, so
    // texts keep their quotes.
    EXPECT_EQ(players.get(900001, "social", "numGameLikes"), "6");
    EXPECT_EQ(players.get(900001, "social", "numFriends"), "3");
    EXPECT_EQ(players.get(3500000, "profile", "name"), R"("Ann")");
    EXPECT_EQ(players.get(3500000, "profile", "profilePicId2"), "4") << "bots needn't have a picture of their own";
    EXPECT_EQ(players.get(3500000, "social", "numFriends"), "3");
    EXPECT_EQ(players.get(3500001, "social", "numFriends"), "3") << "Eve's picture shows a woman, like Asha's";
    // bots.json has only two entries, for 3500000 and 3500001. Later ids get a made-up guest name.
    EXPECT_EQ(players.get(3500002, "profile", "name"), R"("Guest66101")");
    EXPECT_EQ(players.get(900002, "social", "numFriends", "none"), "none");
    EXPECT_EQ(players.get(3500003, "profile", "name", "their own"), "their own");
    for (const auto& [player, known] : {std::pair<int64_t, bool>(registered, true), {900002, true}, {900003, false}})
        EXPECT_EQ(players.isKnown(player), known) << player;
}

TEST_F(ContentTest, SimulatedPlayersNeedNoProfile) {
    // Neither player has a "profile", and the second has no "social" either. The lookup must cope
    // with both and still find the 3 friends.
    write("players.json", R"({"900001": {"social": {"numFriends": 3}}, "900002": {}})");
    write("bots.json", R"({"botdetails": [{"name": "Eve", "picture": 6}]})");
    const backend::Records records("");
    EXPECT_EQ(backend::Players(records, content).get(3500000, "social", "numFriends"), "3");
}
