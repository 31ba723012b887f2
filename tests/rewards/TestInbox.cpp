/*
 * Checks the inbox from parsing its configuration to paying a gift in the lobby. The tests build
 * the configuration as text, place it, and then look at the listed messages or press one. The list
 * depends on the clock, the wallet and the stored marks for seen and collected messages. The inbox
 * must be started after the test environment is set up and before a configuration is placed.
 */
#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"
#include "Classes/rewards/InboxFeatureConfigFromServer.h"
#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/rewards/UserInboxFeatureTileInfo.h"
#include "app_core/text/Utils.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/rewards/PlacedConfig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr int64_t today = 1'700'000'000;

// Wraps the messages in an otherwise complete configuration in which -1 means no limit. The
// messages are inserted unchecked, so a caller can also pass none or broken ones.
std::string config(const std::string& tiles) {
    std::string bounds;
    for (const char* name : {"startTime", "endTime", "minAppVersion", "maxAppVersion", "minCurrency0", "maxCurrency0",
                             "minCurrency1", "maxCurrency1", "minCurrency2", "maxCurrency2"})
        bounds += std::string("\"") + name + "\": -1, ";
    return R"({"isActive": true, )" + bounds +
           R"("strConfigMap": {}, "numberConfigMap": {}, "floatConfigMap": {}, "boolConfigMap": {},
              "numberConfigList1": [], "numberConfigList2": [], "inbox_tile_specs": [)" +
           tiles + "]}";
}

// Returns a message of the inbox as JSON. `more` adds further members.
std::string tile(const std::string& id, int type, const std::string& more = "") {
    return R"({"uniqueID": ")" + id + R"(", "tileType": )" + std::to_string(type) +
           R"(, "title": "T", "message": "M", "buttonText": "Go")" + (more.empty() ? "" : ", " + more) + "}";
}

const std::string chips = R"("rewards": [{"type": 0, "prizeID": 0, "amount": 500}])";

void start() {
    AppConfig::Ins().inbox_feature_enabled = true;
    GameSpecificInboxTileActionHandler::createInstance();
    InboxFeatureDataManager::getInstance();
    GameRig::setServerTime(today);
}

void place(const std::string& tiles) {
    placeConfig(ECDNConfigType::INBOX_CONFIG, config(tiles));
}

std::vector<std::shared_ptr<InboxFeatureTileSpec>> listed() {
    return InboxFeatureDataManager::getInstance().getAllTileSpecs();
}

// Keeps the order of the list, so that a comparison also checks the sorting.
std::string ids() {
    std::vector<std::string> names;
    for (const auto& spec : listed())
        names.push_back(spec->uniqueID);
    return Utils::join(names, " ");
}

// Presses a message if it is listed at this moment. For a hidden id nothing happens and no failure
// is reported, so a test has to check the list itself.
void press(const std::string& id) {
    for (const auto& spec : listed())
        if (spec->uniqueID == id)
            InboxTileActionHandler::getInstance()->onTileButtonClick(spec);
}

int64_t coins() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

} // namespace

TEST(Inbox, SkipsInvalidMessages) {
    // The messages, and the ids of the accepted ones. "none" if the whole configuration is rejected.
    const std::pair<std::string, const char*> rows[] = {
        {"", ""},
        {tile("a", 0) + "," + tile("b", 10), "a b"},
        {R"({"uniqueID": "a", "tileType": "TEXT_ONLY", "title": ""}, )" + tile("b", 0), "b"},
        {R"({"uniqueID": "a", "tileType": 0}, {"tileType": 0, "title": "x"})", ""},
        {tile("a", 0) + ", 5", "none"},
    };
    // A message with a wrong or missing member is dropped alone, while an entry that isn't an
    // object, such as 5, rejects the whole configuration. An empty result and "none" are therefore
    // different outcomes.
    for (const auto& [tiles, taken] : rows) {
        rapidjson::Document document;
        document.Parse(config(tiles).c_str());
        const auto read = InboxFeatureConfigFromServer::createFromJsonObject(document);
        std::vector<std::string> names;
        if (read)
            for (const auto& spec : read->getTileSpecs())
                names.push_back(spec->uniqueID);
        EXPECT_EQ(read ? Utils::join(names, " ") : "none", taken) << tiles;
    }
}

TEST(Inbox, ListsOnlyMessagesForThisPlayer) {
    engine::testing::startTest();
    start();
    // Differs from the 9 in validAppIds below, which hides that message.
    AppConfig::Ins().app_id = 6;
    const auto at = [](const char* bound, int64_t time) {
        return std::string("\"") + bound + "\": " + std::to_string(time);
    };
    // Both ends of the time range are included: a message that starts or ends at today is listed,
    // but not if it starts a second later or ended a second earlier.
    const std::pair<std::string, bool> rows[] = {
        {tile("x", 0, at("startTime", today)), true},
        {tile("x", 0, at("startTime", today + 1)), false},
        {tile("x", 0, at("endTime", today)), true},
        {tile("x", 0, at("endTime", today - 1)), false},
        {tile("x", 0, R"("validAppIds": [9])"), false},
        {tile("x", 0, R"("userEligibilityCriteriaMap": {"minCoins": 1000000})"), false},
        {tile("x", 17, R"("miscStr1": "no_such_sale")"), false},
        {tile("x", 16, R"("popupID": 2)"), false},
        {tile("x", 16, R"("popupID": 7)"), true},
        {tile("x", 99), true},
    };
    for (const auto& [text, shows] : rows) {
        place(text);
        EXPECT_EQ(ids(), shows ? "x" : "") << text;
    }
    // New messages come first, then those with a higher priority, then in the order of the file.
    const auto priority = [](const char* id, int value) {
        return tile(id, 0, "\"sortingPriority\": " + std::to_string(value));
    };
    // All three are new here, so priority decides: 9 comes first, and a stands before c because
    // both have 5.
    place(priority("a", 5) + "," + priority("b", 9) + "," + priority("c", 5));
    EXPECT_EQ(ids(), "b a c");
    // Turns a, b and c into old messages, so that the new one goes ahead of them in spite of its
    // priority of -3.
    InboxFeaturePreferenceDataManager::getInstance().markAllSeen();
    place(priority("a", 5) + "," + priority("b", 9) + "," + priority("c", 5) + "," + priority("new", -3));
    EXPECT_EQ(ids(), "new b a c");
    // An invalid configuration changes nothing.
    placeConfig(ECDNConfigType::INBOX_CONFIG, "{}");
    EXPECT_EQ(ids(), "new b a c");
}

TEST(Inbox, AGiftIsPaidOnceEvenIfItWasHiddenMeanwhile) {
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    // More than 1000 coins hide the gift, so the test can hide it and bring it back through the
    // wallet.
    const std::string tiles = tile("gift", 10, chips + R"(, "userEligibilityCriteriaMap": {"maxCoins": 1000})");
    const auto setCoins = [](int64_t amount) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, amount, ECurrencySource::UNKOWN);
    };
    // Reads the first listed message, so the gift must be visible when this is called: front()
    // needs a list that isn't empty.
    const auto isCollected = [] {
        return InboxFeaturePreferenceDataManager::getInstance().isTileRewardCollected(listed().front());
    };
    inEarlierRun([&] {
        start();
        setCoins(0);
        place(tiles);
        EXPECT_FALSE(isCollected()) << "a new gift must not count as collected";
        press("gift");
        press("gift");
        EXPECT_EQ(coins(), 500);
        setCoins(5000);
        EXPECT_EQ(ids(), "");
        // Lists the gift again. Being hidden must not have cleared its mark, so the next press
        // pays nothing and the coins stay at 0.
        setCoins(0);
        EXPECT_TRUE(isCollected());
        press("gift");
        EXPECT_EQ(coins(), 0);
    });
    // Starts again on the files of the earlier run, in which the mark must have been stored.
    engine::testing::startTest(directory);
    start();
    place(tiles);
    EXPECT_TRUE(isCollected());
    // A gift that is missing from the configuration loses its mark, unlike one that is hidden by
    // its criteria.
    place("");
    EXPECT_EQ(ids(), "");
    place(tiles);
    EXPECT_FALSE(isCollected()) << "a gift that is published again must be new";
}

TEST(Inbox, OpensOnlyWebAddresses) {
    engine::testing::startTest();
    start();
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "https://example.com/update"}) {
        place(tile("update", 30, std::string(R"("miscStr1": ")") + address + "\""));
        press("update");
    }
    // Comparing the whole list also proves that the other two addresses opened nothing.
    EXPECT_EQ(engine::testing::openedUrls(), std::vector<std::string>{"https://example.com/update"});
}

TEST(Inbox, MarksNewMessagesAndCollectedGifts) {
    LobbyRig game({1040, 608});
    start();
    game.enter();
    // Opened before a configuration has arrived, so the popup has to show the error text first.
    InboxFeatureUIHelper::getInstance().showMainPopup();
    game.advance(0.5);
    EXPECT_EQ(game.text("spinner_text"), "Couldn't Connect To Server...");

    // The list is filled as soon as the download ends. A gift has a button even if the configuration has no text for
    // it.
    place(R"({"uniqueID": "gift", "tileType": 10, "title": "T", "message": "M", )" + chips + "}," +
          tile("news", 0, R"("sortingPriority": -1, "backgroundImagePath": "../../x")"));
    game.advance(0.2);
    EXPECT_EQ(game.text("inbox_notification_count"), "2");
    game.savePicture("inbox_test");
    // The player may already own coins, so the gift is measured as a difference.
    const int64_t before = coins();
    game.tap("tile_action_button");
    game.advance(1.2);
    EXPECT_EQ(coins(), before + 500);
    EXPECT_TRUE(game.shows("check_mark"));
    game.tap("close_button");
    game.advance(0.6);
    EXPECT_FALSE(game.shows("FN_notif_icon_inbox")) << "all messages have been seen";
    // The gift was seen before and stays so when it is placed again, which leaves one new message
    // to count.
    place(tile("gift", 10, chips) + "," + tile("other", 0));
    game.advance(0.2);
    EXPECT_EQ(game.text("inbox_notification_count"), "1");
}
