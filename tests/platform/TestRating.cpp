/*
 * Checks when the player is asked to rate the app and what the answers lead to. Each row describes
 * a player, whose sitDown() writes the whole state to the preferences, the balances and the clock,
 * so nothing is left over from the row before. The first tests compare the decisions just at and
 * just beyond each limit. The others open the popups, tap through them and look at the saved
 * rating and the recorded calls that open the store.
 */
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/platform/RateAppPopup.h"
#include "Classes/platform/RateAppPromptPopup.h"
#include "tests/lobby/LobbyRig.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr int64_t now = 1'700'000'000;

// By default, a player who has just won at a table and has never been asked.
struct Player {
    // The defaults for wins, chips, XP and both times lie one step beyond the limits, so a row
    // that changes a single field shows that this field alone stops the question.
    int edition = 6;
    int wins = 3;
    int64_t chips = 200'001;
    int64_t most = 0;
    int64_t xp = 21;
    // Time since the first launch and since the last prompt, in seconds. -1 if unknown.
    int64_t firstLaunch = 7201;
    int64_t lastPrompt = 432'001;
    int rated = 0;

    void sitDown() const {
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        AppConfig::Ins().app_id = edition;
        preferences.setIntegerForKey(edition == 9 ? NUM_TIMES_TEENPATTI_WIN : NUM_TIMES_POKER_WIN, wins);
        // The chips are set between two writes of the maximum, so that whatever setting them does
        // to it is overwritten by the row's own value.
        preferences.setInt64ForKey(LF_MAX_COIN_BALANCE, 0);
        LobbyRig::setChips(chips);
        preferences.setInt64ForKey(LF_MAX_COIN_BALANCE, most);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, xp, ECurrencySource::INIT_USER_BALANCE);
        // A negative time stores -1 for an unknown launch. Otherwise the age is turned into a
        // timestamp: 7201 gives 1,699,992,799.
        preferences.setInt64ForKey(FIRST_LAUNCH_SERVER_TIMESTAMP, firstLaunch < 0 ? -1 : now - firstLaunch);
        preferences.setInt64ForKey(LAST_RATING_PROMPT_TIME, now - lastPrompt);
        preferences.setIntegerForKey(KEY_PLAYSTORE_RATING_DONE, rated);
        GameRig::setServerTime(now);
    }
};

bool isRated() {
    return GameUserPreferences::Inst().getIntegerForKey(KEY_PLAYSTORE_RATING_DONE, 0) == 1;
}

// Counts the visits since the recorded calls were last cleared, not those of a single popup.
size_t storeVisits() {
    const auto& calls = engine::testing::javaCalls();
    return static_cast<size_t>(
        std::ranges::count(calls, "openGooglePlayStoreReviewPage", &engine::testing::JavaCall::method));
}

} // namespace

TEST(Rating, AsksOnlySuccessfulPlayers) {
    // The chips must be more than half of the highest balance: 200,001 is enough for 400,001 but
    // not for 400,002, which is exactly twice as much. Edition 9 has shorter waits, 1800 seconds
    // after the first launch and 43,200 after the last prompt, where edition 6 needs more than
    // 7200 and 432,000.
    const std::pair<Player, bool> rows[] = {
        {{}, true},
        {{.wins = 2}, false},
        {{.chips = 200'000}, false},
        {{.most = 400'002}, false},
        {{.most = 400'001}, true},
        {{.xp = 20}, false},
        {{.firstLaunch = 7200}, false},
        {{.firstLaunch = -1}, false},
        {{.lastPrompt = 432'000}, false},
        {{.rated = 1}, false},
        {{.edition = 9, .firstLaunch = 1801, .lastPrompt = 43'201}, true},
        {{.edition = 9, .firstLaunch = 1800, .lastPrompt = 43'201}, false},
        {{.edition = 9, .firstLaunch = 1801, .lastPrompt = 43'200}, false},
    };
    LobbyRig game;
    SceneManager::getInst()->setContextVariables(EGameId::POKER, EGameVariation::NONE, EConnectionMode::OFFLINE);
    GameRig::open(SceneEnum::IN_GAME);
    game.enterAndClear();
    int row = 0;
    for (const auto& [player, asks] : rows) {
        player.sitDown();
        EXPECT_EQ(RateAppInternalPopup::shouldPromptUserToRate(), asks) << "row " << row++;
    }
    Player{}.sitDown();
    // Raises the wait after the first launch to a day, so the default player, who passed in the
    // first row, is now too new at 7201 seconds.
    AppConfig::Ins().rate_us_delay_since_first_launch = 86'400;
    EXPECT_FALSE(RateAppInternalPopup::shouldPromptUserToRate());
}

TEST(Rating, HasAButtonInTheLobby) {
    // The button needs a fourth win, where the question needs three. In edition 6 a launch at this
    // very moment is enough if it is known, while edition 9 needs more than 90,000 seconds.
    const std::pair<Player, bool> rows[] = {
        {{.wins = 4, .firstLaunch = 0}, true},
        {{.wins = 3}, false},
        {{.wins = 4, .rated = 1}, false},
        {{.wins = 4, .firstLaunch = -1}, false},
        {{.edition = 9, .wins = 4, .firstLaunch = 90'001}, true},
        {{.edition = 9, .wins = 4, .firstLaunch = 90'000}, false},
    };
    LobbyRig game;
    int row = 0;
    for (const auto& [player, shows] : rows) {
        player.sitDown();
        EXPECT_EQ(RateAppInternalPopup::shouldShowButtonOnMainMenu(), shows) << "row " << row++;
    }
}

TEST(Rating, AsksAfterTheEntryBonusOnceInSixHours) {
    LobbyRig game({1040, 608});
    GameRig::setServerTime(now);
    game.enterAndClear();
    // Wins don't count here. More than an hour since the first launch and more than six hours
    // since the last prompt are needed. The row that asks comes last because its popup stays open
    // for the steps below.
    const std::pair<Player, bool> rows[] = {
        {{.wins = 0, .firstLaunch = 3600, .lastPrompt = 21'601}, false},
        {{.wins = 0, .firstLaunch = -1, .lastPrompt = 21'601}, false},
        {{.wins = 0, .firstLaunch = 3601, .lastPrompt = 21'600}, false},
        {{.wins = 0, .firstLaunch = 3601, .lastPrompt = 21'601}, true},
    };
    for (const auto& [player, asks] : rows) {
        player.sitDown();
        RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus();
        EXPECT_EQ(game.popups(), asks);
    }
    // The back key must not close the popup, as its later button is tapped next.
    game.back();
    game.advance(1);
    game.savePicture("rating_plain");
    game.tap("later_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_FALSE(isRated());
    // The player hasn't rated, but was asked a moment ago, so the six hours must hold the question
    // back.
    RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus();
    EXPECT_EQ(game.popups(), 0);
}

TEST(Rating, OpensTheStoreOnlyWithFourStarsOrMore) {
    LobbyRig game({1040, 608});
    GameRig::setServerTime(now);
    game.enterAndClear(9);
    // The row without a visit must come first, because storeVisits() also counts the visits of
    // earlier rows: 0 after three stars, then 1 after four.
    for (const auto& [star, goes] : {std::pair("3", false), std::pair("4", true)}) {
        Player{.edition = 9}.sitDown();
        RateAppPromptPopup::show();
        game.advance(2);
        game.tap("yes_button");
        game.advance(0.5);
        EXPECT_FALSE(isRated()) << "no star was chosen";
        // Chooses five stars before the row's own number. If the first choice stuck, three stars
        // would open the store.
        game.tap("5");
        game.tap(star);
        game.savePicture(std::string("rating_stars_") + star);
        game.tap("yes_button");
        game.advance(4);
        EXPECT_EQ(game.popups(), 0);
        // Three stars also count as a rating, although the store isn't opened, so the player won't
        // be asked again.
        EXPECT_TRUE(isRated());
        EXPECT_EQ(storeVisits(), goes);
    }
}

TEST(Rating, CanStartWithAQuestion) {
    LobbyRig game;
    game.enter();
    Player{}.sitDown();
    RateAppInternalPopup::show();
    game.advance(1);
    // Agrees to the first question, which leads to the one about the store. The same button there
    // opens the store.
    game.tap("left_button");
    game.advance(1);
    EXPECT_EQ(game.text("title_label"), "Rate us on Play Store?");
    game.tap("left_button");
    game.advance(4);
    EXPECT_EQ(storeVisits(), 1);
    EXPECT_TRUE(isRated());
}
