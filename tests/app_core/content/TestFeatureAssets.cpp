/*
 * Tests which asset packages are requested and how downloaded files are found and used. The
 * fixture directs the asset addresses to a port of the own computer and records the addresses
 * reported by the queue's result signal, so `asked` lists attempts, not successes. Downloaded
 * files are imitated by writing them with `makeFile`. The managers are singletons, and the tests
 * steer them through the configuration, the clocks and signals.
 */
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/content/FullResourceDownloadManager.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/content/TableAssetManager.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "engine/http/HttpClient.h"
#include "tests/app_core/account/AccountTest.h"

namespace files = engine::files;

namespace {

// No server is expected at this port, so the downloads fail without leaving the computer. The
// slash at the end belongs to the prefix that is cut off the recorded addresses.
const std::string nowhere = "http://127.0.0.1:1/";

class FeatureAssets : public AccountTest {
protected:
    FeatureAssets() {
        config.table_bg_asset_url_prefix = nowhere;
        config.cdn_other_assets_url_prefix = nowhere;
        results = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
            [this](int, int, const std::string& address, int64_t, const std::string&) {
                asked.push_back(address.substr(nowhere.size()));
            });
    }
    ~FeatureAssets() override { engine::http().stop(); }

    void makeFile(const std::string& path) {
        files::makeDirectory(std::filesystem::path(path).parent_path());
        EXPECT_TRUE(files::writeText(path, "x"));
    }
    // Waits until the queue has requested this many packages, and returns them all.
    std::vector<std::string> askedAfter(size_t count) {
        // The count includes packages requested earlier in the same test. The additional step
        // gives a surplus request the chance to show up in the returned list.
        EXPECT_TRUE(engine::testing::stepUntil([&] { return asked.size() == count; }));
        engine::testing::step();
        return asked;
    }

    AppConfig& config = AppConfig::Ins();
    std::vector<std::string> asked;
    // Declared after `asked` and thus destroyed before it, so the callback is disconnected while
    // the list still exists.
    ScopedConnection results;
};

} // namespace

TEST_F(FeatureAssets, PicksOnlyDownloadedTableBackgrounds) {
    TableAssetManager& tables = TableAssetManager::getInstance();
    const auto pick = [&](int seed) {
        return tables.getRandomTableImagePath(EGameId::POKER, EGameVariation::NONE, 0, 0, seed);
    };
    EXPECT_EQ(pick(3), "");
    // The gaps show that the seed selects among the downloaded pictures, not by their numbers: 4 %
    // 3 = 1 is the second of them, number 3.
    for (const int number : {1, 3, 5})
        makeFile(tables.getLocalStoraFilePath(EGameId::POKER, number));
    EXPECT_EQ(pick(0), "cdn_table_bgs/table_bg_POKER_1/table_bg_POKER_1.jpg");
    EXPECT_EQ(pick(4), tables.getLocalStoraFilePath(EGameId::POKER, 3));
    // The seed chooses one of the three pictures by its remainder. As an unsigned number, -1 is 2^64 - 1, which is
    // divisible by 3.
    EXPECT_EQ(pick(-1), tables.getLocalStoraFilePath(EGameId::POKER, 1));

    config.app_id = 9;
    // The pictures are still on the disk, but with this app ID none of them is offered.
    EXPECT_EQ(pick(0), "");
    tables.initializeAssetDownload();
    const std::vector<std::string> all = askedAfter(10);
    EXPECT_EQ(all.front(), "table_bg_POKER_1.jpg.zip");
    EXPECT_EQ(all.back(), "table_bg_TEENPATTI_5.jpg.zip");
}

TEST_F(FeatureAssets, BuyInDecidesTheLocationOfTheTable) {
    TableLocationManager& places = TableLocationManager::getInstance();
    // As long as no location has been added, a default is returned whose maximum is one above the
    // buy-in and which has no picture.
    EXPECT_EQ(places.getTableSpecForBuyIn(500).maxBuyIn, 501);
    EXPECT_EQ(places.getTableSpecForBuyIn(500).locationName, "Paris");
    EXPECT_EQ(places.getTableImagePathForBuyIn(500), "");
    // The minimum belongs to a range, but the maximum doesn't: 99999 gets "a.jpg" and 100000 gets
    // "b.jpg". A maximum of -1 means that there is no upper limit. A buy-in below all ranges, such
    // as -5, gets "a.jpg".
    places.addTableLocation({0, 100000, "a.jpg", "A"});
    places.addTableLocation({100000, -1, "b.jpg", "B"});
    const std::pair<int64_t, const char*> cases[] = {
        {99999, "a.jpg"}, {100000, "b.jpg"}, {1'000'000'000'000, "b.jpg"}, {-5, "a.jpg"}};
    for (const auto& [buyIn, picture] : cases)
        EXPECT_EQ(places.getTableImagePathForBuyIn(buyIn), picture) << buyIn;
}

TEST_F(FeatureAssets, DownloadedPicturesReplacePackagedOnes) {
    CDNAssetManager& art = CDNAssetManager::getInstance();
    const std::string back = "csd_resources/ui/cards/back.png";
    // Nothing has been downloaded yet, so the packaged picture is used.
    EXPECT_EQ(art.replacePathWithDownloadedPath(back), back);
    makeFile("cdn_others/dashboard_assets/playing_card_back.png");
    EXPECT_EQ(art.replacePathWithDownloadedPath(back), "cdn_others/dashboard_assets/playing_card_back.png");
    // Paths are compared as they are written: with "./" in front, the same picture isn't replaced.
    for (const std::string other : {"./csd_resources/ui/cards/back.png", "ui/spinwheel/wheel.png", ""})
        EXPECT_EQ(art.replacePathWithDownloadedPath(other), other);
    art.initializeAssetDownloadQueue();
    EXPECT_EQ(askedAfter(2), (std::vector<std::string>{"dashboard_assets.zip", "spinwheel_assets.zip"}));
}

TEST_F(FeatureAssets, AFeatureIsReadyOnceItsPackageIsComplete) {
    using enum ECDNConfigType;
    CDNCentralConfigAssetDownloadHelper& helper = CDNCentralConfigAssetDownloadHelper::getInstance();
    // This time is in milliseconds, but `endTime` below is in seconds. The event thus ends 10,000
    // seconds from now.
    config.setValueForKey("server_unix_timestamp", "1700000000000");
    const auto feature = std::make_shared<GenericFeatureConfig>();
    feature->isActive = true;
    feature->endTime = 1'700'010'000;
    feature->strConfigMap = {{"assetsZIPURL", nowhere + "event.zip"},
                             {"assetsVersionURL", nowhere + "event.version"},
                             {"assetsLocalStoragePath", "cdn_others/event"},
                             {"assetIntegrityVerificationFileName", "whole.txt"}};
    const auto parse = [&](ECDNConfigType type, const std::shared_ptr<GenericFeatureConfig>& parsed) {
        SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(type), true, parsed);
    };
    // A parsed file without a configuration must not leave an entry behind.
    parse(CENTRAL_CONFIG, nullptr);
    EXPECT_EQ(helper.getConfig(CENTRAL_CONFIG), nullptr);
    // The time of the check is stored even if the configuration names no package.
    const auto bare = std::make_shared<GenericFeatureConfig>(*feature);
    bare->strConfigMap.clear();
    parse(QUEST_CONFIG, bare);
    EXPECT_GT(helper.getLastAssetDownloadCheckTimeMap(QUEST_CONFIG), 0);
    parse(SITNGO_EVENT_CONFIG, feature);
    EXPECT_TRUE(helper.isBasePackageAssetDownloading(SITNGO_EVENT_CONFIG));
    // Waits for the result of the download, so that the helper no longer counts it as running when
    // the next check is tested.
    askedAfter(1);

    // The next check is half an hour later.
    engine::testing::setBootMicros((helper.getLastAssetDownloadCheckTimeMap(SITNGO_EVENT_CONFIG) + 1799) * 1'000'000);
    // After 1799 seconds, one second is missing from the half hour, so no download starts. One
    // second later, it does.
    parse(SITNGO_EVENT_CONFIG, feature);
    EXPECT_FALSE(helper.isBasePackageAssetDownloading(SITNGO_EVENT_CONFIG));
    engine::testing::moveClocks(1);
    parse(SITNGO_EVENT_CONFIG, feature);
    EXPECT_TRUE(helper.isBasePackageAssetDownloading(SITNGO_EVENT_CONFIG));
    // But the package of the next event is checked immediately.
    const auto next = std::make_shared<GenericFeatureConfig>(*feature);
    next->strConfigMap["assetsZIPURL"] = nowhere + "next_event.zip";
    parse(SITNGO_EVENT_CONFIG, next);
    EXPECT_TRUE(helper.isBasePackageAssetDownloading(SITNGO_EVENT_CONFIG));
    // Makes `feature` the current configuration again instead of the copy. The helper keeps this
    // very object, so the changes to its map below take effect without parsing it again.
    parse(SITNGO_EVENT_CONFIG, feature);

    EXPECT_FALSE(helper.isBasePackageAssetDownloaded(SITNGO_EVENT_CONFIG));
    // The folder exists now, but the package counts as complete only with the file named in
    // "assetIntegrityVerificationFileName".
    makeFile("cdn_others/event/half.txt");
    EXPECT_FALSE(helper.isBasePackageAssetDownloaded(SITNGO_EVENT_CONFIG));
    makeFile("cdn_others/event/whole.txt");
    EXPECT_TRUE(helper.isBasePackageAssetDownloaded(SITNGO_EVENT_CONFIG));
    // An absolute path is refused, even if it's within the writable directory.
    feature->strConfigMap["assetsLocalStoragePath"] = files::writablePath() + "cdn_others/event";
    EXPECT_FALSE(helper.isBasePackageAssetDownloaded(SITNGO_EVENT_CONFIG));
    feature->strConfigMap["assetsLocalStoragePath"] = "cdn_others/event";
    engine::testing::moveClocks(10'000);
    // All files are still there, but the end of the event has been reached.
    EXPECT_FALSE(helper.isBasePackageAssetDownloaded(SITNGO_EVENT_CONFIG));
}

TEST_F(FeatureAssets, TestersDownloadResourcesFromTheirOwnComputer) {
    FullResourceDownloadManager& resources = FullResourceDownloadManager::getInstance();
    EXPECT_EQ(resources.createDownloadTask()->zipURL, "http://127.0.0.1:8888/resources.zip");
    // With port 1, the address begins with `nowhere`, as the callback of the fixture requires.
    resources.setPortInPreferences("1");
    // This task must not be requested: the list below contains nothing but the resources.
    CDNAssetManager::getInstance().addTaskForPathSuffix("dropped");
    resources.startDownload();
    EXPECT_EQ(askedAfter(1), std::vector<std::string>{"resources.zip"});
    // An empty port restores the default, 8888.
    resources.setPortInPreferences("");
    EXPECT_EQ(resources.createDownloadTask()->versionFileURL, "http://127.0.0.1:8888/resources.version");
}
