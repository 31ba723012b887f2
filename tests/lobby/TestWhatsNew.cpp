/*
 * Follows an announcement from its downloaded configuration to the popup and the screen behind its
 * button. announce() fakes the server's answer and fetches it, after which the manager decides by
 * XP, package, start time and edition whether to show it. The single test is one long sequence:
 * the time of the first showing decides which later announcements count as new, so its steps can't
 * be reordered.
 */
#include "Classes/lobby/WhatsNewConfig.h"
#include "Classes/lobby/WhatsNewManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "cmake/Places.h"
#include "tests/lobby/LobbyRig.h"

namespace {

constexpr int64_t now = 1'700'000'000;

// Publishes the announcement of the local content, with some changes.
void announce(LobbyRig& game, int64_t startTime, const std::string& destination,
              const std::string& folder = "cdn_others/whats_new_1") {
    // Folder and destination are inserted without escaping, so they must not contain quotes or
    // backslashes. The 80 in minCurrency1 is the XP that the test later grants.
    const std::string text = R"({"isActive":true,"startTime":)" + std::to_string(startTime) +
                             R"(,"endTime":-1,"minAppVersion":-1,"maxAppVersion":-1,"minCurrency0":-1,"maxCurrency0":-1,
        "minCurrency1":80,"maxCurrency1":-1,"minCurrency2":-1,"maxCurrency2":-1,"numberConfigMap":{},"floatConfigMap":{},
        "boolConfigMap":{},"numberConfigList1":[],"numberConfigList2":[],"strConfigMap":{"assetsZIPURL":"http://x/a.zip",
        "assetsVersionURL":"http://x/a.version","assetsLocalStoragePath":")" +
                             folder + R"(","buttonDestination":")" + destination + "\"}}";
    // Everything except the WHATS_NEW request gets a 404, including the package's own addresses,
    // so the test has to supply the pictures itself. The text is captured by copy because the
    // handler outlives this function.
    engine::http().setAnswer([text](const engine::RefPtr<engine::HttpRequest>& request) {
        const bool asked = request->url().find("featureName=WHATS_NEW") != std::string::npos;
        return engine::make<engine::HttpResponse>(request, asked ? 200 : 404, asked ? text : "");
    });
    GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::WHATS_NEW);
    game.settle(0);
}

} // namespace

TEST(WhatsNew, ShowsEachAnnouncementOnceAndOpensItsScreen) {
    LobbyRig game({1040, 608});
    GameRig::setUserId(7);
    GameRig::setServerTime(now);
    WhatsNewManager& news = WhatsNewManager::getInstance();
    const std::string folder = engine::files::writablePath() + "cdn_others/whats_new_1";
    // The folder exists but is still empty, which lets the test observe the wait for the package.
    std::filesystem::create_directories(folder);
    game.enterAndClear();
    announce(game, 1, "2");
    EXPECT_FALSE(news.sanityCheck()) << "players with too little XP must get no announcement";
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 80, ECurrencySource::INIT_USER_BALANCE);
    game.advance(4);
    EXPECT_EQ(game.popups(), 0) << "the popup must wait until its package is downloaded";

    // Takes the place of the download. The pictures must be there before the popup can open.
    std::filesystem::copy(inSource("/backend/content/files/whats_new_1"), folder);
    engine::testing::stepUntil([&] { return !news.isBasePackageAssetDownloading(); });
    game.advance(10);
    ASSERT_EQ(game.popups(), 1);
    EXPECT_TRUE(game.shows("picture"));
    game.savePicture("whats_new");
    game.tap("center_button");
    // Destination "2" leads to Blackjack. The count stays at one because the buy-in replaces the
    // announcement.
    game.advance(5);
    EXPECT_EQ(game.popups(), 1) << "the button must open the buy-in of Blackjack";
    game.savePicture("whats_new_led_here");
    game.clear();
    game.advance(10);
    EXPECT_EQ(game.popups(), 0) << "an announcement must be shown only once";

    // This start is later than the first announcement's start of 1, yet still before `now`, the
    // server time at which that one was shown.
    announce(game, now - 1, "3");
    game.advance(5);
    EXPECT_FALSE(news.qualifiesForPopupShow()) << "older announcements than the last one must not be shown";
    // The clock moves first, so that a start of now + 50 is already past and also later than the
    // first showing.
    GameRig::setServerTime(now + 100);
    announce(game, now + 50, "3");
    game.advance(4);
    EXPECT_EQ(game.popups(), 1) << "a newer announcement must be shown";
    EXPECT_EQ(news.getPopupButtonDestination(), 3);

    // A destination that isn't a number must read as 0, and a folder that leads upwards must give
    // an empty path, so that no package counts as downloaded.
    announce(game, now + 50, "far away", "../../etc");
    EXPECT_EQ(news.getPopupButtonDestination(), 0);
    EXPECT_EQ(news.getPathForBasePackage(), "");
    EXPECT_FALSE(news.isBasePackageAssetDownloaded());
    AppConfig::Ins().app_id = 9;
    EXPECT_FALSE(news.sanityCheck()) << "other editions must not show the announcement";
}
