#include "desktop/AppBackend.h"
#include "desktop/DataFolder.h"
#include "desktop/JavaSide.h"
#include "desktop/Options.h"
#include "desktop/Ports.h"
#include "desktop/RemoteServers.h"
#include "desktop/Settings.h"
#include "desktop/TableShortcut.h"
#include "desktop/TestersTools.h"
#include "desktop/Walk.h"

#include "Classes/qa/RecordedHands.h"
#include "Classes/qa/Test_GameManager.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/GameThreads.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/LocalServerManager.h"
#include "Classes/shell/SceneManager.h"
#include "cmake/Places.h"
#include "engine/app/Window.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <SDL.h>
#include <sys/resource.h>

namespace {

// Seconds to wait for the threads of the tables at the end. A connection that the player has closed may need five.
constexpr double patience = 7;

// Creates an empty folder, and deletes it in the end.
struct TemporaryFolder {
    TemporaryFolder() { mkdtemp(path.data()); }
    ~TemporaryFolder() {
        std::error_code error;
        std::filesystem::remove_all(path, error);
    }

    std::string path = std::filesystem::temp_directory_path().string() + "/marigold-XXXXXX";
};

// Returns the folder for the player's data: the chosen one, a new temporary one for a scripted playthrough, or the
// usual one in the user's home.
std::string dataFolder(const desktop::Options& options) {
    if (!options.data.empty())
        return std::filesystem::absolute(options.data).string();
    if (!options.walk.empty()) {
        // Static, so that it's deleted after the game's managers, which may still write to it.
        static const TemporaryFolder folder;
        return folder.path;
    }
    const char* home = std::getenv("HOME");
    const char* data = std::getenv("XDG_DATA_HOME");
    const std::string shared = data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share";
    return std::filesystem::absolute(shared + "/marigold-cards").string();
}

// Explains why the game can't start, if possible also in a message box. Returns the exit code.
int refuse(const std::string& reason, bool inBox) {
    std::fprintf(stderr, "%s\n", reason.c_str());
    if (inBox)
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Marigold Cards", reason.c_str(), nullptr);
    return 1;
}

// Raises the limit of open files. Each connection to the tables counts as one, and the game must still be able to save.
void allowManyFiles() {
    rlimit limit{};
    if (getrlimit(RLIMIT_NOFILE, &limit) == 0) {
        limit.rlim_cur = limit.rlim_max;
        setrlimit(RLIMIT_NOFILE, &limit);
    }
}

// Replays or counts recorded poker hands instead of starting the game. Returns the exit code.
int readHands(const desktop::Options& options) {
    engine::files::setPackagePath(inSource("/assets"));
    const auto absolute = [](const std::string& path) { return std::filesystem::absolute(path).string(); };
    return options.backtest.empty() ? RecordedHands::countIRCHands(absolute(options.ircFolder))
                                    : RecordedHands::backTest(absolute(options.backtest));
}

// Ends the threads of the tables before anything that they use is destroyed.
void endTables(std::optional<desktop::RemoteServers>& onlineTables, desktop::AdminAccess& admin) {
    Test_GameManager::endTestClients();
    admin.watch(nullptr);
    SceneManager::getInst()->disconnectBeforeSceneChage();
    onlineTables.reset();
    LocalServerManager::getInstance().stopServers();
    if (!GameThreads::waitForAll(patience))
        engine::warn("desktop: %d table threads are still running", GameThreads::count());
}

} // namespace

int main(int argc, char** argv) {
    desktop::Options options;
    int exitCode = 0;
    if (!desktop::readOptions(argc, argv, options, exitCode))
        return exitCode;
    const std::string assets = inSource("/assets");
    if (!engine::files::isDirectory(assets))
        return refuse("The game's files are missing. They should be in this folder:\n" + assets +
                          "\nIf you have moved the game, start it with ./run, or build or install it again.",
                      !options.offscreen);
    if (!options.backtest.empty() || !options.ircFolder.empty())
        return readHands(options);
    if (options.offscreen) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }

    allowManyFiles();
    const std::string folder = dataFolder(options);
    const desktop::DataFolder data(folder);
    if (!data.problem().empty())
        return refuse(data.problem(), !options.offscreen);
    GameApp::setFolders(folder, assets, options.verbose);
    // The database of levels and currencies is in the build folder, since the build creates it.
    engine::files::addSearchPath(inBuild("/assets"));
    if (options.edition)
        desktop::changeSetting("appconfig.base.ini", "app_id", std::to_string(options.edition));
    if (options.ownPorts)
        desktop::takeOwnPorts();
    desktop::setInviter(options.invitedBy);
    desktop::answerForJava(options.phone);
    if (options.qa)
        desktop::openTestersMode();

    // Add these bots before the game adds its guests, since all get their user ids in turn. The backend knows them by
    // these ids, so a copy without a backend needs the same bots.
    const std::string bots = engine::files::readText(inSource("/backend/content/bots.json"));
    BotDetails::getIns().readBotDetailsFromData(bots, false, 0);

    desktop::AdminAccess admin;
    std::optional<desktop::AppBackend> backend;
    std::optional<desktop::RemoteServers> onlineTables;
    if (options.backend) {
        backend.emplace(options.edition, options.turn);
        backend->answerFor("poker_status",
                           [&admin](const std::string& credentials) { return admin.tell(credentials); });
        if (options.qa)
            backend->followTestersDate();
        backend->start();
        if (options.qa)
            desktop::offerTestDownloads(backend->port());
        if (!options.adminCode.empty())
            admin.open(options.adminCode, backend->port());
        onlineTables.emplace([&backend](const std::string& report) { backend->takeTournament(report); });
        admin.watch(onlineTables->find(EGameId::POKER));
    } else {
        desktop::AppBackend::findOther();
    }

    engine::setFastTime(options.fast);
    engine::window::setIcon("csd_resources/ui/icon.png");
    if (!options.size && !options.offscreen && options.walk.empty())
        engine::window::rememberSize();

    GameApp app(options.size.value_or(engine::Size{1266, 585}), !options.offscreen);
    const desktop::StartingWallet wallet(options.wallet);
    std::optional<desktop::TableShortcut> table;
    if (options.table != EGameId::INVALID)
        table.emplace(options.table, options.tableVariation, options.tableChips);
    std::optional<desktop::TestClients> testClients;
    if (options.testClients > 0)
        testClients.emplace(options.testClients);
    std::optional<desktop::Walk> walk;
    if (!options.walk.empty() && !walk.emplace(options.walk).start())
        return 2;
    const int result = engine::runApp(app);
    endTables(onlineTables, admin);
    if (!engine::hasView())
        return refuse(std::string("No window can be opened: ") + SDL_GetError(), false);
    if (!options.offscreen && !engine::window::isSeen())
        return refuse("There is no screen to play on. --offscreen plays without one.", false);
    return result == 0 && walk && !walk->passed() ? 1 : result;
}
