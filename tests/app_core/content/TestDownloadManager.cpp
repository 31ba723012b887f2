/*
 * Tests downloads of single files against a local backend whose content the fixture writes to disk
 * first. A hook in the HTTP client records the requested addresses, lets those of the backend
 * through and answers those of other hosts with the text in `elsewhere`. `fetch` starts a
 * download, steps the engine until nothing is under processing and returns the recorded addresses,
 * so the tests can compare them or count them. Pauses and the age of folders are tested by moving
 * the clocks instead of waiting.
 */
#include "app_core/content/AssetDownloadQueue.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/text/Utils.h"
#include "tests/app_core/http/BackendTest.h"

namespace files = engine::files;

namespace {

constexpr int64_t day = 86400;
// Between two requests for the same file, in seconds.
constexpr double longestPause = 120;

class SingleFiles : public BackendTest {
protected:
    // `makeContent` is static because it is passed to the base class before the members of this
    // class exist.
    SingleFiles() : BackendTest(makeContent) {
        AppConfig::Ins().cdn_base_url_v2 = backend.address() + "/content/";
        // Requests to other hosts are only recorded.
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            std::lock_guard lock(mutex);
            asked.push_back(request->url());
            const bool isOurs = request->url().starts_with(backend.address());
            return isOurs ? nullptr : engine::make<engine::HttpResponse>(request, 200, elsewhere);
        });
    }

    // The hook uses `mutex` and `asked` through `this`. The body of the destructor runs while both
    // still exist.
    ~SingleFiles() override { GameHttpHelper::inst().stop(); }

    static std::string makeContent() {
        const std::string root = files::writablePath() + "server";
        for (const std::string path : {"cdn_others/collectablev2/a b?.png", "qorin_profilepic_cdn/7&8",
                                       "cdn/room_themes/table_bg2.jpg", "cdn_others/shop_v2_images/x.png"}) {
            const std::string file = root + "/files/" + path;
            files::makeDirectory(Utils::getDirectoryPathFromFilePath(file));
            // The text contains the path, so a test can tell which file has arrived.
            files::writeText(file, "picture " + path);
        }
        return root;
    }

    // Downloads the file at this path. Returns the requested addresses, without the backend's own address in front.
    std::vector<std::string> fetch(const std::string& path) {
        asked.clear();
        downloads.downloadFileTakeURLFromPath(path);
        EXPECT_TRUE(engine::testing::stepUntil([this] { return downloads.numberUnderProcessing() == 0; }));
        std::vector<std::string> lines;
        for (const std::string& address : asked)
            lines.push_back(Utils::eraseLeft(address, backend.address()));
        return lines;
    }

    DownloadManager& downloads = DownloadManager::getinstance();
    std::mutex mutex;
    std::vector<std::string> asked;
    // The body of each response from another host. A test sets it before it starts the download.
    std::string elsewhere;
};

} // namespace

TEST_F(SingleFiles, TopFolderSelectsTheDownloadAddress) {
    elsewhere = R"({"data":{"url":"https://pictures.invalid/1"}})";
    // The slash is escaped within a query parameter (%2F) but kept in the path of a download. The
    // room theme's ID is the file name without folder and extension: "table_bg2". A folder without
    // a file name requests nothing. For "facebook", the first response names the address of the
    // second request.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"cdn_others/collectablev2/a b?.png",
         {"/cdn/getCDNInfoForCollectableImage/?collectableImagePath=cdn_others%2Fcollectablev2%2Fa%20b%3F.png",
          "/content/cdn_others/collectablev2/a%20b%3F.png?"}},
        {"qorin_profilepic_cdn/7&8",
         {"/cdn/getCDNInfoForProfilePic/?picCDNID=7%268", "/content/qorin_profilepic_cdn/7%268?"}},
        {"cdn/room_themes/table_bg2.jpg",
         {"/cdn/getCDNInfoForRoomTheme/?roomThemeID=table_bg2", "/content/cdn/room_themes/table_bg2.jpg?"}},
        {"cdn_others/shop_v2_images/x.png", {"/content/cdn_others/shop_v2_images/x.png?"}},
        {"qorin_profilepic_cdn/", {}},
        {"facebook/12/picture", {"https://graph.facebook.com/12/picture?", "https://pictures.invalid/1?"}},
        {"unknown.png", {"https://files.invalid/unknown.png?"}},
    };
    for (const auto& [path, expected] : cases)
        EXPECT_EQ(fetch(path), expected) << path;
    // The files are stored under their unescaped names, here with a space, a question mark and an
    // ampersand.
    for (const std::string path : {"cdn_others/collectablev2/a b?.png", "qorin_profilepic_cdn/7&8"})
        EXPECT_EQ(files::readText(path), "picture " + path);
}

TEST_F(SingleFiles, InvalidPathsAndResponsesWriteNothing) {
    elsewhere = "evil";
    // These paths lead out of the writable directory, contain "..", are absolute or are empty. No
    // request may be sent for them.
    for (const std::string path : {"../x.png", "facebook/../../x", "a/../x.png", "/tmp/marigold_x.png", ""})
        EXPECT_EQ(fetch(path), std::vector<std::string>{}) << path;
    // Both responses have status 200, but neither an empty body nor a web page may be stored as a
    // picture.
    for (const std::string answer : {"", "\r\n<!DOCTYPE html><title>Sign in</title>"}) {
        elsewhere = answer;
        EXPECT_EQ(fetch("none.png").size(), 1U);
        EXPECT_FALSE(files::exists("none.png")) << answer;
        // The same file is requested again below, so the pause after the failure has to pass
        // first. The second request shows that the file wasn't given up.
        engine::testing::moveClocks(longestPause);
        EXPECT_EQ(fetch("none.png").size(), 1U);
        engine::testing::moveClocks(longestPause);
    }
    // None of these has a text at data.url, so the first request isn't followed by a second one.
    for (const std::string answer : {"[]", "no JSON", "{}", R"({"data":{}})", R"({"data":{"url":1}})"}) {
        elsewhere = answer;
        EXPECT_EQ(fetch("facebook/1").size(), 1U) << answer;
        engine::testing::moveClocks(longestPause);
    }
}

// The first pause is at most 10 seconds: a request is sent 10 seconds after the broken connection.
// The second one is longer than 10 but at most 20 seconds, counted from the response 503.
TEST_F(SingleFiles, LostDownloadsAreRetriedAfterAPause) {
    const std::string path = "cdn_others/shop_v2_images/x.png";
    backend.breakNext("/content/" + path);
    EXPECT_EQ(fetch(path).size(), 1U);
    EXPECT_TRUE(fetch(path).empty());
    engine::testing::moveClocks(10);
    backend.answerNext("/content/" + path, 503);
    EXPECT_EQ(fetch(path).size(), 1U);
    engine::testing::moveClocks(10);
    EXPECT_TRUE(fetch(path).empty()) << "the second pause must be longer";
    engine::testing::moveClocks(10);
    EXPECT_EQ(fetch(path).size(), 1U);
    EXPECT_TRUE(files::exists(path));
}

TEST_F(SingleFiles, RefusedDownloadsAreRetriedOnceTheConnectionIsBack) {
    // `makeContent` doesn't create this file, so the backend can't deliver it.
    const std::string path = "cdn_others/shop_v2_images/missing.png";
    backend.hold("/content/" + path);
    downloads.downloadFileTakeURLFromPath(path);
    EXPECT_TRUE(downloads.isAlreadyProcessing(path, EDownloadRequestType::CDN_IMAGE_INFO));
    // The first request is still held, so asking for the same path again must not add a second
    // download.
    downloads.downloadFileTakeURLFromPath(path);
    EXPECT_EQ(downloads.numberUnderProcessing(), 1U);
    backend.letGo("/content/" + path);
    EXPECT_TRUE(engine::testing::stepUntil([this] { return downloads.numberUnderProcessing() == 0; }));
    // Unlike after a lost connection, waiting doesn't help here. Losing the connection doesn't
    // either; only its return or the end of an outage allows one more request.
    engine::testing::moveClocks(longestPause);
    EXPECT_TRUE(fetch(path).empty());
    SignalManager::OnInternetConnectionStateChanged(false);
    EXPECT_TRUE(fetch(path).empty());
    SignalManager::OnInternetConnectionStateChanged(true);
    EXPECT_EQ(fetch(path).size(), 1U);
    EXPECT_TRUE(fetch(path).empty());
    GameHttpHelper::onOutageOver();
    EXPECT_EQ(fetch(path).size(), 1U);
}

TEST_F(SingleFiles, DownloadedFoldersAreDeletedAfterSomeDays) {
    const std::string own = files::writablePath();
    // Creates the folder again before each check, so the result tells whether this very check has
    // deleted it.
    const auto isThereAfter = [&](int64_t seconds, const char* folder) {
        engine::testing::moveClocks(static_cast<double>(seconds));
        files::makeDirectory(own + folder);
        downloads.checkAndDoCleaup();
        return files::exists(own + folder);
    };
    EXPECT_TRUE(isThereAfter(0, "facebook"));
    EXPECT_TRUE(isThereAfter(10 * day, "facebook"));
    // The folder survives exactly 10 days and is deleted one second later. The deletion starts a
    // new period, so the next check keeps the folder.
    EXPECT_FALSE(isThereAfter(1, "facebook"));
    EXPECT_TRUE(isThereAfter(1, "facebook"));
    EXPECT_TRUE(isThereAfter(1, "cdn"));
    EXPECT_FALSE(isThereAfter(3 * day + 1, "cdn"));

    // Once the server's time is known, the configuration can force a cleanup.
    AppConfig::Ins().asset_cleanup_force_time = Utils::getTimeInSecs() + 10;
    // The configured time passed 10 seconds ago, but the server's time is still unknown.
    EXPECT_TRUE(isThereAfter(20, "cdn"));
    AppConfig::Ins().setValueForKey("server_unix_timestamp", Utils::int64ToString(Utils::getTimeInMillis()));
    EXPECT_FALSE(isThereAfter(1, "cdn"));
    // The same configured time forces just one cleanup.
    EXPECT_TRUE(isThereAfter(1, "cdn"));
    // Nothing is deleted before the configured time. Otherwise, each check until then would delete the files again.
    AppConfig::Ins().asset_cleanup_force_time = Utils::getTimeInSecs() + 10;
    EXPECT_TRUE(isThereAfter(1, "cdn"));
}

TEST_F(SingleFiles, AtMostTwoQueuedFilesAreDownloadedAtOnce) {
    bool isFast = true;
    engine::java::answer("PlatformUtilities", "isConnectedFast",
                         [&](const auto&) -> engine::java::Value { return isFast; });
    AssetDownloadQueue& queue = AssetDownloadQueue::inst();
    for (const std::string path : {"a", "b", "c", "d"})
        queue.addFile(path);
    elsewhere = "x";
    // Doesn't step the engine, so downloads that have been started still count as under
    // processing.
    const auto waitingAfter = [this](int opportunities) {
        for (int i = 0; i < opportunities; ++i)
            SignalManager::onAssetDownloadApportunity();
        return downloads.numberUnderProcessing();
    };
    EXPECT_EQ(waitingAfter(1), 1U);
    isFast = false;
    // The speed of the connection is checked only once, so the next file is downloaded although the connection is slow
    // now. A third one must wait.
    EXPECT_EQ(waitingAfter(2), 2U);
    EXPECT_TRUE(engine::testing::stepUntil([this] { return downloads.numberUnderProcessing() == 0; }));
    // Both downloads have ended, so there is room for the third file, "c".
    EXPECT_EQ(waitingAfter(1), 1U);
}
