/*
 * Runs the local backend and the game's HTTP client in one process, and times starting and
 * stopping the server, calls with their answers, a ranking request and reading an enciphered file.
 * A Device owns a running server and makes one call before the measurement, so the cost of the
 * first contact stays out of the figures. Answers reach the game through tasks of the main thread,
 * so the loops that wait for one must keep running these tasks or whole steps. main() connects the
 * network before the benchmarks and stops the HTTP parts after them.
 */
#include "Classes/social/ClientRankingsManagerV2.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"

#include <benchmark/benchmark.h>

using engine::HttpResponse;

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;
// The length of a frame at 60 frames per second, about 16.7 milliseconds.
constexpr Milliseconds frame{1000.0 / 60};

// Without an argument, the content comes from the writable folder. The database is the same file
// there in both cases, so servers that run one after the other work with the same data.
std::unique_ptr<backend::LocalBackend> makeBackend(const std::string& content = "") {
    const std::string folder = engine::files::writablePath();
    return std::make_unique<backend::LocalBackend>(content.empty() ? folder + "content" : content,
                                                   folder + "backend.db");
}

double since(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Constructing the server counts as part of its start. Stopping it comes after the time is taken,
// which is why the benchmark sets its time by hand.
void start(benchmark::State& state) {
    for (auto _ : state) {
        const auto from = std::chrono::steady_clock::now();
        const auto server = makeBackend();
        server->start();
        state.SetIterationTime(since(from));
        server->stop();
    }
}

void stop(benchmark::State& state) {
    for (auto _ : state) {
        const auto server = makeBackend();
        server->start();
        // The clock starts only here, so constructing and starting the server aren't counted.
        const auto from = std::chrono::steady_clock::now();
        server->stop();
        state.SetIterationTime(since(from));
    }
}

// A player's device that is logged in to a running server.
struct Device {
    std::unique_ptr<backend::LocalBackend> server;
    // Counts answers: 1 for a response with status 200, and 1000 for another. A refusal can
    // therefore not be mistaken for a success: of twenty calls with one refused, the sum is 1019
    // and not 20.
    int answered = 0;

    // The server has to run before its address is stored for the client. The user number 42 is the
    // one in the path that report() calls. The constructor then sends one report and waits for the
    // answer, and sets the count back to 0 so that the benchmarks start from nothing.
    explicit Device(const std::string& content = "") : server(makeBackend(content)) {
        server->start();
        AppConfig::Ins().rest_server_base_url = server->address();
        UserDetailManager::initSharedInstance(nullptr);
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, 42);
        report();
        while (answered == 0)
            engine::testing::step();
        answered = 0;
    }
    ~Device() { server->stop(); }

    // Submits one call and returns without waiting. The same function serves as both callbacks, so
    // a failed call also raises the count and ends the waiting loops. It holds a pointer to this
    // device, which therefore has to exist until the answer has come.
    void report() {
        auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
        request->setMethod(ZvTxHttpRequest::POST);
        request->baseUrl = server->address() + "/user/42/userCurrency/COIN?balance=30000";
        const auto count = [this](const rapidjson::Document&, HttpResponse* response) {
            answered += response->status() == 200 ? 1 : 1000;
        };
        RestAPIAuthHandler::getInstance().submitRequest(request, count, count);
    }
};

// Measures the time from a call to its callback, without waiting for frames.
void reportTheWallet(benchmark::State& state) {
    Device device;
    for (auto _ : state) {
        device.answered = 0;
        device.report();
        // Runs the tasks again and again without a pause, so the time isn't rounded up to the
        // length of a frame.
        while (device.answered == 0)
            engine::runMainThreadTasks();
    }
    if (device.answered != 1)
        state.SkipWithError("refused");
}

// Sends twenty calls, as at launch. Each is sent when the one before it has its response.
void answerTwentyCalls(benchmark::State& state) {
    Device device;
    int frames = 0;
    for (auto _ : state) {
        device.answered = 0;
        // All twenty calls are submitted at once, before the first frame.
        for (int i = 0; i < 20; ++i)
            device.report();
        for (frames = 0; device.answered < 20; ++frames) {
            // The end of the frame is set before the step, so the time that the step needs is part
            // of the 16.7 milliseconds and not added to them. The loop thus keeps the pace of a
            // real screen.
            const auto next = std::chrono::steady_clock::now() + frame;
            engine::testing::step();
            std::this_thread::sleep_until(next);
        }
    }
    if (device.answered != 20)
        state.SkipWithError("refused");
    state.counters["frames"] = frames;
}

// Requests the ranking of sixty simulated players, whose results for the week are generated for it.
void rankTheWeek(benchmark::State& state) {
    // The content comes from the source tree here, not from the writable folder that the other
    // benchmarks use.
    Device device(inSource("/backend/content"));
    ClientRankingsManagerV2& leaderboards = ClientRankingsManagerV2::getInstance();
    // Use the ranking of last week, since that week is complete.
    const LeaderboardKey board{EGameId::SITNGO, -1, EScoreType::POINTS, EScoreDurationType::WEEKLY, 1};
    for (auto _ : state) {
        leaderboards.fetchRankingFromServer(board);
        // The flag also goes down when a request fails, so the end of this loop doesn't prove
        // success. The check after the benchmark's loop does that.
        while (leaderboards.getOrCreateDataStateIfRequired(board).isFetching)
            engine::runMainThreadTasks();
    }
    const auto answer = leaderboards.getRankingResponse(board);
    // An answer lists the best twenty of the sixty players, so another number means that the
    // ranking wasn't computed as expected.
    if (!answer || answer->rankings->userIdList.size() != 20)
        state.SkipWithError("not the twenty best");
    state.counters["limit_ms"] = 10;
}

void readEncipheredMegabyte(benchmark::State& state) {
    const ZvFileUtils& files = ZvFileUtils::getInstance();
    const std::string text = Utils::generateRandomString(1 << 20);
    // Saving takes only the name of the file, but reading takes the full path, which is why the
    // path is put together below.
    files.saveStringToEncryptedFile("large.encrypted", text);
    const std::string path = engine::files::writablePath() + "large.encrypted";
    for (auto _ : state) {
        // The comparison is part of the measured time. It makes sure that the whole text was
        // deciphered correctly.
        if (files.getDecryptedStringFromEncryptedFile(path) != text)
            state.SkipWithError("another text");
    }
}

// Repeats a benchmark, and prints the median among other figures. The benchmark's limit applies to the median.
void medians(benchmark::internal::Benchmark* measured) {
    // With 21 repetitions, an odd number, the median is a time that was really measured: the
    // eleventh in order.
    measured->Unit(benchmark::kMillisecond)->Repetitions(21)->ReportAggregatesOnly();
}

BENCHMARK(start)->UseManualTime()->Iterations(1)->Apply(medians);
BENCHMARK(stop)->UseManualTime()->Iterations(1)->Apply(medians);
BENCHMARK(reportTheWallet)->UseRealTime()->Iterations(20)->Apply(medians);
BENCHMARK(answerTwentyCalls)->UseRealTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(rankTheWeek)->UseRealTime()->Iterations(20)->Apply(medians);
BENCHMARK(readEncipheredMegabyte)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv) {
    engine::testing::startTest();
    engine::testing::connectNetwork();
    // Gives a fixed answer to the question for the device's identifier, which on a phone would
    // come from Java.
    engine::java::answer("PlatformUtilities", "getDeviceId1",
                         [](const auto&) -> engine::java::Value { return std::string("device"); });
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    // The benchmarks' own servers are already stopped by now. The game's helper is stopped before
    // the engine's client.
    GameHttpHelper::inst().stop();
    engine::http().stop();
    return 0;
}
