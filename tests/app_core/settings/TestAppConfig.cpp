/*
 * Checks where settings come from and what is derived from them. Most tests write small ini files
 * into a temporary package folder before they first use AppConfig, then pass in server values or
 * set single keys, and look at the result. startAgain() simulates a restart to show what was
 * saved. The platform's answers, the clocks and the frame size are simulated as well. The last
 * test reads the files that are really packaged with the app.
 */
#include "app_core/content/ZvRange.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/IniFile.h"
#include "engine/app/App.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace files = engine::files;
namespace java = engine::java;
using engine::testing::logged;

namespace {

// The app treats the files that a test writes like packaged ones.
class Config : public testing::Test {
protected:
    Config() {
        engine::testing::startTest();
        // The folder has to be the package path before a test first uses AppConfig, or the
        // settings would be read from somewhere else.
        files::makeDirectory(files::writablePath() + "package");
        files::setPackagePath(files::writablePath() + "package");
    }

    void write(const std::string& name, const std::string& text) { files::writeText("package/" + name, text); }

    // Simulates the next launch of the app.
    AppConfig& startAgain() {
        // Dropping the preferences and the store makes the new instance read what was really
        // saved, not what is still in memory. The cached server settings are applied last, on top
        // of the packaged ones.
        GameUserPreferences::setInstance(nullptr);
        engine::dropStore();
        AppConfig& config = GameSpecificAppConfig::initInstance();
        config.applyCachedServerConfig();
        return config;
    }
};

void answerAs(const char* method, const std::string& text) {
    java::answer("PlatformUtilities", method, [text](const java::Arguments&) -> java::Value { return text; });
}

} // namespace

TEST_F(Config, ServerOverridesEnvironmentWhichOverridesBase) {
    // Makes a line of more than 5000 characters, to show that a long line is neither cut nor
    // swallows the setting after it.
    std::string locales = "IN";
    while (locales.size() < 5000)
        locales += ",de" + std::to_string(locales.size());
    // The id 7 and the environment "e" select the second file, appconfig.7.e.ini, which then
    // changes the id to 8.
    write("appconfig.base.ini", "app_id=7\r\nenv=e\r\nping_enabled=2\r\nmax_buy_in_amount=5000000000\r\n"
                                "google_play_app_key=hidden\r\nranking_enabled=True\r\n"
                                "locales_on_which_to_show_user_agreement=" +
                                    locales + "\r\nfeed_back_form_url=after the long line\r\n");
    write("appconfig.7.e.ini", "; a comment\napp_id=8\nping_enabled=0\nsupported_languages=Hindi,German\n"
                               "num_poker_table_images=3\nadmob_interstitial_enabled_appversions=100-324,325\n"
                               "unity_interstitial_enabled=true\nunity_interstitial_enabled_appversions=1-2\n");
    AppConfig& config = AppConfig::Ins();
    EXPECT_EQ(config.app_id, 8);
    EXPECT_FALSE(config.ping_enabled);
    // The value "True" with a capital letter doesn't count as true.
    EXPECT_FALSE(config.ranking_enabled);
    EXPECT_EQ(config.max_buy_in_amount, 5'000'000'000);
    EXPECT_EQ(config.supported_languages, (std::vector{ELanguage::HINDI, ELanguage::GERMAN}));
    EXPECT_EQ(GameSpecificAppConfig::Ins().getNumOfPokerTableImages(), 3);
    EXPECT_EQ(config.feed_back_form_url, "after the long line");
    ASSERT_GT(config.locales_on_which_to_show_user_agreement.size(), 500);
    EXPECT_EQ(config.locales_on_which_to_show_user_agreement.back().substr(0, 2), "DE");
    // The version 325 is in the list "100-324,325", which is enough to enable these ads.
    EXPECT_TRUE(config.admob_interstitial_enabled);
    // The plain switch is enough here, although the version 325 is outside of the range 1-2.
    EXPECT_TRUE(config.unity_interstitial_enabled);
    // Ordinary settings are logged with their value, but the value of the app key must not show up
    // in the log.
    EXPECT_TRUE(logged("ini load : (app_id,7)"));
    EXPECT_FALSE(logged("hidden"));

    int updates = 0;
    const ScopedConnection listening = SignalManager::onConfigUpdateFromServer.connect([&] { ++updates; });
    // The unknown key must not keep the others from being applied, and the whole response causes a
    // single update signal.
    config.onConfigFromServer({{"app_version", "200"},
                               {"offline_mode_max_buyin", "70000"},
                               {"banned_locale_for_purchase", "DE,FR"},
                               {"play_age_signal_enabled_android", "true"},
                               {"unknown", "value"}});
    EXPECT_TRUE(config.serverConfigReceived);
    EXPECT_EQ(config.appVersionCode, 200);
    EXPECT_EQ(updates, 1);

    // Settings that are missing in a later response keep their values.
    config.play_age_signal_enabled_android = false;
    config.onConfigFromServer({});
    const AppConfig& next = startAgain();
    EXPECT_TRUE(next.play_age_signal_enabled_android);
    // This limit is kept in the preferences and not in the field of the configuration, which stays
    // at -1.
    EXPECT_EQ(next.offline_mode_max_buyin, -1);
    EXPECT_EQ(GameUserPreferences::getInstance().getOfflineModeMaxBuyin(), 70000);
    answerAs("getBillingCountryLocale", "DE");
    EXPECT_TRUE(AppConfig::isPurchaseBannedInLocale());
}

TEST_F(Config, SecretsComeOnlyFromTheProtectedFile) {
    // The empty access code and the empty entry before "d1" are there on purpose; the checks below
    // show that neither can be matched.
    write("protected.ini", "file_key=right key\nadmin_access_code=\nqa_device_ids=,d1\n");
    write("appconfig.base.ini", "file_key=wrong\nfileKey=wrong\nadmin_access_code=wrong\n");
    AppConfig& config = AppConfig::Ins();
    // The server tries to replace the same secrets, under both spellings of the file key, and to
    // add a device of its own.
    config.onConfigFromServer({{"file_key", "wrong"},
                               {"fileKey", "wrong"},
                               {"admin_access_code", "wrong"},
                               {"qa_device_ids", "d2"},
                               {"qa_interface_enabled", "true"}});
    EXPECT_EQ(config.fileKey, "right key");
    EXPECT_FALSE(logged("right key"));

    // An empty code or device id must not match anything.
    config.adminModeAllowed = true;
    // The empty code equals the empty setting, and "wrong" was given by the other two sources.
    // Neither may turn on the admin mode.
    for (const char* code : {"", "wrong"})
        config.checkAndSetRunTimeAdmin(code);
    EXPECT_FALSE(config.runTimeAdmin);
    config.qaBuild = true;
    // Only the device from the protected file is accepted. An unknown id, the empty answer,
    // doesn't match the empty entry of the list.
    for (const auto& [device, isKnown] : {std::pair("", false), std::pair("d2", false), std::pair("d1", true)}) {
        answerAs("getDeviceId1", device);
        EXPECT_EQ(config.qaInterfaceEnabled(), isKnown) << device;
    }
    // Even a known device gets the interface only in a QA build.
    config.qaBuild = false;
    EXPECT_FALSE(config.qaInterfaceEnabled());
}

TEST_F(Config, ServerTimeDoesNotDependOnTheDevicesClock) {
    AppConfig& config = AppConfig::Ins();
    EXPECT_EQ(config.getCurrentServerTimeMs(), -1);
    EXPECT_EQ(config.getCurrentServerTimeSecs(), -1);

    config.setValueForKey("server_unix_timestamp", "1700000000500");
    engine::testing::moveClocks(90);
    // Setting the device's clock to 0 must have no effect. The time is the server's
    // 1'700'000'000'500 ms plus the 90 seconds that have passed, and the seconds are rounded down.
    engine::testing::setWallMicros(0);
    EXPECT_EQ(config.getCurrentServerTimeMs(), 1'700'000'090'500);
    EXPECT_EQ(config.getCurrentServerTimeSecs(), 1'700'000'090);
}

TEST_F(Config, ChecksVersionRanges) {
    // The app has version 3.2.5.
    const std::pair<const char*, bool> cases[] = {
        {"325", true},        {"100-324,325", true}, {"325-", false},    {"-325", true},      {"-324", false},
        {"1-325-400", false}, {"", false},           {"326-400", false}, {",,325-325", true}, {"400-100", false},
    };
    const AppConfig& config = AppConfig::Ins();
    for (const auto& [range, isIn] : cases)
        EXPECT_EQ(config.isCurrentVersionInVersionRangeStr(range), isIn) << range;

    const auto range = [](int64_t start, int64_t end) { return std::make_shared<ZvRange>(start, end, 0, 0, 0, 0, 0); };
    // Null pointers in the list are skipped, and one matching range is enough.
    EXPECT_TRUE(config.isCurrentVersionInZvRange({nullptr, range(1, 2), range(325, 325)}));
    EXPECT_FALSE(config.isCurrentVersionInZvRange({range(326, 400)}));
}

TEST_F(Config, CountryDecidesIfTheUserAgreementIsShown) {
    struct Case {
        const char* locales;
        const char* country;
        bool isAsked;
    };
    // NONE takes precedence over ALL. An empty list means everyone, and case doesn't matter. If
    // the country is unknown, the user is asked although the list names only other countries,
    // because it can't be ruled out that the agreement is needed.
    const Case cases[] = {
        {"ALL,NONE", "DE", false}, {"none", "", false}, {"", "DE", true}, {"all", "DE", true},
        {"de,fr", "DE", true},     {"fr", "DE", false}, {"fr", "", true},
    };
    AppConfig& config = AppConfig::Ins();
    for (const Case& c : cases) {
        config.setValueForKey("locales_on_which_to_show_user_agreement", c.locales);
        answerAs("getBillingCountryLocale", c.country);
        EXPECT_EQ(config.isUserAgreementAcceptanceRequired(), c.isAsked) << c.locales << " " << c.country;
    }

    // The country in the saved preferences takes precedence over the device's answer.
    EXPECT_EQ(AppConfig::getUserBillingLocale(), "UNKNOWN");
    answerAs("getBillingCountryLocale", "in");
    EXPECT_EQ(AppConfig::getUserBillingLocale(), "in");
    GameUserPreferences::getInstance().setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, "de");
    // The saved country is returned in capitals, while the device's answer above was returned as
    // it is.
    EXPECT_EQ(AppConfig::getUserBillingLocale(), "DE");
}

TEST_F(Config, FontsAndPicturesDependOnTheScreenSize) {
    struct Case {
        float width;
        float height;
        float fontScale;
        bool highRes;
    };
    // The three frames that are 640 high have the font scale 1 whatever their width. Between 1200
    // and 1201 only the width differs, by one, and that alone switches to the high-resolution
    // pictures.
    const Case cases[] = {{499, 640, 1, false},
                          {500, 1280, 1.6245f, true},
                          {501, 2560, 2, false},
                          {1200, 640, 1, false},
                          {1201, 640, 1, true}};
    AppConfig& config = AppConfig::Ins();
    for (const Case& c : cases) {
        engine::setFrameSize({c.width, c.height});
        // The values don't follow the frame by themselves; they have to be computed again after
        // each change of its size.
        config.setScreenSizeRelatedConfigs();
        EXPECT_NEAR(config.fontScale, c.fontScale, 0.001) << c.width;
        EXPECT_EQ(config.useHighResAssets, c.highRes) << c.width;
    }
    EXPECT_EQ(config.screenSize, engine::visibleSize());
    EXPECT_FLOAT_EQ(config.getDefaultPad(), 10);
    EXPECT_FLOAT_EQ(config.getAbsoluteFontSize(FontSize::SMALL), 24);
}

// A misspelt key would be ignored without a warning.
TEST(PackagedConfig, HasOnlyKnownKeys) {
    // Doesn't use the Config fixture, because that would replace the package path and hide the
    // real files.
    engine::testing::startTest();
    AppConfig& config = AppConfig::Ins();
    for (const int edition : {6, 7, 8, 9}) {
        config.app_id = edition;
        // Cleared before each load, so a name that is there afterwards comes from this edition's
        // file and isn't left over from the previous one. The id is set first because it selects
        // the file.
        config.referral_message_game_name = "";
        config.loadEnvConfig("local");
        EXPECT_FALSE(config.referral_message_game_name.empty()) << edition;
    }
    // The log covers all four editions, so one unknown key in any of their files is enough to
    // fail.
    EXPECT_FALSE(logged("unknown setting"));
    EXPECT_FALSE(logged("protected.ini has no"));
    EXPECT_EQ(config.fileKey.size(), 41);
    EXPECT_EQ(config.env, "local");
    // These values come from the packaged files, so a change there has to be repeated here.
    EXPECT_EQ(config.local_chaadar_server_port, 5006);
    EXPECT_EQ(config.supported_languages.size(), 7);
}
