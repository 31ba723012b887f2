/*
 * Plays through the popups of the fame leagues: the reward for a new level, the end and start of a
 * season, the ladder and the information pages. Tests set points, win pots or change the season
 * first and then enter the lobby, where waiting popups open one after another. Chips are compared
 * before and after to show that a reward is paid once, even if the app is killed meanwhile. Level
 * numbers run through the leagues in groups of five: 6 is PRO I, and 11 is EXPERT I.
 */
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "tests/world_tour/LeagueRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

FameSystemUIHelper& popupsOfFame() {
    return FameSystemUIHelper::getInstance();
}

// Adds each pot through the controller, as a win at the table does, so that new levels are
// noticed. setPoints just sets the balance.
void winPots(std::initializer_list<int64_t> pots) {
    for (const int64_t pot : pots)
        FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::POKER_POT_WIN, pot);
}

// Counts the level-ups that are still stored for later. A paid one must no longer be among them.
size_t waitingLevelUps() {
    return FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::fameLevelUp).size();
}

} // namespace

TEST(FameLevelUp, IsPaidOnceInTheLobbyForAllNewLevels) {
    LeagueRig game({1040, 608});
    LeagueRig::setPoints(99'000);
    // 99,000 + 2,000 passes 100,000, where AMATEUR II begins, and the second pot leads on to
    // AMATEUR III. One popup must cover both: 6,500 for the first level and 9,000 for the second
    // make 15,500.
    winPots({2'000, 150'000});
    game.enter();
    game.advance(1);
    game.savePicture("fame_level_up");
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.text("bm_tier_name"), "AMATEUR III League!");
    EXPECT_EQ(game.text("reward_chips_amount_label"), "15,500");
    EXPECT_EQ(game.text("spin_wheel_percent_label"), "+4%");

    // Read while the popup is open, so the difference below is what the tap pays.
    const int64_t before = LobbyRig::chips();
    game.tap("center_button");
    game.advance(2);
    EXPECT_EQ(LobbyRig::chips(), before + 15'500);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_EQ(waitingLevelUps(), 0U);
}

TEST(FameLevelUp, WaitsUntilTheLastChipsHaveArrived) {
    LeagueRig game;
    game.enterAndClear();
    // Covers the lobby while the points and chips change, so the level-up can't open before
    // clear() closes this popup.
    zvui::GenericTwoButtonPopupV2::show({.title = "50,000 chips", .text = "A gift"});
    LeagueRig::setPoints(99'000);
    winPots({2'000});
    LobbyRig::setChips(LobbyRig::chips() + 50'000);
    game.clear();
    // After three seconds the gift's chips are still on their way and the level-up has to wait.
    // After five seconds it must be there.
    game.advance(3);
    EXPECT_EQ(game.popups(), 0);
    game.advance(2);
    EXPECT_EQ(game.text("bm_tier_name"), "AMATEUR II League!");
}

TEST(FameLevelUp, IsPaidOnceIfTheAppIsKilled) {
    // Comes before writablePath, so that the directory belongs to this test. All runs below get
    // the same one and thus share their saved data.
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    // The first run reaches AMATEUR II and ends without entering the lobby, so the reward is still
    // owed.
    inEarlierRun([&] {
        LeagueRig game({600, 270}, directory);
        LobbyRig::setChips(1000);
        LeagueRig::setPoints(99'000);
        winPots({2'000});
    });
    const auto collect = [&] {
        LeagueRig game({600, 270}, directory);
        game.enter();
        game.advance(1);
        EXPECT_EQ(game.popups(), 1);
        game.tap("center_button");
        game.advance(1);
    };
    inEarlierRun([&] {
        // Ends the process in the middle of the payment, as soon as the reward's balance change is
        // announced. _exit runs no destructors, so nothing that comes later in the payment can be
        // saved.
        SignalManager::currencyBalanceChangedSignal.connect(
            [reward = ECurrencySource::FAME_SYSTEM_LEVEL_UP](ECurrency, int64_t, int64_t, int, int,
                                                             ECurrencySource source, int64_t) {
                if (source == reward)
                    _exit(0);
            });
        collect();
        ADD_FAILURE() << "the app must have been killed";
    });
    // The popup must open again, since the payment wasn't completed. This time the run ends
    // normally.
    inEarlierRun(collect);
    LeagueRig game({600, 270}, directory);
    // 1,000 + 6,500 for AMATEUR II. A second payment would have made it 14,000.
    EXPECT_EQ(LobbyRig::chips(), 7500);
    game.enter();
    game.advance(1);
    EXPECT_EQ(game.popups(), 0);
}

TEST(FameSeasonPopups, PayTheOldLevelOnceAndShowTheNewOne) {
    LeagueRig game({1040, 608});
    LeagueRig::season(1000, 1010);
    // Records that the player took part in the first season, so that the next one is recognised as
    // a change.
    LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
    // Level 11 is EXPERT I, the first level of the third league.
    LeagueRig::setPoints(LeagueRig::startOf(11));
    LeagueRig::season(1100, 1110);
    // Starts from zero, so the balance below is the season's reward alone.
    LobbyRig::setChips(0);
    game.enter();
    game.advance(1);
    game.savePicture("fame_season_end");
    EXPECT_EQ(game.text("league_name_label"), "EXPERT I");
    EXPECT_EQ(game.text("season_name_label"), "Season of Diamonds");
    // If the player leaves the lobby and returns, the popup opens again.
    PopupManager::getInstance()->removeAll();
    game.enter();
    game.advance(1);
    // Collects the reward for EXPERT I. The next popup shows the new level, PRO V, one below the
    // old one, and closing it must not pay again.
    game.tap("center_button");
    game.advance(1);
    game.savePicture("fame_season_start");
    EXPECT_EQ(LobbyRig::chips(), 200'000);
    EXPECT_EQ(game.text("league_name_label"), "PRO V");
    game.tap("center_button");
    game.advance(2);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_EQ(LobbyRig::chips(), 200'000);
}

// The player reaches a new level and closes the app at the table. Then the season ends and demotes them.
TEST(FameSeasonPopups, FollowTheNewLevelOfTheOldSeason) {
    LeagueRig game;
    LeagueRig::season(1000, 1010);
    LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
    // 1,000 points below PRO II, so the pot of 2,000 passes its start by 1,000.
    LeagueRig::setPoints(LeagueRig::startOf(7) - 1'000);
    winPots({2'000});
    // The new season begins while the level-up is still waiting. Its popup must come first, and
    // the season's popups then have to count from PRO II, not from the level before it.
    LeagueRig::season(1100, 1110);
    game.enter();
    game.advance(1);
    EXPECT_EQ(game.text("bm_tier_name"), "PRO II League!");
    game.tap("center_button");
    // The next popup waits until the chips for the new level have arrived.
    game.advance(5);
    EXPECT_EQ(game.text("league_name_label"), "PRO II");
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.text("league_name_label"), "PRO I");
}

// The note's values have labels of their own, and not every language has words before the first one.
TEST(FameLadder, ExplainsTheLimitForOnePotInThePlayersLanguage) {
    LeagueRig game({1040, 608});
    LeagueRig::season(1000, 1010);
    // This is within PRO IV, the level that the note names.
    LeagueRig::setPoints(5'550'000);
    for (const auto& [language, note] :
         {std::pair(ELanguage::ENGLISH,
                    "Note: In PRO IV maximum of 750K chips can be added to your league in single POT."),
          {ELanguage::HINDI, "ध्यान दें: प्रो IV में एक पॉट के ज़्यादा से ज़्यादा 750K चिप्स लीग में जुड़ते हैं।"}}) {
        // Loaded before the popup is built, since the popup takes its texts when it is created.
        LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
        game.enter();
        FameSystemController::getInstance().showFameLadderPopup();
        game.advance(1.5);
        // The labels are joined without a separator, so the spaces between words and values have
        // to be in the labels themselves.
        EXPECT_EQ(Utils::join(PlayerAtScreen::textsOn(game.node("below_progress_list4")), ""), note);
        PopupManager::getInstance()->removeAll();
    }
}

TEST(FameLadder, ShowsThePlayersProgressAndNextGoal) {
    LeagueRig game({1040, 608});
    LeagueRig::season(1000, 1010);
    // What the ladder must show for a number of points: the text of the goal, whether the note is
    // there, the progress bar in percent, and the reminder for a notification.
    struct Row {
        int64_t points;
        const char* goal;
        bool hasNote;
        float percent;
        const char* reminder;
    };
    // In the first row, AMATEUR II begins at 100,000, so 80,000 are missing and the bar is at
    // 20,000 / 100,000 = 20%. The last row is at the top level: the bar stops at 99, and there is
    // nothing to be reminded of.
    const Row rows[] = {
        {20'000, "Get 80,000 more chips to reach AMATEUR II before the season ends.", false, 20,
         "Play Poker to reach AMATEUR II before the season ends."},
        {5'550'000, "Earn 1.5M more chips to stay in PRO IV and avoid dropping into PRO III before the season ends.",
         true, 2, "Play Poker to stay in PRO IV before the season ends."},
        {9'000'000'000, "You will stay in  LEGEND V when the season ends.", true, 99, ""},
    };
    for (const Row& row : rows) {
        LeagueRig::setPoints(row.points);
        game.enter();
        FameSystemController::getInstance().showFameLadderPopup();
        game.advance(1.5);
        // The sentence is spread over up to five labels. Empty ones are skipped, so that they
        // don't leave double spaces.
        std::string goal;
        for (int part = 1; part <= 5; ++part)
            if (const std::string text = game.text("below_progress_label" + std::to_string(part)); !text.empty())
                goal += (goal.empty() ? "" : " ") + text;
        EXPECT_EQ(goal, row.goal);
        EXPECT_EQ(game.shows("below_progress_list4"), row.hasNote);
        // Not every part of the ladder shows this level, so the label is checked only where it is
        // visible.
        if (game.shows("fame_level_xp_6")) {
            EXPECT_EQ(game.text("fame_level_xp_6"), "from 1.4M CHIPS");
        }
        EXPECT_FLOAT_EQ(dynamic_cast<engine::LoadingBar*>(game.node("progress_bar"))->percent(), row.percent);
        // At most one of the two may return a text, since they are joined without a space. At the
        // top level both must be empty.
        EXPECT_EQ(popupsOfFame().getFameLevelNotificationForCrossingcheckPoint() +
                      popupsOfFame().getFameLevelNotificationForLevelUp(),
                  row.reminder);
        // The level's number keeps the rows from overwriting each other's pictures.
        game.savePicture("fame_ladder_" +
                         std::to_string(LeagueRig::wallet().getUserLevelInteger(ECurrency::FAMEPOINTS)));
        PopupManager::getInstance()->removeAll();
    }
}

TEST(FameInformation, HasItsCloseButtonInTheCornerOfAWidePhone) {
    LeagueRig game({2400, 1080});
    LeagueRig::season(1000, 1010);
    game.enter();
    // Measures from the button's position to the right edge of the screen. The position is
    // relative to the parent, so the parent has to convert it.
    const auto distanceFromEdge = [&game] {
        const engine::Node* button = game.node("close_button");
        return AppConfig::Ins().screenSize.width - button->parent()->toWorld(button->position()).x;
    };
    popupsOfFame().showFameLadderPopup();
    game.advance(1);
    EXPECT_LT(distanceFromEdge(), 50);
    popupsOfFame().showInfoPopupWithTabs();
    game.advance(1);
    EXPECT_LT(distanceFromEdge(), 50);
}

TEST(FameInformation, ListsAllLevelsAndLeagues) {
    LeagueRig game({1040, 608});
    LeagueRig::season(1000, 1010);
    LeagueRig::setPoints(LeagueRig::startOf(8));
    game.enter();
    popupsOfFame().showFameLadderPopup();
    game.advance(1);
    game.tap("right_button");
    game.advance(1);
    game.savePicture("fame_how_to");
    // The rows are children of the inner container, not of the scroll view itself.
    const auto rowsOf = [&](const char* list) {
        return dynamic_cast<engine::ScrollView*>(game.node(list))->inner()->children().size();
    };
    game.tap("pintstable_tab");
    game.advance(0.5);
    game.savePicture("fame_levels");
    // One row for each level: five leagues with five levels each. The benefits list below has a
    // row for each league instead.
    EXPECT_EQ(rowsOf("points_table_scroll_view"), 25U);
    EXPECT_EQ(game.text("target_text"), "N/A");
    // A second tap on the open tab must not hide its list.
    game.tap("pintstable_tab");
    EXPECT_TRUE(game.shows("points_table_scroll_view"));

    game.tap("benefits_tab");
    game.advance(0.5);
    game.savePicture("fame_benefits_tab");
    EXPECT_EQ(rowsOf("all_benefits_scroll_view"), 5U);
    // Level 8 is PRO III, so the popup has to name the league "Pro".
    popupsOfFame().showBenefitsPopup(8, true);
    game.advance(1);
    game.savePicture("fame_benefits");
    EXPECT_EQ(game.text("self_level_name"), "Pro");
    popupsOfFame().showInfoPopup();
    game.advance(1);
    game.savePicture("fame_rules");
    EXPECT_EQ(game.text("heading"), "Leagues");
    // Closes the earlier popups, so that the popup for the table is alone in its picture.
    PopupManager::getInstance()->removeAll();
    popupsOfFame().showInGameLeagueInfoPopup();
    game.advance(1);
    game.savePicture("fame_at_table");
    EXPECT_EQ(game.text("user_level_name_in_title"), "PRO III");
}
