#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/TableAssetManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "cmake/Places.h"
#include "engine/http/BundleDownload.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/http/BackendTest.h"

namespace fs = std::filesystem;

namespace {

// The types of configuration files, in the order in which the game fetches them.
constexpr const char* allTypes[] = {
    "meta_game_system_config", "sitngo_event_config", "shop_item_config",
    "collectablev2_config",    "piggy_bank_config",   "quest_config",
    "battle_pass_config",      "inbox_config",        "cross_promo_config",
};

// A device, and a server with a copy of the real content, completed so that every type has at least one file.
class Content : public AccountTest {
protected:
    Content() : root(engine::files::writablePath() + "server/") {
        engine::testing::connectNetwork();
        fs::copy(inSource("/backend/content"), root, fs::copy_options::recursive);
        for (const std::string type : allTypes) {
            if (fs::create_directories(root + "configs/" + type))
                write(type, "{\"made\": \"for the test\"}");
        }
    }

    void write(const std::string& type, const std::string& text) {
        ASSERT_TRUE(engine::files::writeText(root + "configs/" + type + "/" + type + ".json", text));
    }

    // Starts the server and the app, which then receives the server's time and addresses.
    std::unique_ptr<backend::LocalBackend> startApp(int port) {
        auto server = std::make_unique<backend::LocalBackend>(root);
        server->recordCalls();
        EXPECT_TRUE(server->start(port));
        AppConfig::Ins().rest_server_base_url = server->address();
        parsing = SignalManager::onParsingCDNConfigJsonFile.connect(
            [this](int type, bool success, const auto&) { news.push_back({success ? "parsed" : "not parsed", type}); });
        fetching = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
            news.push_back({state.hasError ? "failed" : "fetched", static_cast<int>(state.subType)});
        });
        CDNCentralConfigManager::getInstance();
        ServerRestAPI::getInstance().getAppConfigDataFromServer();
        EXPECT_TRUE(engine::testing::stepUntil([] { return AppConfig::Ins().serverConfigReceived; }));
        return server;
    }

    // Waits until all downloads have ended. Returns what the manager has announced since the last call, such as
    // "fetched quest_config".
    std::vector<std::string> newsUntilQuiet() {
        const auto isQuiet = [this] {
            for (const std::string type : allTypes) {
                if (manager().getDataState(ECDNConfigType_fromString(type))->isFetching)
                    return false;
            }
            return !manager().getDataState(ECDNConfigType::CENTRAL_CONFIG)->isFetching;
        };
        EXPECT_TRUE(engine::testing::stepUntil(isQuiet, 20));
        std::vector<std::string> lines;
        for (const auto& [what, type] : std::exchange(news, {}))
            lines.push_back(what + " " + ECDNConfigType_toString(static_cast<ECDNConfigType>(type)));
        return lines;
    }

    // Returns the packages requested from the server since the last call.
    std::vector<std::string> packagesFrom(const backend::LocalBackend& server) {
        std::vector<std::string> packages;
        const auto calls = server.calls();
        for (; seenCalls < calls.size(); ++seenCalls) {
            const std::string path = calls[seenCalls].address.substr(0, calls[seenCalls].address.find('?'));
            if (path.ends_with(".zip"))
                packages.push_back(Utils::removeFileExtension(Utils::getFileNameFromPath(path)));
        }
        return packages;
    }

    static CDNCentralConfigManager& manager() { return CDNCentralConfigManager::getInstance(); }

    std::string onDevice(const std::string& type) {
        return ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
            manager().getLocalPathForJsonEncryptedFile(ECDNConfigType_fromString(type), ""));
    }

    void expectAllFilesOnDevice() {
        const backend::Content content(root, [] { return AppConfig::Ins().rest_server_base_url; });
        for (const fs::directory_entry& file : fs::recursive_directory_iterator(root + "configs")) {
            const std::string path = file.path().lexically_relative(root + "configs");
            // Files with "+" in their name are merged into the file without it.
            if (file.is_directory() || path.find('+') != std::string::npos)
                continue;
            EXPECT_EQ(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile("cdn_others/cdn_configs/" + path +
                                                                                     ".encrypted"),
                      content.json("configs/" + path))
                << path;
        }
    }

    // Returns whether the device has that day's package of the central configuration.
    static bool hasVersionOfDay(int64_t day) {
        const std::string address = manager().getZipURLFromDayIndex(day);
        const std::string folder = manager().getLocalPathDirectory(ECDNConfigType::CENTRAL_CONFIG);
        return !engine::BundleDownload::create(address, "", engine::files::writablePath() + folder, nullptr, nullptr,
                                               nullptr)
                    ->version()
                    .empty();
    }

    static std::vector<std::string> expectedNews() {
        std::vector<std::string> lines = {"parsed central_config", "fetched central_config"};
        for (const std::string type : allTypes)
            lines.push_back("fetched " + type);
        return lines;
    }

    const std::string root;
    std::vector<std::pair<std::string, int>> news;
    size_t seenCalls = 0;
    ScopedConnection parsing;
    ScopedConnection fetching;
};

} // namespace

TEST_F(Content, IsDownloadedAndKeptUpToDate) {
    const std::string portFile = engine::files::writablePath() + "port";
    inEarlierRun([&] {
        const auto server = startApp(0);
        engine::files::writeText(portFile, std::to_string(server->port()));
        EXPECT_EQ(newsUntilQuiet(), expectedNews());
        EXPECT_EQ(packagesFrom(*server).size(), 1 + std::size(allTypes));
        expectAllFilesOnDevice();

        // Within an hour nothing is requested again.
        engine::testing::moveClocks(3000);
        manager().checkAndDownloadCentralConfig();
        EXPECT_TRUE(newsUntilQuiet().empty());
        engine::http().stop();
    });

    // At its next start, the app asks only for the versions of the packages, and downloads none.
    engine::dropStore();
    const auto server = startApp(Utils::stringToInt(engine::files::readText(portFile)));
    EXPECT_EQ(newsUntilQuiet(), expectedNews());
    EXPECT_EQ(packagesFrom(*server), std::vector<std::string>{});

    // An hour later, only the central package is checked. It hasn't changed.
    engine::testing::moveClocks(3601);
    manager().checkAndDownloadCentralConfig();
    EXPECT_EQ(newsUntilQuiet(), (std::vector<std::string>{"parsed central_config", "fetched central_config"}));

    // A new day begins within the next hour, and one file has changed.
    write("quest_config", R"({"quests":[]})");
    engine::testing::moveClocks(2800);
    manager().checkAndDownloadCentralConfig();
    EXPECT_EQ(newsUntilQuiet(), expectedNews());
    EXPECT_EQ(packagesFrom(*server), (std::vector<std::string>{"central_config_19676", "quest_config"}));
    expectAllFilesOnDevice();
    EXPECT_FALSE(hasVersionOfDay(19675));
    EXPECT_TRUE(hasVersionOfDay(19676));

    // If a package is broken, the old file is kept. The game requests the package again as soon as that of another type
    // has arrived.
    write("quest_config", R"({"quests":[1]})");
    server->answerNext("/content/cdn_configs/quest_config/quest_config.zip", 200, "broken");
    std::string textAfterFailure;
    const ScopedConnection failing = SignalManager::onRestServerDataChange.connect([&](const RestAPIDataState& state) {
        if (state.hasError)
            textAfterFailure = onDevice("quest_config");
    });
    engine::testing::moveClocks(6 * 3600 + 1);
    manager().checkAndDownloadCentralConfig();
    const std::vector<std::string> lines = newsUntilQuiet();
    EXPECT_EQ(std::ranges::count(lines, "failed quest_config"), 1);
    EXPECT_EQ(std::ranges::count(lines, "fetched quest_config"), 1);
    EXPECT_EQ(textAfterFailure, R"({"quests":[]})");
    expectAllFilesOnDevice();

    // A type whose file was damaged on the device is fetched again too, even if the server has no new version.
    const std::string catalogue =
        engine::files::fullPath(manager().getLocalPathForJsonEncryptedFile(ECDNConfigType::COLLECTABLEV2_CONFIG, ""));
    fs::resize_file(catalogue, 100);
    engine::testing::moveClocks(6 * 3600 + 1);
    manager().checkAndDownloadCentralConfig();
    EXPECT_EQ(std::ranges::count(newsUntilQuiet(), "failed collectablev2_config"), 1);
    expectAllFilesOnDevice();
    GameHttpHelper::inst().stop();
    engine::http().stop();
}

// If the game can't reach the server at midnight, it must not wait for the next regular check. The player would have no
// quests for half an hour.
TEST_F(Content, FailedPackagesAreFetchedOnceTheServerIsBack) {
    const auto server = startApp(0);
    EXPECT_EQ(newsUntilQuiet(), expectedNews());
    const std::function<void()> returns[] = {[] { GameHttpHelper::onOutageOver(); },
                                             [] { SignalManager::OnInternetConnectionStateChanged(true); }};
    for (const auto& serverReturns : returns) {
        engine::testing::moveClocks(24 * 3600);
        const std::string today = std::to_string(manager().getDaysSinceEpoch(GameClock::now()));
        server->answerNext("/content/cdn_configs/central_config/central_config_" + today + ".version", 503);
        manager().checkAndDownloadCentralConfig();
        EXPECT_EQ(newsUntilQuiet(), std::vector<std::string>{"failed central_config"});

        // When the server is back, another package fails.
        server->answerNext("/content/cdn_configs/cross_promo_config/cross_promo_config.version", 503);
        serverReturns();
        EXPECT_EQ(std::ranges::count(newsUntilQuiet(), "failed cross_promo_config"), 1);
        serverReturns();
        EXPECT_EQ(newsUntilQuiet(), std::vector<std::string>{"fetched cross_promo_config"});
    }
    GameHttpHelper::inst().stop();
    engine::http().stop();
}

// Tables call this after each state. The server accepts only a few requests for the same address.
TEST_F(Content, IsRequestedOnceAtATableAfterMidnight) {
    const auto server = startApp(0);
    EXPECT_EQ(newsUntilQuiet(), expectedNews());
    const auto secondsToMidnight = 86'400 - GameClock::now() % 86'400;
    engine::testing::moveClocks(static_cast<double>(secondsToMidnight) + 1);
    manager().checkForNewDay();
    EXPECT_EQ(newsUntilQuiet(), std::vector<std::string>{}) << "new events aren't active yet";
    engine::testing::moveClocks(1);
    // A screen that needs one type must not keep the others from being refreshed.
    manager().getDataState(ECDNConfigType::SHOP_ITEM_CONFIG)->markInvalid();
    manager().checkAndDownloadConfig(ECDNConfigType::SHOP_ITEM_CONFIG);
    newsUntilQuiet();

    const std::string today = std::to_string(manager().getDaysSinceEpoch(GameClock::now()));
    server->answerNext("/content/cdn_configs/central_config/central_config_" + today + ".version", 503);
    manager().checkForNewDay();
    EXPECT_EQ(newsUntilQuiet(), std::vector<std::string>{"failed central_config"});
    manager().checkForNewDay();
    EXPECT_EQ(newsUntilQuiet(), std::vector<std::string>{});
    GameHttpHelper::inst().stop();
    engine::http().stop();
}

TEST_F(Content, UnpublishedTypesAreNotRequested) {
    fs::remove_all(root + "configs/piggy_bank_config");
    const auto server = startApp(0);
    EXPECT_EQ(std::ranges::count(newsUntilQuiet(), "failed piggy_bank_config"), 1);
    EXPECT_TRUE(std::ranges::none_of(server->calls(),
                                     [](const auto& call) { return call.address.ends_with("/cdn_configs/.version"); }));
    GameHttpHelper::inst().stop();
    engine::http().stop();
}

TEST_F(Content, OldFilesAreKeptIfTheServerIsUnreachable) {
    AppConfig::Ins().setValueForKey("cdn_other_assets_url_prefix", "http://127.0.0.1:1/content/");
    // Nothing is fetched until the server's time is known.
    EXPECT_FALSE(manager().checkAndDownloadConfig(ECDNConfigType::QUEST_CONFIG));
    AppConfig::Ins().setValueForKey("server_unix_timestamp", "1728000000000");
    const auto task = manager().createAssetDownloadTask(20000, ECDNConfigType::CENTRAL_CONFIG);
    EXPECT_EQ(task->zipURL, "http://127.0.0.1:1/content/cdn_configs/central_config/central_config_20000.zip");
    EXPECT_EQ(task->versionFileURL,
              "http://127.0.0.1:1/content/cdn_configs/central_config/central_config_20000.version");
    // A type without a path must not lead to another host.
    EXPECT_EQ(manager().createAssetDownloadTask(0, ECDNConfigType::QUEST_CONFIG)->versionFileURL,
              "http://127.0.0.1:1/content/cdn_configs/.version");

    const std::string path = manager().getLocalPathForJsonEncryptedFile(ECDNConfigType::QUEST_CONFIG, "_daily");
    EXPECT_EQ(path, "cdn_others/cdn_configs/quest_config/quest_config_daily.json.encrypted");
    ZvFileUtils::getInstance().saveStringToEncryptedFile(path, "old");
    manager().checkAndDownloadDependentConfig(ECDNConfigType::QUEST_CONFIG);
    const auto state = manager().getDataState(ECDNConfigType::CENTRAL_CONFIG);
    EXPECT_TRUE(engine::testing::stepUntil([&] { return state->didErrorOccur(); }));
    EXPECT_EQ(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(path), "old");
    engine::http().stop();
}

TEST_F(Content, TableBackgroundsAreDownloaded) {
    const auto server = startApp(0);
    TableAssetManager& tables = TableAssetManager::getInstance();
    tables.initializeAssetDownload();
    for (int number = 1; number <= 5; ++number) {
        const std::string path = tables.getLocalStoraFilePath(EGameId::POKER, number);
        EXPECT_TRUE(engine::testing::stepUntil([&] { return engine::files::exists(path); }, 20)) << path;
        const std::string name = tables.getFileName(EGameId::POKER, number);
        EXPECT_EQ(engine::files::readText(path), engine::files::readText(root + "files/" + name + "/" + name));
    }
    GameHttpHelper::inst().stop();
    engine::http().stop();
}
