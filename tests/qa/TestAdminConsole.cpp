/*
 * The tests follow the admin console from its data to its screen: status JSON is turned into rooms
 * and players, a sequence of taps and a code unlock the console, and the list is fetched and
 * shown. StatusService stands in for the server by answering the HTTP client with a status and
 * body that a test can change. The fetched list and the runTimeAdmin flag belong to shared
 * objects, so the steps within a test build on each other. A fetch sends nothing until
 * runTimeAdmin is set, which is why tests that need data set it first.
 */
#include "Classes/qa/AdminConsoleDataManager.h"
#include "Classes/qa/AdminEnablingTrick.h"
#include "Classes/qa/AdminPasswordEnterPopup.h"
#include "Classes/qa/AdminRoomListPopup.h"
#include "Classes/qa/AdminScrollUserTile.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"
#include "tests/qa/TestersRig.h"

#include <fmt/format.h>

using AdminConsole::AdminConsoleDataManager;
using AdminConsole::TCPServerStatus;

namespace {

// The gaps and odd types are deliberate test input: an empty player, a room without ids, a user id
// given as a string, and whole numbers where a boolean or a fraction is read.
constexpr const char* twoRooms = R"({"numRooms": 2, "numUsers": 5, "roomInfos": [
    {"roomID": 71, "gameID": 300, "isHackerRoom": 1, "clientInfoVector": [
        {"sid": 5, "userId": 20001, "name": "asha", "money": 9000, "money_ratio": 1}, {}]},
    {"clientInfoVector": [{"userId": "7"}, {"money": 12, "money_ratio": 0.5}, {"name": "leo"}]}]})";

TCPServerStatus read(const std::string& text) {
    rapidjson::Document document;
    document.Parse(text);
    return TCPServerStatus::createFromJsonObject(document);
}

// Simulates the status service. It returns the given response and notes the last request.
struct StatusService {
    StatusService() {
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            // Other addresses get the status -1 and aren't noted, so lastAddress holds nothing but
            // requests for the room status.
            if (request->url().find("/poker/json") == std::string::npos)
                return engine::make<engine::HttpResponse>(request, -1);
            lastAddress = request->url();
            return engine::make<engine::HttpResponse>(request, status, body);
        });
    }
    // The helper is stopped before the answer function is removed. That function uses this
    // object's members, so a request answered after the destructor would read members that no
    // longer exist.
    ~StatusService() {
        GameHttpHelper::inst().stop();
        engine::http().setAnswer({});
    }

    std::atomic<int> status{200};
    std::string body = twoRooms;
    std::string lastAddress;
};

} // namespace

TEST(AdminConsole, ReadsRoomsAndPlayers) {
    const TCPServerStatus status = read(twoRooms);
    std::string players;
    for (const auto& player : status.allPlayers)
        players += fmt::format("{} {} {} {} {} {}; ", static_cast<int>(player.gameId), player.roomPosition,
                               player.userId, player.name, player.money, player.moneyRatio);
    // A value of an unexpected type is treated like a missing one: the user id "7" becomes -1, and
    // the ratio 1 becomes 0 while 0.5 is read. A room without a game id gives its players 10. Two
    // spaces in a row mean an empty name.
    EXPECT_EQ(players, "300 0 20001 asha 9000 0; 300 0 -1  -1 0; 10 1 -1  -1 0; 10 1 -1  12 0.5; 10 1 -1 leo -1 0; ");
    EXPECT_EQ(status.rooms[0].roomId, 71);
    // The JSON has the number 1 here, which doesn't count as true.
    EXPECT_FALSE(status.rooms[0].isHackerRoom);
    EXPECT_TRUE(read(R"({"numRooms": 0})").allPlayers.empty());
    EXPECT_THROW(read(R"({"roomInfos": [7]})"), std::exception);
}

TEST(AdminConsole, RecognisesTheSecretSequenceOfTaps) {
    // Each row holds the taps and the counter expected after the last one. Five 0s followed by
    // seven 2s, or by four 1s and three 2s, reach 12. A tap that doesn't fit, such as a sixth 0 or
    // a fifth 1, sets the counter to 0 and not to 1, and so does a thirteenth tap.
    const std::pair<std::vector<int>, uint32_t> rows[] = {{{0, 0, 0, 0, 0, 2, 2, 2, 2, 2, 2, 2}, 12},
                                                          {{0, 0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2}, 12},
                                                          {{0, 0, 0, 0, 0, 1, 1, 1, 1, 1}, 0},
                                                          {{0, 0, 0, 0, 0, 0}, 0},
                                                          {{0, 0, -1}, 0},
                                                          {{2}, 0},
                                                          {{0, 0, 0, 0, 0, 2, 2, 2, 2, 2, 2, 2, 2}, 0}};
    for (const auto& [taps, counter] : rows) {
        // A new object for each row keeps the taps of one row from counting in the next.
        AdminEnablingTrick trick;
        for (const int kind : taps)
            trick.onClickingInterface(kind);
        EXPECT_EQ(trick.counter, counter) << testing::PrintToString(taps);
    }
}

// The two parameters enable the QA interface and the admin console. Players must not be able to open a disabled one.
class OrdinaryPlayers : public testing::TestWithParam<std::pair<bool, bool>> {};

TEST_P(OrdinaryPlayers, CannotOpenTheTestersTools) {
    const auto [qa, admin] = GetParam();
    const TestersRig rig(qa, admin);
    const auto tapTwelve = [&] {
        for (int i = 0; i < 5; ++i)
            rig.tapAndClose("buy");
        for (int i = 0; i < 6; ++i)
            rig.tapAndClose("wheel_node/button");
        // This is the twelfth tap, after five and six. Its popup isn't closed at once, because the
        // loop below has to see what the completed sequence opened.
        rig.tap("wheel_node/button");
        rig.advance(0.2);
    };
    tapTwelve();
    bool asked = false;
    // The popups are closed from the top down, and the loop remembers whether the password popup
    // was among them. It also leaves the lobby empty, so the count after the tap on the settings
    // button starts from zero.
    while (rig.popups() > 0) {
        asked = asked || dynamic_cast<AdminPasswordEnterPopup*>(rig.topPopup());
        rig.topPopup()->close(false);
        rig.advance(0.2);
    }
    EXPECT_EQ(asked, admin);
    rig.tap("settings_button");
    rig.advance(0.2);
    EXPECT_EQ(rig.popups(), qa ? 2 : 1);
}

// Besides the case with both tools off, each tool is enabled alone. If one of them depended on the
// other's setting, one of these rows would fail.
INSTANTIATE_TEST_SUITE_P(AdminConsole, OrdinaryPlayers,
                         testing::Values(std::pair(false, false), std::pair(true, false), std::pair(false, true)));

TEST(AdminConsole, OpensOnlyWithTheRightCode) {
    const TestersRig rig;
    // The right code has to come last. It turns runTimeAdmin on, and nothing in the loop turns it
    // off again, so a wrong code after it would seem to be accepted.
    const std::pair<const char*, bool> rows[] = {{"", false}, {"4712", false}, {TestersRig::code, true}};
    for (const auto& [typed, opens] : rows) {
        AdminPasswordEnterPopup::show();
        rig.advance(0.2);
        rig.tap("custom_text");
        engine::testing::type(typed);
        // A tap outside of the field ends the typing.
        engine::testing::press(0, {5, 5});
        engine::testing::step();
        engine::testing::lift(0, {5, 5});
        rig.advance(0.2);
        EXPECT_EQ(AppConfig::Ins().runTimeAdmin, opens) << typed;
        EXPECT_EQ(rig.popups(), 0);
    }
}

TEST(AdminConsole, ListsThePlayers) {
    const TestersRig rig;
    AppConfig::Ins().runTimeAdmin = true;
    // The service is declared after the rig, so it's destroyed first and its requests are stopped
    // while the rig still exists.
    const StatusService service;
    AdminRoomListPopup::show();
    EXPECT_TRUE(rig.shows("spinner"));
    EXPECT_TRUE(
        engine::testing::stepUntil([] { return AdminConsoleDataManager::getInstance().getState().isDataReady(); }));
    rig.advance(0.5);
    EXPECT_FALSE(rig.shows("spinner"));
    // The credentials are two lines of text. Replacing the line break with the name of the second
    // parameter turns "a\nb" into "a&authstr2=b", which completes the address below.
    const std::string sent = Utils::replaceSubstring(TestersRig::credentials(), "\n", "&authstr2=");
    EXPECT_EQ(service.lastAddress, "http://127.0.0.1:8081/poker/json?authstr1=" + sent);
    std::vector<std::string> texts = PlayerAtScreen::textsOn(rig.topPopup());
    EXPECT_NE(std::ranges::find(texts, "asha"), texts.end()) << testing::PrintToString(texts);
    EXPECT_NE(std::ranges::find(texts, "9,000"), texts.end()) << testing::PrintToString(texts);
}

TEST(AdminConsole, KeepsItsCredentialsOutOfTheLog) {
    const TestersRig rig;
    StatusService service;
    AdminConsoleDataManager& console = AdminConsoleDataManager::getInstance();
    const auto fetch = [&] {
        console.fetchServerStatus();
        // Waiting until the helper is idle ends the request itself. One more step follows, so that
        // a result handed over in the next frame is processed before the caller looks at the
        // state.
        engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); });
        engine::testing::step();
    };
    // The console is allowed on this device, but nobody has entered the code yet, so nothing is requested.
    fetch();
    EXPECT_EQ(service.lastAddress, "");

    AppConfig::Ins().runTimeAdmin = true;
    fetch();
    EXPECT_EQ(console.getStatus().allPlayers.size(), 5u);
    // The fetch before this loop succeeded, so these rows also show that a failure takes back the
    // ready state.
    for (const int status : {401, 500, -1}) {
        service.status = status;
        fetch();
        EXPECT_TRUE(console.getState().didErrorOccur()) << status;
        EXPECT_FALSE(console.getState().isDataReady());
    }
    service.status = 200;
    // The request itself succeeds here, but reading this body throws, as in the first test. The
    // manager has to turn the exception into its error state.
    service.body = R"({"roomInfos": [7]})";
    fetch();
    EXPECT_TRUE(console.getState().didErrorOccur());
    // The old list is kept.
    EXPECT_EQ(console.getStatus().allPlayers.size(), 5u);
    // The two lines are looked up separately, so a log that contains just one of them fails the
    // test too.
    for (const std::string& secret : Utils::split(TestersRig::credentials(), '\n'))
        EXPECT_FALSE(engine::testing::logged(secret));
}
