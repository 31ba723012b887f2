/*
 * Checks two separate promotions of other games, each with its own manager and popup. For the
 * first, a campaign is placed as a JSON config; CrossPromoManagerV2 judges it against the player,
 * the preferences and the installed apps, and CrossPromoUIHelper shows the offer and later the
 * reward. The second goes through CrossPromoManager and CrossPromoPopup and is covered by the last
 * test. In both, the prize is paid only after the offer was accepted and the promoted game is
 * installed, which the tests simulate by changing the Java answer.
 */
#include "Classes/platform/CrossPromoConfig.h"
#include "Classes/platform/CrossPromoGameDetails.h"
#include "Classes/platform/CrossPromoManager.h"
#include "Classes/platform/CrossPromoManagerV2.h"
#include "Classes/platform/CrossPromoPopup.h"
#include "Classes/platform/CrossPromoUIHelper.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "cmake/Places.h"
#include "engine/device/VideoPlayer.h"
#include "engine/sound/Sound.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/rewards/PlacedConfig.h"

using namespace GameUserPreferencesKeys;

namespace {

// A fixed server time, so that the start of the campaign doesn't depend on the real date.
constexpr int64_t now = 1'700'000'000;

// Returns the campaign of the local content, with some members replaced.
std::string campaign(const std::map<std::string, std::string>& changes = {}) {
    rapidjson::Document document;
    document.Parse(
        engine::files::readText(inSource("/backend/content/configs/cross_promo_config/cross_promo_config.json")));
    for (const auto& [name, value] : changes) {
        // Each replacement is JSON text, so a string must bring its own quotes. It is parsed with
        // the allocator of the document because AddMember moves the value into the document, which
        // must own its memory.
        rapidjson::Document changed(&document.GetAllocator());
        changed.Parse(value);
        // AddMember doesn't replace a member of the same name, so without this the document would
        // hold the name twice.
        document.RemoveMember(name.c_str());
        document.AddMember(rapidjson::Value(name.c_str(), document.GetAllocator()), changed, document.GetAllocator());
    }
    return toJsonText(document);
}

// Makes this package the only one that counts as installed. The name is captured by value because
// the answer is used after this function has returned.
void install(const std::string& package) {
    engine::java::answer("PlatformUtilities", "isAppInstalled",
                         [package](const auto& given) { return std::get<std::string>(given.at(0)) == package; });
}

// A player in the lobby who meets all conditions of the campaign.
class CrossPromo : public testing::Test {
protected:
    CrossPromo() {
        CDNCentralConfigAssetDownloadHelper::getInstance();
        GameRig::setServerTime(now);
        // With 100 XP, the rows with a minimum of 101 and a maximum of 99 each miss the player by
        // one.
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 100, ECurrencySource::INIT_USER_BALANCE);
        // Puts the picture where a download would leave it, since a campaign must not be offered
        // without its picture.
        engine::files::makeDirectory(engine::files::writablePath() + "cdn_others/cross_promo_1");
        std::filesystem::copy_file(inSource("/backend/content/files/cross_promo_1/blackjack.png"),
                                   engine::files::writablePath() + "cdn_others/cross_promo_1/blackjack.png");
        // Without this, the player would first be invited to log in.
        GameUserPreferences::Inst().setIsFacebookLoginRewardCollected(true);
        game.enterAndClear();
    }
    // Replaces the current campaign and gives the game 0.1 seconds to take it up. Without changes,
    // this restores the campaign of the local content.
    void start(const std::map<std::string, std::string>& changes = {}) {
        placeConfig(ECDNConfigType::CROSS_PROMO_CONFIG, campaign(changes));
        game.advance(0.1);
    }

    // Members are initialized in the order of their declaration, so the game exists before the
    // references below ask for their singletons.
    LobbyRig game{{1040, 608}};
    const CrossPromoManagerV2& manager = CrossPromoManagerV2::getInstance();
    const CrossPromoUIHelper& helper = CrossPromoUIHelper::getInstance();
};

} // namespace

TEST_F(CrossPromo, IsOfferedOnlyIfAllConditionsAreMet) {
    start();
    EXPECT_TRUE(manager.isEliglibleForCrossPromoPopup());
    // Each row breaks one condition and leaves the others met. Nothing has to be undone between
    // rows, because start() begins with the unchanged campaign each time.
    const std::map<std::string, std::string> rows[] = {
        // The whole configuration is rejected, and the earlier campaign ends too.
        {{"startTime", R"("soon")"}},
        {{"isActive", "false"}},
        {{"validAppIds", "[7]"}},
        {{"targetLocalesForCrossPromoOnAndroid", "[]"}},
        {{"targetLocalesForCrossPromoOnAndroid", R"(["in"])"}},
        {{"bundleIdAndroid", R"("")"}},
        {{"bgLocalpath", R"("cdn_others/other.png")"}},
        {{"bgLocalpath", R"("../../etc/passwd")"}},
        {{"minXPForPromo", "101"}},
        {{"maxXPForPromo", "99"}},
    };
    for (const auto& row : rows) {
        start(row);
        EXPECT_FALSE(manager.isEliglibleForCrossPromoPopup()) << row.begin()->first;
    }
    start();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.setInt64ForKey(NUM_TIMES_CROSS_PROMO_POPUP_SEEN, 3);
    EXPECT_FALSE(manager.isEliglibleForCrossPromoPopup()) << "it must be offered three times at most";
    start({{"crossPromoConfigVersion", "2"}});
    EXPECT_TRUE(manager.isEliglibleForCrossPromoPopup()) << "a new campaign";
    // A week has 604,800 seconds. The last offer is set one second short of that, and moving the
    // clocks by 1 reaches the limit.
    preferences.setInt64ForKey(CROSS_PROMO_POPUP_SEEN_TIME_STAMP, Utils::getTimeInSecs() - 604'799);
    EXPECT_FALSE(manager.isEliglibleForCrossPromoPopup()) << "it must be offered once a week at most";
    engine::testing::moveClocks(1);
    EXPECT_TRUE(manager.isEliglibleForCrossPromoPopup());
    install("com.marigold.blackjack");
    EXPECT_FALSE(manager.isEliglibleForCrossPromoPopup()) << "the promoted game is already installed";
}

TEST_F(CrossPromo, HasPrizesForEachCountry) {
    start({{"userLocaleAndPromoRewardsMap", R"({"default":[{"type":0,"prizeID":0,"amount":1}],
        "US|CA":[{"type":0,"prizeID":0,"amount":2}],"CA|AU":[{"type":0,"prizeID":0,"amount":3}],
        "AU":[{"type":0,"prizeID":0,"amount":4}]})"}});
    // GB is in no key and gets the default of 1. CA is in two keys and gets 3 from the second, and
    // AU gets 4 from its own key after "CA|AU", so the last matching key wins.
    for (const auto& [country, amount] : {std::pair("GB", 1), {"US", 2}, {"CA", 3}, {"AU", 4}}) {
        // The saved country and the one that Java reports are changed together, so that they
        // agree.
        GameUserPreferences::Inst().setStringForKey(PLAY_STORE_BILLING_LOCALE, country);
        GameRig::answer("getBillingCountryLocale", std::string(country));
        const auto prizes = manager.getCrossPromoRewardsForUser();
        ASSERT_EQ(prizes.size(), 1) << country;
        EXPECT_EQ(prizes.front()->amount, amount) << country;
    }
    // If a member is invalid, those after it keep their defaults.
    start({{"userLocaleAndPromoRewardsMap", "7"}});
    ASSERT_TRUE(manager.getConfig());
    EXPECT_EQ(manager.getConfig()->gameName, "");
}

TEST_F(CrossPromo, PaysOnceThePromotedGameIsInstalled) {
    start();
    // The music is off before the offer opens, so the check after the download shows whether
    // closing the popup switched it on.
    AppSettings::getInstance().setBGMusicOn(false);
    BaseSceneManager::getInst()->checkAndPlayBGMusic(false);
    // Nothing has been earned yet, so this must show no popup, and the single one found below is
    // the offer.
    helper.checkAndShowCrossPromoRewardPopup();
    helper.checkAndShowCrossPromoPopup();
    game.advance(2);
    ASSERT_EQ(game.popups(), 1);
    EXPECT_EQ(game.text("currency_amount"), "Download and Win 50,000 Chips!");
    game.savePicture("promotion_offer");
    game.tap("download_button");
    game.advance(2);
    EXPECT_EQ(engine::testing::openedUrls().back(), "market://details?id=com.marigold.blackjack");
    EXPECT_EQ(game.popups(), 0);
    EXPECT_FALSE(engine::sound::isMusicPlaying()) << "the player has switched it off";

    install("com.marigold.blackjack");
    const int64_t before = LobbyRig::chips();
    // No call asks for the reward here: the lobby has to notice the installed game by itself
    // within this time.
    game.advance(7);
    ASSERT_EQ(game.popups(), 1);
    game.savePicture("promotion_reward");
    // Another campaign starts before the player taps.
    start({{"bundleIdAndroid", R"("com.marigold.chess")"}});
    // The popup on screen belongs to the earlier campaign, so that one is paid and marked as
    // collected. The new one stays unpaid, and switching back below shows that the mark was kept.
    game.tap("center_button");
    game.advance(7);
    EXPECT_EQ(LobbyRig::chips(), before + 50'000);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_FALSE(manager.isCrossPromoRewardsAlreadyCollected()) << "the new campaign hasn't been paid yet";
    start();
    EXPECT_TRUE(manager.isCrossPromoRewardsAlreadyCollected());
}

TEST_F(CrossPromo, PlaysItsVideo) {
    engine::files::writeText(engine::files::writablePath() + "cdn_others/cross_promo_1/film.mp4", "film");
    start(
        {{"videoLocalPath", R"("cdn_others/cross_promo_1/film.mp4")"}, {"videoWidth", "400"}, {"videoHeight", "225"}});
    helper.checkAndShowCrossPromoPopup();
    game.advance(2);
    EXPECT_EQ(game.text("currency_amount"), "Download and\nWin 50,000 Chips!");
    const engine::VideoPlayer* film = nullptr;
    // The video is found by its type. The variable is overwritten at each node, so the search must
    // end at the first match, which returning true does.
    game.topPopup()->find("//.*", [&film](engine::Node* node) {
        film = dynamic_cast<engine::VideoPlayer*>(node);
        return film != nullptr;
    });
    ASSERT_TRUE(film);
    EXPECT_EQ(film->calls().back(), "play");
    engine::testing::toBackground();
    EXPECT_EQ(film->calls().back(), "pause");
    engine::testing::toForeground();
    EXPECT_EQ(film->calls().back(), "play");
    game.savePicture("promotion_film");
    game.tap("close_button");
    game.advance(2);
    EXPECT_EQ(game.popups(), 0);
}

TEST(FirstCrossPromo, PaysOnce) {
    LobbyRig game({1040, 608});
    game.enter();
    CrossPromoManager& manager = CrossPromoManager::getInstance();
    const auto promoted = manager.getGameById(7);
    ASSERT_TRUE(promoted);
    CrossPromoPopup::show(promoted);
    game.advance(2);
    game.savePicture("first_promotion_offer");
    game.tap("download");
    game.advance(1);
    manager.checkAndShowPrizePopup();
    game.advance(2);
    EXPECT_EQ(game.popups(), 0) << "the promoted game isn't installed yet";

    install(promoted->packageId);
    const int64_t before = LobbyRig::chips();
    // Only the first round may show the prize; in the other two it has been collected already.
    // Asking twice in a row, and again while the popup is open, must neither open a second popup
    // nor pay twice, so the balance grows by 20,000 once.
    for (int i = 0; i < 3; ++i) {
        manager.checkAndShowPrizePopup();
        manager.checkAndShowPrizePopup();
        game.advance(2);
        EXPECT_EQ(game.popups(), i == 0);
        if (game.popups() == 0)
            continue;
        manager.checkAndShowPrizePopup();
        game.savePicture("first_promotion_prize");
        game.tap("download");
        game.advance(3);
    }
    EXPECT_EQ(LobbyRig::chips(), before + 20'000);
}
