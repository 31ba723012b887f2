// Measures a game server under the load of 500 players.
//
//   server_load                 server and players in separate processes; prints the figures with their limits
//   server_load --serve FILE    only a server with this configuration, until it is interrupted
//   server_load --play PORT     only the players

#include "benchmarks/server_load/Figures.h"
#include "benchmarks/server_load/Players.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "tests/server/TestGame.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

namespace {

// Players.cpp has its own constant for this number. Both must agree, or the memory for each client
// is wrong.
constexpr double clientCount = 500;
constexpr double framesLimit = 19.5;
constexpr double workLimitMillis = 10;
constexpr double memoryLimitKilobytes = 64;
constexpr double idleLimitPercent = 1;
constexpr int idleSeconds = 5;

// The test game, which also measures the work of the game loop.
class MeasuredServer : public TestServer {
public:
    explicit MeasuredServer(ServerConfig& serverConfig) : TestServer(serverConfig) {
        // Players who join a table wait for the next round, so the rounds must be short.
        roundTime = 2000;
    }
    // The server must stop here and not in the base class, because runFrame() uses mutex and work,
    // which are destroyed before the base destructor runs.
    ~MeasuredServer() override { stopForGood(); }

    // Takes the lock only after the frame, so that takeWork() doesn't have to wait for a whole
    // frame.
    void runFrame() override {
        const int64_t start = engine::clock().awakeMicros();
        TestServer::runFrame();
        const double millis = static_cast<double>(engine::clock().awakeMicros() - start) / 1000;
        std::lock_guard lock(mutex);
        work.push_back(millis);
    }

    // Returns the times since the previous call and leaves an empty list.
    std::vector<double> takeWork() {
        std::lock_guard lock(mutex);
        return std::exchange(work, {});
    }

private:
    std::mutex mutex;
    std::vector<double> work;
};

// The second number in statm is the resident size in pages. For example, 2560 pages of 4096 bytes
// are 10240 KB.
double residentKilobytes() {
    std::ifstream file("/proc/self/statm");
    double size = 0;
    double resident = 0;
    file >> size >> resident;
    return resident * static_cast<double>(::sysconf(_SC_PAGESIZE)) / 1024;
}

// Adds the user and system time of all threads in this process. Child processes don't count.
double cpuSeconds() {
    rusage used{};
    ::getrusage(RUSAGE_SELF, &used);
    const auto toSeconds = [](const timeval& time) {
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
    };
    return toSeconds(used.ru_utime) + toSeconds(used.ru_stime);
}

std::string packagedConfig(const char* game) {
    return Utils::getFileData(inSource("/assets/serverconfig_") + game + "_local.conf").value_or("") +
           "game_server_port=0\nserver_log_level=1\n";
}

bool measureIdleServers() {
    // The pointers keep each configuration at its address while the list grows. Since configs is
    // declared first, it is destroyed after the servers.
    std::vector<std::unique_ptr<ServerConfig>> configs;
    std::vector<std::unique_ptr<TestServer>> servers;
    for (const char* game : {"poker", "blackjack", "teenpatti"}) {
        configs.push_back(std::make_unique<ServerConfig>(ServerConfig::ESource::TEXT, packagedConfig(game)));
        servers.push_back(std::make_unique<TestServer>(*configs.back()));
        servers.back()->startServer();
    }
    const double before = cpuSeconds();
    std::this_thread::sleep_for(std::chrono::seconds(idleSeconds));
    // At the limit of 1 %, the three servers together use 0.05 seconds of processor time in 5
    // seconds.
    const double percent = (cpuSeconds() - before) / idleSeconds * 100;
    return printFigure("% of a core for three idle servers", percent, "<=", idleLimitPercent);
}

bool measureLoad(const char* program) {
    ServerConfig config(ServerConfig::ESource::TEXT, packagedConfig("poker"));
    MeasuredServer server(config);
    const std::string port = std::to_string(server.startServer());
    const double memoryBefore = residentKilobytes();
    // The players get their own process, so that their memory isn't counted as the server's. If
    // the program can't be started again, the exit code 127 makes the measurement fail.
    const pid_t players = ::fork();
    if (players == 0) {
        ::execl(program, program, "--play", port.c_str(), nullptr);
        std::_Exit(127);
    }
    // Drops the frames from before the players started.
    server.takeWork();
    const int64_t start = engine::clock().awakeMicros();
    int status = 0;
    double memory = 0;
    while (::waitpid(players, &status, WNOHANG) == 0) {
        // Keeps the highest sample. A growth of 32000 KB would be 64 KB for each of the 500
        // clients.
        memory = std::max(memory, residentKilobytes());
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    const double seconds = static_cast<double>(engine::clock().awakeMicros() - start) / 1e6;
    const std::vector<double> work = server.takeWork();
    bool kept = WIFEXITED(status) && WEXITSTATUS(status) == 0;
    // The operator &= doesn't short-circuit, so the later figures are printed even after a missed
    // limit.
    kept &= printFigure("frames a second", static_cast<double>(work.size()) / seconds, ">=", framesLimit);
    kept &= printFigure("milliseconds of work in a frame, 99 %", percentile(work, 0.99), "<=", workLimitMillis);
    kept &=
        printFigure("KB of memory for each client", (memory - memoryBefore) / clientCount, "<=", memoryLimitKilobytes);
    return kept;
}

int serve(const char* path) {
    // Block the signals before any thread starts, so that they interrupt none.
    sigset_t signals;
    // Threads inherit this mask, so a signal stays pending until sigwait() takes it. Then the
    // function returns normally and the destructor stops the server.
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    ::pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    ServerConfig config(ServerConfig::ESource::PATH, path);
    MeasuredServer server(config);
    const int port = server.startServer();
    std::printf("port %d\n", port);
    std::fflush(stdout);
    int received = 0;
    if (port != 0)
        ::sigwait(&signals, &received);
    return port != 0 ? 0 : 1;
}

} // namespace

int main(int count, char** arguments) {
    // An option counts only together with its value. Otherwise both measurements run.
    const std::string mode = count > 2 ? arguments[1] : "";
    if (mode == "--play")
        return playWithManyClients(std::atoi(arguments[2])) ? 0 : 1;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    if (mode == "--serve")
        return serve(arguments[2]);
    // The result is stored, so that the load is measured even if this limit is missed.
    const bool isQuietWhenIdle = measureIdleServers();
    return measureLoad(arguments[0]) && isQuietWhenIdle ? 0 : 1;
}
