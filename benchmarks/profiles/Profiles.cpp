/*
 * Times opening two profile popups and refreshing a ranking list, all in a lobby that is launched
 * once per process for a local player with a fixed ID. The popup benchmarks go through measure,
 * which warms up and then reports the time that openAndClose took for showing the popup and
 * running one frame. The ranking benchmark instead builds an answer by hand, stores it in the
 * leaderboard singleton and refreshes a list that reads it by the same key.
 */
#include "Classes/shell/GameApp.h"
#include "Classes/shell/LoadingTables.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingScrollView.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/social/UserProfileEditPopup.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/User.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/widgets/ScrollView.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for a profile, for its editor and for the ranking. Prints the figures with their
// limits.
namespace {

// The stored preferences, the profile popup and the last ranking entry must all use this ID to
// mean the same player.
constexpr int64_t me = 42;
// The answer, its data state and the list on the screen are all tied together by this key.
constexpr LeaderboardKey today{EGameId::SITNGO, -1, EScoreType::POINTS, EScoreDurationType::DAILY, 0};

// Opens the lobby of a player who has the list of all items and their pictures.
void enterLobby() {
    static GameApp app;
    // The lambda runs when the static is first initialized, so later calls of enterLobby do
    // nothing. The value itself isn't read.
    [[maybe_unused]] static const bool once = [] {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-profiles-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        engine::files::addSearchPath(inSource("/backend/content/files"));
        desktop::answerForJava();
        engine::launchApp(app);
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, me);
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_EDITUSERNAME_SHOWN, 1);
        engine::runFrame(1.0 / 60);
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::runFrame(1.0 / 60);
        // An empty array stands for the server's reply about this player's collectables.
        rapidjson::Document nothing;
        nothing.Parse("[]");
        UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(nothing, true, me);
        return true;
    }();
}

// Opens a popup and closes it again. Returns the seconds until the player saw it.
template <typename Open>
double openAndClose(const Open& open) {
    const auto start = std::chrono::steady_clock::now();
    const auto popup = open();
    engine::runFrame(1.0 / 60);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    // The time is already taken here. The closing frames run outside it, so that their work
    // doesn't fall into the next opening.
    popup->close(false);
    for (int i = 0; i < 3; ++i)
        engine::runFrame(1.0 / 60);
    return taken.count();
}

template <typename Open>
void measure(benchmark::State& state, const Open& open, double limit) {
    enterLobby();
    // Open it once before measuring, since the first time loads the pictures.
    openAndClose(open);
    // The iteration time must be in seconds, as openAndClose returns it. Benchmarks that use this
    // need UseManualTime, or closing would count as well.
    for (auto _ : state)
        state.SetIterationTime(openAndClose(open));
    state.counters["limit_ms"] = limit;
}

void openEditor(benchmark::State& state) {
    measure(state, [] { return UserProfileEditPopup::show(); }, 50);
}
BENCHMARK(openEditor)->UseManualTime()->Unit(benchmark::kMillisecond);

void openProfile(benchmark::State& state) {
    measure(state, [] { return SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF, me, nullptr, nullptr); }, 20);
}
BENCHMARK(openProfile)->UseManualTime()->Unit(benchmark::kMillisecond);

// Fills the ranking with the twenty best players and the local player.
void fillRanking(benchmark::State& state) {
    enterLobby();
    const auto answer = std::make_shared<RankingResponseV2>();
    answer->rankings = std::make_shared<Rankings>();
    // Makes 21 entries, with ranks counted from 0. Ranks 0 to 19 get the IDs 900001 to 900020, and
    // rank 20 is the local player. Scores fall from 600 to 600 - 20 * 20 = 200. The three lists in
    // rankings are parallel: the same index means the same user.
    for (int64_t rank = 0; rank <= 20; ++rank) {
        const auto user = std::make_shared<User>();
        user->userId = rank < 20 ? 900'001 + rank : me;
        user->name = "Player " + std::to_string(rank);
        user->profilePicId2 = rank + 1;
        answer->userList.push_back(user);
        answer->rankings->userIdList.push_back(user->userId);
        answer->rankings->rankList.push_back(rank);
        answer->rankings->scoreList.push_back(600 - 20 * rank);
    }
    // Has to follow the loop, since the maps are derived from the lists filled there.
    answer->createDerivedMaps();
    ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    for (const auto& prizes : LoadingTables::rankingRewards())
        leaderboards.addRankingRewardsSpec(prizes);
    leaderboards.setRankingResponse(answer, today);
    // No request was made, so the data state is marked as fetched by hand.
    leaderboards.getOrCreateDataStateIfRequired(today).successFullyFetched();

    const auto panel = ZvUI::createNodeFromTessel("csd_resources/frames/ranking_panel.csb");
    // The RefPtr holds the view while it has no parent, between its removal from the panel and the
    // creation of the list.
    const engine::RefPtr<engine::ScrollView> view = ZvUI::find<engine::ScrollView>(panel.get(), "scroll_view");
    view->removeFromParent();
    const auto list = RankingScrollView::create(view, today);
    // Times the refresh alone; no frame runs in between.
    for (auto _ : state)
        list->checkDataAndRefreshUI(true);
    state.counters["limit_ms"] = 16;
}
BENCHMARK(fillRanking)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
