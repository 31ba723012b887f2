/*
 * Checks the leaderboards from the raw lists of the server to the paid prize. The upper helpers
 * put a finished period directly into ClientRankingsManagerV2, add the prize tables and ask
 * RankingRewardPopupHelper whether a popup is due. With them the tests show that a period pays
 * once, even across scene changes, clock changes and a killed app. Further tests cover the layout
 * of rows with gaps, the keys of stored preferences, the popup with the rankings of all players,
 * the age at which data is requested again and the panel that follows a running period.
 */
#include "Classes/shell/LoadingTables.h"
#include "Classes/social/ClientRankingsManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingPanelController.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/social/RankingRows.h"
#include "Classes/social/RankingsPopup.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvScene.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Json.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/EarlierRun.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t me = 42;
// In seconds. The tests use multiples of it as the end times of successive periods.
constexpr int64_t day = 86'400;
// The last field, previousIndex, is 1 for the period that has ended. Tests that need the running
// period copy this key and set the field to 0.
constexpr LeaderboardKey yesterday{EGameId::SITNGO, -1, EScoreType::POINTS, EScoreDurationType::DAILY, 1};

// Simulates the server's result of a finished period. The score determines the prize. The place is only displayed.
void ends(int64_t end, const std::vector<std::pair<int64_t, int64_t>>& players,
          const LeaderboardKey& board = yesterday) {
    const auto answer = std::make_shared<RankingResponseV2>();
    answer->rankings = std::make_shared<Rankings>();
    answer->rankings->endTimeStamp = end;
    for (const auto& [player, score] : players) {
        // The number of players added so far is the zero-based place of the next one, so this line
        // has to come before the id is added. The first player gets 0, the second 1. The three
        // lists stay parallel, and callers pass the players from best to worst.
        answer->rankings->rankList.push_back(std::ssize(answer->rankings->userIdList));
        answer->rankings->userIdList.push_back(player);
        answer->rankings->scoreList.push_back(score);
    }
    ClientRankingsManagerV2::getInstance().setRankingResponse(answer, board);
}

// Adds the prizes as the loading screen does.
void addPrizes() {
    for (const auto& prizes : LoadingTables::rankingRewards())
        ClientRankingsManagerV2::getInstance().addRankingRewardsSpec(prizes);
}

// Safe to repeat: the tests call this several times for one result to show that neither a second
// popup nor a second payment follows.
void check(const LeaderboardKey& board = yesterday) {
    RankingRewardPopupHelper::getInstance().checkandShowRankingRewardPopup(board, "");
}

int64_t chips() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
}

} // namespace

TEST(RankingRows, ShowGapsBetweenDistantPlaces) {
    // Ids and scores are filled with zeros, because just the ranks and the lengths of the lists
    // matter here. The length of the scores is separate so that a test can make it shorter.
    const auto rows = [](const std::vector<int64_t>& ranks, size_t scores) {
        Rankings rankings;
        rankings.rankList = ranks;
        rankings.userIdList.resize(ranks.size());
        rankings.scoreList.resize(scores);
        return RankingRows::of(rankings);
    };
    constexpr int gap = RankingRows::gap;
    // The numbers are indexes into the lists, not places. The places 0, 1, 2 follow one another;
    // the jumps from 2 to 10 and from 11 to 30 each add a gap, and another one ends the list.
    // Place 10 therefore appears as index 3.
    EXPECT_EQ(rows({0, 1, 2, 10, 11, 30}, 6), (std::vector<int>{0, 1, 2, gap, 3, 4, gap, 5, gap}));
    // The first place in the list is 2 rather than 0, so a gap comes before it as well.
    EXPECT_EQ(rows({2, 3}, 2), (std::vector<int>{gap, 0, 1, gap}));
    EXPECT_EQ(rows({0, 1, 2}, 2), (std::vector<int>{0, 1, gap})) << "the rows must end with the shortest list";
    // Without players, the gap that ends the list is still there.
    EXPECT_EQ(rows({}, 0), std::vector<int>{gap});
}

TEST(RankingKeys, MatchTheStoredPreferences) {
    EXPECT_EQ(ClientRankingsManagerV2::getPrefKeyForIsRankingRewardGiven(
                  {EGameId::CHAADAR, 0, EScoreType::COIN, EScoreDurationType::WEEKLY, 0}),
              "IS_RANKING_REWARD_GIVEN_CHAADAR_WEEKLY_COIN0");
    // The number at the end is the second field, the buy-in, and not the previousIndex: the key
    // ends in 5000 although the last field is 1. Stored values are found by this exact text, so a
    // changed format would lose them.
    EXPECT_EQ(ClientRankingsManagerV2::getPrefKeyForRankingEndingTimeStamp(
                  {EGameId::SITNGO, 5000, EScoreType::POINTS, EScoreDurationType::DAILY, 1}),
              "RANKING_ENDING_TIME_STAMP_SITNGO_DAILY_POINTS5000");
}

// One game passes through several periods, and each step relies on what the steps before it left
// in the preferences and the wallet. They can't be reordered or run alone.
TEST(RankingRewards, ArePaidOnceForEachPeriod) {
    GameRig game;
    GameRig::setUserId(me);
    game.launchIntoLobby();
    addPrizes();
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 1000, ECurrencySource::UNKOWN);
    const int64_t before = chips();

    // The first result that the app receives pays nothing.
    ends(day, {{me, 9}});
    check();
    EXPECT_EQ(game.popups(), 0);
    // The player didn't take part.
    ends(2 * day, {{1, 9}});
    check();
    EXPECT_EQ(game.popups(), 0);

    // Players with the same score get the same prize, but the displayed place is the one from the server.
    ends(3 * day, {{1, 90}, {2, 50}, {me, 50}});
    // Both the second and the third player have 50 points, so the player gets the prize of second
    // place, 300M, while the label says 3rd for the zero-based place 2.
    check();
    game.advance(0.5);
    ASSERT_EQ(game.popups(), 1);
    EXPECT_EQ(game.text("rank_label"), "3rd");
    EXPECT_EQ(game.text("reward_amount_label"), "300M");
    game.savePicture("ranking_win");
    game.back();
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 1) << "the back key must not close it without paying";

    // If the popup is removed with its scene, it opens again.
    check();
    // Checking again while the popup is open must not put another one on top.
    EXPECT_EQ(game.popups(), 1);
    // Opening another scene removes the popup without a tap on its button. The result must then
    // count as unpaid, so the next check shows it again and the balance is still the old one.
    GameRig::open(SceneEnum::MAIN_MENU);
    EXPECT_EQ(game.popups(), 0);
    check();
    game.advance(0.5);
    ASSERT_EQ(game.popups(), 1);
    EXPECT_EQ(chips(), before);
    // Looked up once and tapped twice with no time in between, so the second tap reaches the
    // button before the popup can close. The balance must still grow by a single prize.
    engine::Node* button = game.node("center_button");
    engine::testing::tap(button);
    engine::testing::tap(button);
    game.advance(0.5);
    EXPECT_EQ(chips(), before + 300'000'000);
    check();
    EXPECT_EQ(game.popups(), 0);

    // Closing the popup also marks the result as seen.
    std::vector<std::pair<int64_t, int64_t>> many;
    // The scores fall from 900 to 871, so these 30 players fill the places 0 to 29. The player
    // with 1 point follows at 30, which is displayed as 31st.
    for (int64_t player = 100; player < 130; ++player)
        many.emplace_back(player, 1000 - player);
    many.emplace_back(me, 1);
    ends(4 * day, many);
    check();
    game.advance(0.5);
    EXPECT_EQ(game.text("rank_label"), "31st");
    EXPECT_EQ(game.text("text_1"), "20");
    game.savePicture("ranking_no_win");
    game.tap("close_button");
    game.advance(0.5);
    check();
    EXPECT_EQ(game.popups(), 0);
    // The clock goes back past midnight, then forward again. These results must not pay again.
    for (const int64_t end : {3 * day, 4 * day}) {
        // Alone in the list, the player would be first and win the highest prize, so a repeated
        // payment would be noticed in the popups and in the balance.
        ends(end, {{me, 9}});
        check();
        EXPECT_EQ(game.popups(), 0);
    }
    EXPECT_EQ(chips(), before + 300'000'000);
}

TEST(RankingRewards, ArePaidOnceIfTheAppIsKilled) {
    const std::string directory = testing::TempDir() + "ranking_kill";
    // Preferences left by a previous run of the tests would make the period look already paid.
    std::filesystem::remove_all(directory);
    std::filesystem::create_directories(directory);
    // The app is killed as soon as the balance changes.
    inEarlierRun([&directory] {
        GameRig game({1040, 608}, directory);
        GameRig::setUserId(me);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 1000, ECurrencySource::UNKOWN);
        game.launchIntoLobby();
        addPrizes();
        // The first result pays nothing, so a second period is needed before there is a prize to
        // collect.
        ends(day, {{me, 9}});
        check();
        ends(2 * day, {{me, 9}});
        check();
        game.advance(0.5);
        // Connected after the popup has opened, so that earlier changes of the balance don't end
        // the run. _exit skips destructors and exit handlers, which leaves the next run with no
        // more than what was already stored. The exit code still reports failed checks.
        SignalManager::currencyBalanceChangedSignal.connect(
            [](auto&&...) { _exit(testing::Test::HasFailure() ? 1 : 0); });
        game.tap("center_button");
        game.advance(0.5);
        // Reached just if the tap didn't change the balance, since the callback above ends the
        // process.
        ADD_FAILURE() << "nothing was paid";
    });
    // Uses the same directory and sets no balance, so the chips checked below have to come from
    // what the killed run stored.
    GameRig game({1040, 608}, directory);
    game.launchIntoLobby();
    addPrizes();
    ends(2 * day, {{me, 9}});
    check();
    game.advance(0.5);
    // Either outcome is fine: the popup may return or the prize may already be stored. What counts
    // is that the sum contains 500M exactly once.
    if (game.popups() > 0)
        game.tap("center_button");
    game.advance(0.5);
    EXPECT_EQ(chips(), 1000 + 500'000'000);
    check();
    EXPECT_EQ(game.popups(), 0);
}

TEST(AllRankings, ShowPlacesAndStatisticsOfEachPlayer) {
    GameRig game;
    GameRig::setUserId(me);
    game.launchIntoLobby();
    RankingsPopup::show();
    EXPECT_TRUE(game.shows("spinner_text"));
    // Wait until the request has failed, so that the failure can't replace the rankings below.
    game.settle();

    const std::string rankings = R"({"scoreType":"POINTS","durationType":"DAILY","startTimeStamp":0,"endTimeStamp":9,
        "userIdList":[1,2,42],"rankList":[0,1,57],"scoreList":[90,60,4]})";
    // The response has a daily ranking but no weekly one, and names just the first of its three
    // players. The tests below rely on both omissions.
    rapidjson::Document document;
    document.Parse(R"({"rankingsMap":{"DAILY":)" + rankings + R"(},"userList":[{"userId":1,"name":"Asha"}],
        "userStatsList":[{"userId":1,"type":"DAILY","numMatches":12,"numWins":5,"numLosses":7,"points":90}]})");
    ClientRankingsManager::getInstance().onResponseFromServer(document, true);
    game.advance(0.1);
    EXPECT_FALSE(game.shows("spinner_text"));
    const std::vector<std::string> texts = PlayerAtScreen::textsOn(game.node("scroll_view"));
    // User 2 has no name in the response and becomes Guest2, and the rank 57 is displayed as 58.
    // Counting to exactly one also catches a row that was added twice.
    for (const char* text : {"Asha", "90", "12", "Guest2", "58"})
        EXPECT_EQ(std::ranges::count(texts, text), 1) << text;
    game.savePicture("rankings_all");

    // Tapping a row shows the player's statistics.
    game.tap("badge_0");
    game.advance(0.5);
    EXPECT_EQ(game.text("title_label"), "Asha");
    EXPECT_EQ(game.text("stats_title"), "Daily Stats");
    EXPECT_EQ(game.text("matches_played"), "12");
    // The response does contain 7 losses, but the popup leaves that line out.
    EXPECT_FALSE(game.shows("matches_lost"));
    game.savePicture("rankings_player");
    game.tap("close_button");
    game.advance(0.5);

    game.tap("weekly_rank_tab");
    game.advance(0.1);
    EXPECT_FALSE(game.shows("rank_label")) << "the response has no weekly ranking";
    game.tap("help_button");
    game.advance(0.7);
    game.savePicture("rankings_help");
    EXPECT_TRUE(game.shows("help_text"));
}

TEST(RankingData, IsRequestedAgainOnceItIsOutdated) {
    GameRig game;
    GameRig::setUserId(me);
    game.launchIntoLobby();
    LeaderboardKey today = yesterday;
    today.previousIndex = 0;
    ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    // Tells whether a request is running after the refresh. A request that was already running
    // also gives true, so the test answers it before asking again.
    const auto asks = [&leaderboards](const LeaderboardKey& board) {
        leaderboards.refreshDataIfNeeded(board);
        return leaderboards.getOrCreateDataStateIfRequired(board).isFetching;
    };
    rapidjson::Document empty;
    empty.Parse("{}");
    EXPECT_TRUE(asks(today));
    // Even an empty answer ends the request and counts as fresh data, otherwise the next question
    // would start a new one.
    leaderboards.onResponseFromServer(empty, true, today);
    EXPECT_FALSE(asks(today));
    EXPECT_TRUE(asks(yesterday)) << "yesterday's leaderboard is a separate one";
    engine::testing::moveClocks(21);
    EXPECT_TRUE(asks(today));

    // The rankings of all players are discarded as soon as new ones are requested.
    ClientRankingsManager& all = ClientRankingsManager::getInstance();
    all.onResponseFromServer(empty, true);
    // 59 is still recent enough to keep the old response, and 2 more, 61 in total, is not. The
    // limit lies between the two.
    engine::testing::moveClocks(59);
    all.refreshDataIfNeeded();
    EXPECT_TRUE(all.getRankingResponse());
    engine::testing::moveClocks(2);
    all.refreshDataIfNeeded();
    EXPECT_FALSE(all.getRankingResponse());
}

TEST(RankingPanel, ShowsThePlayersPlaceAmongTheOthers) {
    GameRig game;
    GameRig::setUserId(me);
    game.launchIntoLobby();
    addPrizes();
    // The period ends two hours after this time, which is where the 02h:00m on the timer comes
    // from.
    PlayerAtScreen::setServerTime(1000);
    LeaderboardKey today = yesterday;
    today.previousIndex = 0;
    std::vector<std::pair<int64_t, int64_t>> players;
    for (int64_t player = 100; player < 120; ++player)
        players.emplace_back(player, 1000 - player);
    players.emplace_back(me, 3);
    ends(1000 + 2 * 3600, players, today);
    ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    // ends() gave the player the place 20, right after the 20 others. Moving them to 56 creates
    // the gap before their row.
    leaderboards.getRankingResponse(today)->rankings->rankList.back() = 56;
    // Marks the stored rankings as a fetched response. The same call further below stands for the
    // arrival of new places.
    leaderboards.getOrCreateDataStateIfRequired(today).successFullyFetched();

    const auto panel = ZvUI::createNodeFromTessel("csd_resources/frames/ranking_panel.csb");
    panel->setPosition(200, 304);
    SceneManager::getInst()->getScene()->addChild(panel);
    panel->addChild(
        RankingPanelController::create(today.gameId, today.buyInAmount, today.scoreType, today.durationType));
    game.advance(0.1);
    EXPECT_EQ(ZvUI::find<engine::Text>(panel, "timer")->string(), "02h:00m");

    auto* list = ZvUI::find<engine::ScrollView>(panel, "scroll_view");
    // 21 players and two gaps.
    EXPECT_EQ(list->children().size(), 23U) << "with a gap before the player and one at the end";
    const engine::Node* own = list->child("userTile");
    ASSERT_TRUE(own);
    // The rows sit inside a container that scrolls, so the middle of the row goes through world
    // coordinates to the coordinates of the list itself before it is compared with the visible
    // height.
    const float y = list->toLocal(own->toWorld({0, own->size().height / 2})).y;
    EXPECT_TRUE(y >= 0 && y < list->size().height) << "the player's own row must be visible at once";
    // The lookup needs a pointer that isn't const, but just the visibility is read.
    const auto shows = [](const engine::Node* row, const char* name) {
        return ZvUI::findNodeWithName(const_cast<engine::Node*>(row), name)->visible();
    };
    const engine::Node* first = list->children().front().get();
    // The top place has its own badge and a prize, and no number. The player at 56 has the general
    // badge with a number and no prize.
    EXPECT_TRUE(shows(first, "badge_0") && shows(first, "with_prize_panel") && !shows(first, "rank_label"));
    EXPECT_TRUE(shows(own, "badge_4") && !shows(own, "with_prize_panel") && shows(own, "rank_label"));
    game.savePicture("ranking_panel");

    // New places arrive while the player touches a row.
    list->scrollTo(0);
    const engine::Vec2 top = list->innerPosition();
    const engine::Vec2 middle = first->toWorld({first->size().width / 2, first->size().height / 2});
    // Held down without a release while the data changes. The list must stay where it is instead
    // of jumping back to the player's row under the finger.
    engine::testing::press(0, middle);
    leaderboards.getOrCreateDataStateIfRequired(today).successFullyFetched();
    game.advance(0.2);
    EXPECT_EQ(list->innerPosition(), top);
    // Ends the touch without a tap, so that the row doesn't react to it.
    engine::testing::cancel(0);

    // The panel was opened shortly before the end of the day.
    PlayerAtScreen::setServerTime(1000 + 2 * 3600);
    game.advance(1.5);
    const RestAPIDataState& next = leaderboards.getOrCreateDataStateIfRequired(today);
    // The request may have failed by now, since the test provides no answer for it. Both states
    // prove that it was made.
    EXPECT_TRUE(next.isFetching || next.didErrorOccur()) << "the next day's ranking must be requested";
}
