/*
 * Checks in which order the queue starts package downloads, how often it tries them and which
 * folders it accepts. The downloads can't succeed, so the tests judge by failures: a task is
 * built, offered and started, and the result signal appends its name and tag to a list that is
 * never cleared. Pauses and limits are crossed by moving the clocks instead of waiting. The last
 * test follows the saved history of requested packages.
 */
#include "app_core/content/AssetDownloadHistoryJsonWrapper.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/http/BundleDownload.h"
#include "engine/http/HttpClient.h"
#include "tests/app_core/account/AccountTest.h"

using TaskPtr = AssetDownloadQueueV2::TaskPtr;

namespace {

// Nothing listens on this port, so every download fails quickly.
const std::string nowhere = "http://127.0.0.1:1/";
constexpr int64_t day = 86400;

class PackageQueue : public AccountTest {
protected:
    PackageQueue() {
        results = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
            [this](int result, int type, const std::string& address, int64_t tag, const std::string& extra) {
                EXPECT_GT(result, engine::BundleDownload::sameVersion);
                EXPECT_EQ(type, static_cast<int>(EAssetDownloadType::WHATS_NEW));
                EXPECT_EQ(extra, "extra");
                ended.push_back(address.substr(nowhere.size()) + " " + std::to_string(tag));
            });
    }
    // Stops the requests before the members that their results are written to are destroyed.
    ~PackageQueue() override { engine::http().stop(); }

    static TaskPtr makeTask(const std::string& name, int priority = 1,
                            const std::string& storagePath = "cdn_others/x") {
        auto task = AssetDownloadTask::create(name, EAssetDownloadType::WHATS_NEW, priority, nowhere + "version",
                                              nowhere + name, storagePath);
        task->tag = priority;
        task->extraInfo = "extra";
        return task;
    }

    void finishAll(size_t count) {
        EXPECT_TRUE(engine::testing::stepUntil([&] { return ended.size() == count; }));
    }

    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    std::vector<std::string> ended;
    ScopedConnection results;
};

} // namespace

TEST_F(PackageQueue, StartsTasksByPriorityAndSkipsIncompleteOnes) {
    const TaskPtr incomplete = makeTask("incomplete", 200);
    incomplete->versionFileURL.clear();
    // The incomplete task is accepted despite its missing address. It's passed over only when
    // downloads start, although it has the highest priority.
    for (const TaskPtr& task : {makeTask("a", 5), makeTask("b", 100), incomplete, makeTask("c", 22)})
        EXPECT_TRUE(queue.checkAndAddTask(task));
    EXPECT_FALSE(queue.checkAndAddTask(makeTask("a")));
    // With true, waiting tasks count as well. With false, only a running one does.
    EXPECT_TRUE(queue.isDownloading("b", true));
    EXPECT_FALSE(queue.isDownloading("b", false));

    // A listener may add another task and start it while it's being notified of a result.
    const ScopedConnection offering = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
        [this](int, int, const std::string&, int64_t tag, const std::string&) {
            if (tag != 100)
                return;
            EXPECT_TRUE(queue.checkAndAddTask(makeTask("d", 50)));
            queue.checkAndStartNewDownload();
            EXPECT_TRUE(queue.isDownloading("d", false));
        });
    queue.checkAndStartNewDownload();
    EXPECT_TRUE(queue.isDownloading("b", false));
    // b is still running, so this must not start c beside it. Once b ends, the listener's d with
    // 50 goes ahead of c with 22 and a with 5, which then follow without another call.
    queue.checkAndStartNewDownload();
    finishAll(4);
    EXPECT_EQ(Utils::join(ended, ", "), "b 100, d 50, c 22, a 5");

    // The incomplete task still holds its place, so its name is refused until the queue is
    // cleared.
    EXPECT_FALSE(queue.checkAndAddTask(makeTask("incomplete")));
    queue.clearDownloadQueue();
    EXPECT_TRUE(queue.checkAndAddTask(makeTask("incomplete")));
}

TEST_F(PackageQueue, TriesATaskThreeTimesAndAnAddressSixTimes) {
    const TaskPtr task = makeTask("a");
    // The fourth round is accepted but downloads nothing. The list stays at three results, which
    // is why the expected count is capped at 3.
    for (size_t i = 1; i <= 4; ++i) {
        EXPECT_TRUE(queue.checkAndAddTask(task));
        // A task that is already in the queue is refused, which doesn't count as an attempt.
        EXPECT_FALSE(queue.checkAndAddTask(task));
        queue.checkAndStartNewDownload();
        finishAll(std::min<size_t>(i, 3));
    }
    EXPECT_FALSE(queue.isDownloading("a", false));
    EXPECT_TRUE(task->lastAttemptFailed);

    // Four of the six attempts for this address are used up.
    const auto offer = [this] {
        const TaskPtr other = makeTask("a");
        // Without a name of its own, the second offer would be refused as a duplicate of the
        // first, whatever the limit for the address.
        other->name = Utils::generateRandomString(8);
        return queue.checkAndAddTask(other);
    };
    EXPECT_TRUE(offer());
    EXPECT_TRUE(offer());
    EXPECT_FALSE(offer());
    // The wait gives back one attempt, not all six: the next offer passes and the one after it is
    // refused.
    engine::testing::moveClocks(15 * 60 + 1);
    EXPECT_TRUE(offer());
    EXPECT_FALSE(offer());
}

TEST_F(PackageQueue, RepeatsADownloadUntilTheServerResponds) {
    EXPECT_TRUE(queue.checkAndAddTask(makeTask("old")));
    queue.checkAndStartNewDownload();
    finishAll(1);
    // These attempts don't count towards the six for which the address can be offered.
    for (size_t i = 2; i <= 10; ++i) {
        // The last attempt has only just ended, so this call must not repeat it. The call after
        // 120 seconds does.
        queue.retryUnanswered();
        EXPECT_FALSE(queue.isDownloading("old", true)) << "there must be a pause";
        engine::testing::moveClocks(120);
        queue.retryUnanswered();
        finishAll(i);
    }
    // The old package must not overwrite a newer one in the same folder.
    EXPECT_TRUE(queue.checkAndAddTask(makeTask("new")));
    queue.checkAndStartNewDownload();
    finishAll(11);
    // Both tasks use the folder cdn_others/x, so the new one has replaced the old one. One repeat
    // brings the results to 12. With the old task there would be 13.
    engine::testing::moveClocks(120);
    queue.retryUnanswered();
    finishAll(12);
    EXPECT_EQ(ended.back(), "new 1");
    EXPECT_FALSE(queue.isDownloading("old", true));
}

TEST_F(PackageQueue, WritesAndDeletesOnlyBelowTheWritableDirectory) {
    engine::files::makeDirectory("cdn_others/x");
    engine::files::makeDirectory("cdn_others/y");
    const std::string root = engine::files::writablePath();
    // Paths are resolved before they're judged: "a/../cdn_others/x" ends below the writable
    // directory and passes, while "cdn_others/.." ends at that directory itself and is refused,
    // just like root.
    const std::pair<std::string, bool> paths[] = {
        {"", false},     {".", false},           {"./", false},
        {"a/..", false}, {"a/../..", false},     {"../x", false},
        {"/etc", false}, {"cdn_others/x", true}, {"a/../cdn_others/x", true},
        {root, false},   {root + "..", false},   {"cdn_others/..", false},
    };
    for (const auto& [path, allowed] : paths) {
        EXPECT_EQ(queue.checkAndAddTask(makeTask(path + "!", 1, path)), allowed) << path;
        ZvFileUtils::getInstance().deleteDirectory(path);
        EXPECT_EQ(engine::files::exists(root + "cdn_others/x"), !allowed) << path;
        engine::files::makeDirectory("cdn_others/x");
    }
    ZvFileUtils::getInstance().deleteDirectory(root + "cdn_others/y/");
    EXPECT_FALSE(engine::files::exists(root + "cdn_others/y"));
}

TEST_F(PackageQueue, NeverEmptiesFoldersWithPlayerData) {
    // Whole folder names are compared after the path is resolved. The third row becomes
    // cdn_others/user_quests and is refused, but user_quests_pictures and user pass. cdn_others is
    // refused because it contains the protected folders.
    const std::pair<std::string, bool> paths[] = {
        {"cdn_others", false},
        {"cdn_others/", false},
        {"x/..//cdn_others/./user_quests", false},
        {"cdn_others/future_events/", false},
        {"cdn_others/user_selections", false},
        {"cdn_others/user_quests_pictures", true},
        {"cdn_others/user", true},
    };
    for (const auto& [path, allowed] : paths) {
        // The "!" keeps this task from sharing its name with the next one, which would otherwise
        // be refused as a duplicate wherever this one is accepted. The next one doesn't empty its
        // folder, so it passes for each path.
        const TaskPtr emptying = makeTask(path + "!", 1, path);
        emptying->shouldDeletePreviousDirectory = true;
        EXPECT_EQ(queue.checkAndAddTask(emptying), allowed) << path;
        EXPECT_TRUE(queue.checkAndAddTask(makeTask(path, 1, path))) << path;
    }
}

TEST_F(PackageQueue, ForgetsPackagesNotRequestedForAWeek) {
    AssetDownloadHistoryJsonWrapper& history = AssetDownloadHistoryJsonWrapper::getInstance();
    for (const std::string name : {"old", "Newer"}) {
        queue.checkAndAddTask(makeTask(name));
        // Puts a second between the two packages. After the 604,799 seconds added below, old is
        // just over a week old, while Newer is exactly at the limit and stays.
        engine::testing::step(1);
    }
    engine::testing::moveClocks(7 * day - 1);
    queue.clearVersionHistoryFromPreferences();
    // The queue saves its history of downloads in the next frame, and reads it at the next start. A damaged file counts
    // as empty.
    const std::string file = "asset_download_history/asset_download_history.json";
    EXPECT_NE(engine::files::readText(file).find("old"), std::string::npos);
    engine::testing::step();
    EXPECT_EQ(engine::files::readText(file), R"({"zipURLToTimestampMap":{"http://127.0.0.1:1/Newer":1700000001}})");
    history.updateTimestampForURL("a");
    engine::testing::step();
    history.readFromFile();
    EXPECT_EQ(history.zipURLToTimestampMap.size(), 2U);
    // Reading replaces the map, so the two entries from before don't survive a damaged file. In
    // the last text, b is skipped because its time is a string, and a is kept.
    const std::pair<const char*, size_t> texts[] = {
        {"damaged", 0}, {"[]", 0}, {R"({"zipURLToTimestampMap":{"a":1,"b":"2"}})", 1}};
    for (const auto& [text, size] : texts) {
        engine::files::writeText(file, text);
        history.readFromFile();
        EXPECT_EQ(history.zipURLToTimestampMap.size(), size) << text;
    }
}
