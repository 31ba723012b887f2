/*
 * Checks the local reminders that are scheduled and the question that comes before the system's
 * notification permission. The reminder tests set the server time, the first launch and the
 * edition, call the scheduler and read the recorded Java calls back as a map. The permission test
 * sets the device's answers and the saved count for each row, then gives the app two chances to
 * ask while another popup is open. The recorded calls pile up until they are cleared, so every
 * measurement depends on when that was done last.
 */
#include "Classes/platform/NotificationPermissionManager.h"
#include "Classes/rewards/EntryBonusConfigManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/shell/LoadingTables.h"
#include "Classes/shell/LocalNotificationManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "tests/lobby/LobbyRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr int hour = 3600;
constexpr int day = 24 * hour;

// When tomorrow's bonus begins, 13:00 GMT.
constexpr int64_t nextBonus = 1'700'053'200;

// Returns the reminders by id, each with its delay in seconds and its text.
std::map<int, std::pair<int, std::string>> scheduled() {
    // The Java call has the text, the delay and the id in this order. A later reminder with the
    // same id replaces the earlier one, and the map sorts them by id, which the check of the
    // general reminders relies on.
    std::map<int, std::pair<int, std::string>> found;
    for (const auto& call : engine::testing::javaCalls())
        if (call.method == "showLocalNotification")
            found[std::get<int32_t>(call.arguments.at(2))] = {std::get<int32_t>(call.arguments.at(1)),
                                                              std::get<std::string>(call.arguments.at(0))};
    return found;
}

// Takes the bonuses of the edition that is set at the time of the call. Changing app_id afterwards
// doesn't load others here.
void enterBonusDays() {
    for (const auto& bonus : LoadingTables::entryBonus(AppConfig::Ins().app_id))
        EntryBonusConfigManager::getInstance().addBonusSpec(bonus);
    EntryBonusManagerV2::getInstance().enabled = true;
    SignalManager::onUserCreateOnServer(0, 7, false);
}

} // namespace

TEST(Reminders, DependOnTheDaysSinceTheFirstLaunch) {
    struct Row {
        const char* what;
        int edition;
        int daysSinceFirstLaunch;
        int untilBonus;
        // The expected reminders: the delays of those for the bonus and the gift, in seconds, and the number of others.
        // -1 means no reminder, 0 means 8 hours or two days, chosen at random.
        int bonus;
        int gift;
        size_t general;
    };
    // The bonus reminder comes four hours after the bonus begins: 30,000 + 14,400 = 44,400
    // seconds. Five days after the first launch there is none, and the gift's delay is random.
    const Row rows[] = {
        {"first day, bonus soon", 6, 1, 30'000, 44'400, 20 * hour, 8},
        {"first day, bonus late", 6, 1, 60'000, 74'400, 8 * hour, 8},
        {"later", 6, 5, 30'000, -1, 0, 8},
        {"no trophies in Teen Patti", 9, 5, 30'000, -1, 0, 7},
    };
    engine::testing::startTest();
    enterBonusDays();
    for (const Row& row : rows) {
        AppConfig::Ins().app_id = row.edition;
        // Moves the clock back from the fixed start of the bonus, so that it begins in exactly
        // untilBonus seconds.
        LobbyRig::setServerTime(nextBonus - row.untilBonus);
        GameUserPreferences::Inst().setFirstLaunchServerTimeStamp(nextBonus - row.untilBonus -
                                                                  row.daysSinceFirstLaunch * day);
        engine::testing::javaCalls().clear();
        LocalNotificationManager::getinstance().scheduleAll();
        auto all = scheduled();
        // Removes the reminder from the map and returns its delay, or -1 if there is none. Once
        // the bonus (100) and the gift (-1) are taken out, the map holds just the general
        // reminders.
        const auto takeOut = [&all](int id) { return all.contains(id) ? all.extract(id).mapped().first : -1; };
        EXPECT_EQ(takeOut(100), row.bonus) << row.what;
        const int gift = takeOut(-1);
        EXPECT_TRUE(gift == row.gift || (row.gift == 0 && (gift == 8 * hour || gift == 2 * day))) << row.what;
        // The general reminders are in order, and none comes at the same time as the gift.
        ASSERT_EQ(all.size(), row.general) << row.what;
        // Starting at 0 also demands that the first delay is positive.
        int last = 0;
        for (const auto& [id, reminder] : all) {
            // The ids must have no gaps: the third reminder, at distance 2 from the first, must be
            // 1002 if the first is 1000.
            EXPECT_EQ(id, all.begin()->first + std::distance(all.begin(), all.find(id))) << row.what;
            EXPECT_GT(reminder.first, last) << row.what;
            // Applies to the rows with a random gift. Where the gift's delay is fixed, an equal
            // delay is accepted.
            EXPECT_TRUE(row.gift != 0 || reminder.first != gift) << row.what;
            last = reminder.first;
        }
        EXPECT_EQ(all.begin()->first, 1000) << row.what;
    }
    // The calls were last cleared before the last row was scheduled, so the count below covers the
    // cancellations since then. It is higher than the at most ten reminders that a row expects.
    LocalNotificationManager::getinstance().cancelAll();
    EXPECT_EQ(
        std::ranges::count(engine::testing::javaCalls(), "cancelLocalNotification", &engine::testing::JavaCall::method),
        16)
        << "earlier runs may have scheduled more";
}

TEST(Reminders, AreInThePlayersLanguage) {
    engine::testing::startTest();
    AppConfig::Ins().app_id = 6;
    LobbyRig::setServerTime(nextBonus - hour);
    enterBonusDays();
    GameUserPreferences::Inst().setFirstLaunchServerTimeStamp(nextBonus - day);
    // Clears the calls after reading them, so that the next use, in the other language, doesn't
    // find the first texts again.
    const auto texts = [] {
        LocalNotificationManager::getinstance().scheduleAll();
        std::set<std::string> found;
        for (const auto& [id, reminder] : scheduled())
            found.insert(reminder.second);
        engine::testing::javaCalls().clear();
        return found;
    };
    // Must be taken before the language changes, as the texts are made when the reminders are
    // scheduled.
    const auto english = texts();
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    for (const std::string& text : texts())
        EXPECT_FALSE(english.contains(text)) << text;
}

TEST(NotificationPermission, IsRequestedOnlyIfItIsMissing) {
    struct Row {
        bool permitted;
        int asked;
        bool rationale;
        bool asks;
    };
    // The limit is 30 requests: with 29 the app still asks, with 30 it asks only if the device
    // wants a rationale shown. A permission that has been given rules out the question.
    const Row rows[] = {{true, 0, false, false},
                        {false, 0, false, true},
                        {false, 29, false, true},
                        {false, 30, false, false},
                        {false, 30, true, true}};
    LobbyRig game({1040, 608});
    game.enter();
    const NotificationPermissionManager& manager = NotificationPermissionManager::getInstance();
    for (const Row& row : rows) {
        GameRig::answer("hasNotificationPermission", row.permitted);
        GameRig::answer("shouldShowNotificationRequestPermissionRationale", row.rationale);
        GameUserPreferences::Inst().setIntegerForKey(
            GameUserPreferencesKeys::NUM_TIMES_ASKED_FOR_NATIVE_NOTIFICATION_PERMISSION, row.asked);
        // This count grows from row to row, so it is compared with its value before the row. The
        // count of native requests is set anew by each row.
        const int before = manager.getNumTimesInternalPermissionAsked();

        // The app asks for the permission twice while another popup is open.
        zvui::GenericTwoButtonPopupV2::show({.text = "Something else"});
        SignalManager::OnAskNotificationPermissionOpportunity();
        // The second chance must not queue a second question. After the other popup is closed, at
        // most one may appear.
        SignalManager::OnAskNotificationPermissionOpportunity();
        game.advance(3);
        // The question has to wait: three seconds later the other popup is still the only one.
        EXPECT_EQ(game.popups(), 1);
        game.tap("center_button");
        game.advance(3);
        EXPECT_EQ(game.popups(), row.asks) << row.asked;
        EXPECT_EQ(manager.getNumTimesInternalPermissionAsked(), before + row.asks);
        if (!row.asks)
            continue;
        game.savePicture("question_notifications");
        engine::testing::javaCalls().clear();
        // The left button agrees and must lead to one native request. The right one declines, and
        // neither the request nor its count may follow. Rows with a rationale take the first way,
        // the others the second.
        game.tap(row.rationale ? "left_button" : "right_button");
        game.advance(3);
        EXPECT_EQ(game.popups(), 0);
        EXPECT_EQ(std::ranges::count(engine::testing::javaCalls(), "askForNotificationPermission",
                                     &engine::testing::JavaCall::method),
                  row.rationale);
        EXPECT_EQ(manager.getNumTimesNativePermissionAsked(), row.asked + row.rationale);
    }
}
