/*
 * The tests press the buttons of the testers' panel by name and read back what changed: balances,
 * the shift of the server time, the popups on the screen and the text in the file viewer. The rig
 * is created with the panel enabled and the admin console disabled, and the panel gets time to
 * arrive before it's used. Balances and the time shift are kept outside the panel, so they carry
 * over from one press to the next. One test also runs a real local backend to see that its content
 * follows the shifted date.
 */
#include "Classes/platform/PlayAgeSignalUIHelper.h"
#include "Classes/qa/QAInterfacePopup.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "desktop/AppBackend.h"
#include "engine/core/Json.h"
#include "engine/widgets/Button.h"
#include "tests/qa/TestersRig.h"

namespace {

int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}

int64_t shift() {
    return GameUserPreferences::Inst().getDebuggingServerTimeShift();
}

void openPanel(const TestersRig& rig) {
    QAInterfacePopup::show();
    rig.advance(2);
}

} // namespace

TEST(TestersPanel, SetsBalancesAndTheDate) {
    const TestersRig rig(true, false);
    openPanel(rig);
    EXPECT_EQ(rig.text("did_clear_data"), "No");
    using enum ECurrency;
    // With 7 gems to start from, the row that expects 7 proves that this button changes the coins
    // and leaves the gems alone.
    UserCurrencyManager::getInstance().setUserBalance(GEMS, 7, ECurrencySource::QA_INTERFACE);
    struct Row {
        const char* button;
        std::function<int64_t()> value;
        int64_t expected;
    };
    const auto coins = [] { return balance(COIN); };
    const auto gems = [] { return balance(GEMS); };
    const auto xp = [] { return balance(XP); };
    // The rows depend on their order. Chip buttons set a balance, so pressing one twice gives the
    // same amount, while time buttons add to the shift: 3600, then 3600 + 60 = 3660, then a day
    // back and a day forward to 3660 again. The amount for setchips_max is the largest int64_t
    // divided by 100 and rounded down.
    const Row rows[] = {{"setchips10k", coins, 50'000},
                        {"setchips10k", gems, 7},
                        {"setchips1k", gems, 1000},
                        {"setchips1k", coins, 1000},
                        {"setchips10b", coins, 10'000'000'000},
                        {"setchips100b", coins, 100'000'000'000},
                        {"setchips_max", coins, 92'233'720'368'547'758},
                        {"setchips0", coins, 0},
                        {"setchips0", gems, 0},
                        {"addXP100", xp, 100},
                        {"servertime1hr", shift, 3600},
                        {"servertime1m", shift, 3660},
                        {"servertime-24hr", shift, 3660 - 86400},
                        {"servertime24hr", shift, 3660}};
    for (const auto& [button, value, expected] : rows) {
        // Experience is reset before each press, so the row for addXP100 sees exactly 100 whatever
        // the earlier buttons added.
        UserCurrencyManager::getInstance().setUserBalance(XP, 0, ECurrencySource::QA_INTERFACE);
        rig.tap(button);
        EXPECT_EQ(value(), expected) << button;
        // Some buttons raise the player's level, which opens popups over the panel.
        while (!dynamic_cast<QAInterfacePopup*>(rig.topPopup()) && rig.popups() > 0) {
            rig.topPopup()->close(false);
            rig.advance(0.2);
        }
    }
    // Game time passes while the popups are closed, so both sides are divided by 100. The expected
    // time ends in 3660, and the quotient stays the same up to 3699, which leaves 39 seconds.
    EXPECT_EQ(AppConfig::Ins().getCurrentServerTimeSecs() / 100, (1'750'000'000 + 3660) / 100);
}

// The backend publishes the content for the panel's date. But it still reports the real time, since the app adds the
// difference itself.
TEST(TestersPanel, MovesTheBackendsDate) {
    const TestersRig rig(true, false);
    desktop::AppBackend backend;
    backend.followTestersDate();
    backend.start();
    // An empty answer function removes the scripted replies, so the requests below go over the
    // network to the backend's port.
    engine::http().setAnswer({});
    engine::testing::connectNetwork();
    const auto publishedFeastAndToldDay = [&] {
        const auto request = engine::make<engine::HttpRequest>();
        request->setUrl("http://127.0.0.1:" + std::to_string(backend.port()) + "/appconfig/getall");
        engine::RefPtr<engine::HttpResponse> answer;
        request->setOnDone([&](engine::HttpClient*, engine::HttpResponse* response) { answer = response; });
        engine::http().sendNow(request);
        EXPECT_TRUE(engine::testing::stepUntil([&] { return bool(answer); }));
        rapidjson::Document config;
        config.Parse(answer->body());
        const auto number = [&](const char* key) { return Utils::stringToInt64(config[key].GetString()); };
        // The config holds both values as strings. The feast is in seconds but the timestamp is in
        // milliseconds, so dividing by 86,400,000 gives the day, and the moments between two
        // requests don't matter.
        return std::pair(number("festive_bonus_time_start_secs"), number("server_unix_timestamp") / 86'400'000);
    };
    const auto [feast, toldDay] = publishedFeastAndToldDay();
    // The next holiday event is 13 weeks later.
    GameUserPreferences::Inst().incrementDebuggingServerTimeShift(12 * 7 * 86'400);
    openPanel(rig);
    // The last of the 13 weeks is added through the panel, one day for each press. The feast must
    // then move by 91 days, or 7,862,400 seconds, while the reported day stays the same.
    for (int day = 0; day < 7; ++day)
        rig.tap("servertime24hr");
    EXPECT_EQ(publishedFeastAndToldDay(), std::pair(feast + 13 * 7 * 86'400, toldDay));
}

// Testers must be able to see every button and to tap it.
TEST(TestersPanel, ShowsAllItsButtonsAtOnce) {
    const TestersRig rig(true, false);
    openPanel(rig);
    std::vector<std::pair<std::string, engine::Rect>> places;
    // The function calls itself for the children, so it's stored in a std::function that it can
    // capture by reference. A lambda held by auto couldn't name itself in its own initialiser.
    const std::function<void(engine::Node*)> collect = [&](engine::Node* node) {
        // Returning here skips the whole branch, so a visible button inside a hidden node isn't
        // counted.
        if (!node->visible())
            return;
        if (const auto* button = dynamic_cast<engine::Button*>(node)) {
            const engine::Vec2 corner = button->toWorld({0, 0});
            places.emplace_back(button->name(),
                                engine::Rect{corner.x, corner.y, button->size().width, button->size().height});
        }
        for (const auto& child : node->children())
            collect(child);
    };
    collect(rig.topPopup());
    // 43 buttons, the one for the age signal and the one that closes the panel.
    EXPECT_EQ(places.size(), 45u);
    for (size_t i = 0; i < places.size(); ++i) {
        const auto& [name, place] = places[i];
        EXPECT_GE(place.height, 60) << name;
        EXPECT_GE(place.x, 0) << name;
        EXPECT_LE(place.right(), 1040) << name;
        EXPECT_GE(place.y, 0) << name;
        EXPECT_LE(place.top(), 608) << name;
        // Comparing each button with the earlier ones covers every pair once.
        for (size_t j = 0; j < i; ++j) {
            const engine::Rect& other = places[j].second;
            // Touching edges are allowed: a button that ends at x = 200 and another that begins
            // there count as apart.
            const bool apart = place.right() <= other.x || other.right() <= place.x || place.top() <= other.y ||
                               other.top() <= place.y;
            EXPECT_TRUE(apart) << name << " overlaps " << places[j].first;
        }
    }
}

TEST(TestersPanel, FakesTwelveAgeSignalsInTurn) {
    const TestersRig rig(true, false);
    openPanel(rig);
    AppConfig::Ins().play_age_signal_enabled_android = true;
    std::vector<std::string> signals;
    // The Java side is replaced by a function that notes the requested signal and then acts as if
    // the user were supervised, which blocks the game. The block popup has to be closed after each
    // press, or it would cover the button for the next one.
    engine::java::answer("PlatformUtilities", "testPlayAgeSignals",
                         [&](const engine::java::Arguments& arguments) -> engine::java::Value {
                             signals.push_back(std::get<std::string>(arguments.front()));
                             constexpr int supervised = 1;
                             PlayAgeSignalManager::getInstance().checkAndUpdatePlayAgeSignalResultsOfUser(
                                 supervised, -1, -1, -1, "", 0, 0);
                             PlayAgeSignalUIHelper::getInstance().checkAndShowGameBlockPopup();
                             return {};
                         });
    // Twelve presses go through the signals once, and the thirteenth shows that the list starts
    // again.
    for (int i = 0; i < 13; ++i) {
        rig.tap("fake_age_signal");
        rig.advance(1);
        ASSERT_EQ(rig.text("title_label"), "App Blocked!");
        rig.tap("center_button");
        rig.advance(1);
    }
    ASSERT_EQ(signals.size(), 13u);
    EXPECT_EQ(signals[0], "VERIFIED");
    EXPECT_EQ(signals[12], "VERIFIED");
    // Thirteen presses with twelve different values, of which the last repeats the first, mean
    // that the first twelve are all different.
    EXPECT_EQ(std::set<std::string>(signals.begin(), signals.end()).size(), 12u);
}

TEST(TestersPanel, ClosesWhenABonusPopupOpens) {
    const TestersRig rig(true, false);
    openPanel(rig);
    rig.tap("entrybonusday3");
    rig.advance(1);
    // One popup, which isn't the panel, means that the bonus took the panel's place and didn't
    // just open on top of it.
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_FALSE(dynamic_cast<QAInterfacePopup*>(rig.topPopup()));
}

TEST(TestersPanel, ReadsLongFilesPageByPage) {
    // Pages have 10,000 characters, and each page of this text has its own letter, so the first
    // character tells which page was returned.
    const std::string text = std::string(10'000, 'a') + std::string(10'000, 'b') + std::string(5'000, 'c');
    const std::tuple<size_t, int32_t, size_t, char> rows[] = {
        {25'000, 0, 10'000, 'a'},  {25'000, 1, 10'000, 'b'}, {25'000, 2, 5'000, 'c'},  {25'000, 3, 10'000, 'a'},
        {25'000, -1, 10'000, 'a'}, {12'000, 5, 10'000, 'a'}, {10'000, 1, 10'000, 'a'}, {20, 0, 20, 'a'}};
    // A page number outside the text gives the first page. 25,000 characters have pages 0 to 2, so
    // both 3 and -1 show the 'a' page. Exactly 10,000 characters make one page, so page 1 leads
    // back to the start and not to an empty page.
    for (const auto& [length, page, shown, first] : rows) {
        const std::string content = QAInterfacePopup::getPageContent(text.substr(0, length), page);
        EXPECT_EQ(content.size(), shown) << length << ", page " << page;
        EXPECT_EQ(content.front(), first) << length << ", page " << page;
    }
    // Empty text is checked apart from the rows, because calling front() on an empty string is
    // undefined.
    EXPECT_EQ(QAInterfacePopup::getPageContent("", 0), "");
}

TEST(TestersPanel, FileViewerWorksAfterThePanelIsClosed) {
    const TestersRig rig(true, false);
    GameUserPreferences::Inst().setStringForKey("USER_INBOX_TILE_INFOS", "what the inbox keeps");
    const auto panel = QAInterfacePopup::show();
    rig.advance(2);
    rig.tap("see_all_text_files");
    rig.advance(1);
    // The panel is closed underneath the viewer it opened. The viewer has to stay and keep working
    // without it.
    panel->close(false);
    rig.advance(1);
    ASSERT_EQ(rig.popups(), 1);

    const auto titles = [&] {
        std::vector<std::string> seen;
        // The centre button goes to the next title, while the other button must leave the title as
        // it is. The loop ends when the first title seen comes round again; after one press, first
        // and last are the same entry, so that case is let through. With titles A, B and C the
        // list becomes B, C, A, B, and the repeated B is removed. The limit of 100 ends the loop
        // if the titles never repeat.
        do {
            rig.tap("center_button");
            seen.push_back(rig.text("filepath"));
            rig.tap("next_button");
            EXPECT_EQ(rig.text("filepath"), seen.back());
        } while (seen.size() < 100 && (seen.size() == 1 || seen.back() != seen.front()));
        seen.pop_back();
        return seen;
    }();
    EXPECT_EQ(titles.size(), 19u);
    // The first press shows the second title; the first one comes last.
    EXPECT_TRUE(std::is_sorted(titles.begin(), titles.end() - 1));
    EXPECT_LT(titles.back(), titles.front());
}

TEST(TestersPanel, ButtonsOpenTheirPopups) {
    const TestersRig rig(true, false);
    const std::pair<const char*, const char*> rows[] = {
        {"entrybonusday1", "GenericPopupTextOnly_EntryBonusV2_index_0_poker.csb"},
        {"addXP1000", "feature_treasure_box/csd/treasurebox_popup_1.csb"},
        {"feedbackformpopup", "FeedbackFormPopup.csb"},
        {"open_test_popup", "GenericPopupTextOnly_TableInfo.csb"},
        {"input_for_test_popup", "EditUserNamePopup.csb"},
        {"see_all_text_files", "QAInterface_textpopup.csb"}};
    for (const auto& [button, file] : rows) {
        openPanel(rig);
        rig.tap(button);
        rig.advance(1);
        auto* opened = dynamic_cast<SlideInPopup*>(rig.topPopup());
        ASSERT_TRUE(opened) << button;
        EXPECT_EQ(opened->getCSBFilePath(), std::string("csd_resources/") + file) << button;
        rig.closePopups();
    }
    // The row for addXP1000 left some experience behind. Checking that first makes the 0 below
    // proof that the next button cleared it.
    EXPECT_GT(balance(ECurrency::XP), 0);
    openPanel(rig);
    rig.tap("feedbackformopen");
    rig.advance(1);
    EXPECT_EQ(balance(ECurrency::XP), 0);
    // This button opens no popup and also closes the panel, unlike the rows above, which each end
    // with a popup on top.
    EXPECT_EQ(rig.popups(), 0);
}
