#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "engine/files/Files.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/widgets/Button.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for a mini game, and whether it runs smoothly. Prints the figures with their limits.
namespace {

constexpr double frameSeconds = 1.0 / 60;
// The number of frames to measure: enough for the deal, the start of the game and its first cards.
constexpr int framesPlayed = 600;

// Opens the lobby during an event. The event's turn, counted from 1, decides which mini game it has.
void enterEvent(int32_t turn) {
    static GameApp app;
    [[maybe_unused]] static const bool once = [] {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-games-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        engine::files::addSearchPath(engine::files::writablePath());
        desktop::answerForJava();
        engine::launchApp(app);
        engine::runFrame(frameSeconds);
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::runFrame(frameSeconds);
        return true;
    }();
    backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
    content.setTurn(turn);
    ZvFileUtils::getInstance().saveStringToEncryptedFile(
        CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::META_GAME_SYSTEM_CONFIG,
                                                                                ""),
        content.json("configs/meta_game_system_config/meta_game_system_config.json").value_or(""));
    MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    event.parseCDNConfigJsonFile();
    AppConfig::Ins().setValueForKey("server_unix_timestamp",
                                    std::to_string((event.config->getStartTime() + 60) * 1000));
    for (const int32_t seen : {FutureEventTypes::pokerBlitzSeen, FutureEventTypes::matchCardsSeen,
                               FutureEventTypes::bestFiveCardsSeen, FutureEventTypes::miniGameBuyInSeen})
        event.markSeenInEvent(seen);
}

double measured(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    return taken.count();
}

// Measures the time from the tap on "play" to the first frame, then the longest frame of the first ten seconds.
void play(benchmark::State& state) {
    enterEvent(static_cast<int32_t>(state.range(0)));
    double longest = 0;
    for (auto _ : state) {
        state.SetIterationTime(measured([] {
            MetaGameSystemUIHelper::getInstance().clickOnPlayGameButton();
            engine::runFrame(frameSeconds);
        }));
        Popup* game = PopupManager::getInstance()->getTopPopup();
        for (int i = 0; i < framesPlayed; ++i) {
            longest = std::max(longest, measured([] { engine::runFrame(frameSeconds); }));
            engine::Node* start = i % 60 == 0 ? ZvUI::findOptional(game, "start_game_button") : nullptr;
            if (!start)
                continue;
            const engine::Vec2 middle = start->toWorld({start->size().width / 2, start->size().height / 2});
            engine::TouchDispatcher::instance().began(0, middle);
            engine::TouchDispatcher::instance().ended(0, middle);
        }
        game->close(false);
        for (int i = 0; i < 3; ++i)
            engine::runFrame(frameSeconds);
    }
    state.counters["limit_ms"] = 150;
    state.counters["longest_frame_ms"] = longest * 1000;
    state.counters["limit_frame_ms"] = 8;
}
BENCHMARK(play)->Arg(1)->Arg(2)->Arg(3)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures what happens when a player wins a pot: they get key points for the mini game, which are saved once. This is
// part of the frame that shows the pot.
void winPot(benchmark::State& state) {
    enterEvent(1);
    for (auto _ : state)
        MetaGameSystemManager::getInstance().increseSingleKeyProgressOnWinning(ECurrencySource::POKER_POT_WIN, 5000);
    state.counters["limit_ms"] = 8;
}
BENCHMARK(winPot)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
