#include "app_core/settings/AppConfig.h"

#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/IniFile.h"
#include "app_core/text/Utils.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"

namespace {

// A field that is true if the number in the configuration isn't 0.
struct Flag {
    bool AppConfig::* field;
};
// A field that becomes true if the app's version is in a list from the configuration. Otherwise it keeps its value.
struct VersionRange {
    bool AppConfig::* field;
};

// Marks a key that GameSpecificAppConfig handles. Without an entry in the table, the key would be logged as unknown.
struct Taken {};

struct Setting {
    std::string_view key;
    std::variant<std::string AppConfig::*, int32_t AppConfig::*, int64_t AppConfig::*, bool AppConfig::*, Flag,
                 VersionRange, std::vector<ELanguage> AppConfig::*, std::vector<std::string> AppConfig::*, Taken>
        field;
};

constexpr Setting settings[] = {
    {"env", &AppConfig::env},
    {"app_version", &AppConfig::appVersionCode},
    {"app_id", &AppConfig::app_id},
    {"google_play_app_key", &AppConfig::google_play_app_key},
    {"google_playstore_url", &AppConfig::google_playstore_url},
    {"appstore_url", &AppConfig::appstore_url},
    {"ping_enabled", Flag{&AppConfig::ping_enabled}},
    {"protocol_major_version", &AppConfig::protocol_major_version},
    {"protocol_minor_version", &AppConfig::protocol_minor_version},
    {"banner_ads_enabled", &AppConfig::banner_ads_enabled},
    {"interstitial_ads_enabled", &AppConfig::interstitial_ads_enabled},
    {"rest_server_base_url", &AppConfig::rest_server_base_url},
    {"private_keychain_identifier", &AppConfig::private_keychain_identifier},
    {"rest_calls_enabled", &AppConfig::rest_calls_enabled},
    {"local_poker_server_ip", &AppConfig::local_poker_server_ip},
    {"local_poker_server_port", &AppConfig::local_poker_server_port},
    {"remote_poker_server_ip", &AppConfig::remote_poker_server_ip},
    {"remote_poker_server_port", &AppConfig::remote_poker_server_port},
    {"remote_poker_server_ip2", &AppConfig::remote_poker_server_ip2},
    {"remote_poker_server_port2", &AppConfig::remote_poker_server_port2},
    {"remote_poker_server_ip3", &AppConfig::remote_poker_server_ip3},
    {"remote_poker_server_port3", &AppConfig::remote_poker_server_port3},
    {"local_sitngo_server_ip", &AppConfig::local_sitngo_server_ip},
    {"local_sitngo_server_port", &AppConfig::local_sitngo_server_port},
    {"remote_sitngo_server_ip", &AppConfig::remote_sitngo_server_ip},
    {"remote_sitngo_server_port", &AppConfig::remote_sitngo_server_port},
    {"remote_sitngo_server_ip2", &AppConfig::remote_sitngo_server_ip2},
    {"remote_sitngo_server_port2", &AppConfig::remote_sitngo_server_port2},
    {"remote_sitngo_server_ip3", &AppConfig::remote_sitngo_server_ip3},
    {"remote_sitngo_server_port3", &AppConfig::remote_sitngo_server_port3},
    {"local_blackjack_server_ip", &AppConfig::local_blackjack_server_ip},
    {"local_blackjack_server_port", &AppConfig::local_blackjack_server_port},
    {"remote_blackjack_server_ip", &AppConfig::remote_blackjack_server_ip},
    {"remote_blackjack_server_port", &AppConfig::remote_blackjack_server_port},
    {"local_teenpatti_server_ip", &AppConfig::local_teenpatti_server_ip},
    {"local_teenpatti_server_port", &AppConfig::local_teenpatti_server_port},
    {"remote_teenpatti_server_ip", &AppConfig::remote_teenpatti_server_ip},
    {"remote_teenpatti_server_port", &AppConfig::remote_teenpatti_server_port},
    {"local_variations_server_ip", &AppConfig::local_variations_server_ip},
    {"local_variations_server_port", &AppConfig::local_variations_server_port},
    {"remote_variations_server_ip", &AppConfig::remote_variations_server_ip},
    {"remote_variations_server_port", &AppConfig::remote_variations_server_port},
    {"local_chaadar_server_ip", &AppConfig::local_chaadar_server_ip},
    {"local_chaadar_server_port", &AppConfig::local_chaadar_server_port},
    {"remote_chaadar_server_ip", &AppConfig::remote_chaadar_server_ip},
    {"remote_chaadar_server_port", &AppConfig::remote_chaadar_server_port},
    {"android_whats_app_deep_link_text", &AppConfig::android_whats_app_deep_link_text},
    {"referral_message_game_name", &AppConfig::referral_message_game_name},
    {"telegram_channel_link", &AppConfig::telegram_channel_link},
    {"ranking_enabled", &AppConfig::ranking_enabled},
    {"supported_languages", &AppConfig::supported_languages},
    {"locales_on_which_to_show_user_agreement", &AppConfig::locales_on_which_to_show_user_agreement},
    {"banned_locale_for_purchase", &AppConfig::banned_locale_for_purchase},
    {"banned_sim_countries_for_purchase", &AppConfig::banned_sim_countries_for_purchase},
    {"rewarded_videos_enabledv2", &AppConfig::rewarded_videos_enabledv2},
    {"rest_401_max_retries", &AppConfig::rest_401_max_retries},
    {"max_buy_in_amount", &AppConfig::max_buy_in_amount},
    {"rewarded_video_amount", &AppConfig::rewarded_video_amount},
    {"admob_interstitial_enabled", &AppConfig::admob_interstitial_enabled},
    {"unity_interstitial_enabled", &AppConfig::unity_interstitial_enabled},
    {"admob_rewarded_ad_enabled", &AppConfig::admob_rewarded_ad_enabled},
    {"unity_rewarded_ad_enabled", &AppConfig::unity_rewarded_ad_enabled},
    {"admob_interstitial_enabled_appversions", VersionRange{&AppConfig::admob_interstitial_enabled}},
    {"unity_interstitial_enabled_appversions", VersionRange{&AppConfig::unity_interstitial_enabled}},
    {"admob_rewarded_ad_enabled_appversions", VersionRange{&AppConfig::admob_rewarded_ad_enabled}},
    {"unity_rewarded_ad_enabled_appversions", VersionRange{&AppConfig::unity_rewarded_ad_enabled}},
    {"server_unix_timestamp", &AppConfig::server_unix_timestamp},
    {"min_appversion_prompt", &AppConfig::min_appversion_prompt},
    {"min_appversion_forceupdate", &AppConfig::min_appversion_forceupdate},
    {"table_bg_asset_url_prefix", &AppConfig::table_bg_asset_url_prefix},
    {"cdn_other_assets_url_prefix", &AppConfig::cdn_other_assets_url_prefix},
    {"cdn_base_url_v2", &AppConfig::cdn_base_url_v2},
    {"festive_bonus_time_start_secs", &AppConfig::festive_bonus_time_start_secs},
    {"festive_bonus_time_end_secs", &AppConfig::festive_bonus_time_end_secs},
    {"festive_bonus_enabled", &AppConfig::festive_bonus_enabled},
    {"festive_bonus_chip_amount", &AppConfig::festive_bonus_chip_amount},
    {"festive_bonus_title", &AppConfig::festive_bonus_title},
    {"festive_bonus_subtitle", &AppConfig::festive_bonus_subtitle},
    {"feed_back_form_enabled", &AppConfig::feed_back_form_enabled},
    {"feed_back_form_version", &AppConfig::feed_back_form_version},
    {"feed_back_form_url", &AppConfig::feed_back_form_url},
    {"user_agreement_url", &AppConfig::user_agreement_url},
    {"privacy_policy_url", &AppConfig::privacy_policy_url},
    {"disclaimer_url", &AppConfig::disclaimer_url},
    {"qa_interface_enabled", &AppConfig::qa_interface_enabled},
    {"mbs_flag", &AppConfig::mbs_flag},
    {"purchase_banned_for_user", &AppConfig::purchase_banned_for_user},
    {"asset_cleanup_force_time", &AppConfig::asset_cleanup_force_time},
    {"facebook_prefix_for_app", &AppConfig::facebook_prefix_for_app},
    {"inbox_feature_enabled", &AppConfig::inbox_feature_enabled},
    {"battlepass_feature_enabled", &AppConfig::battlepass_feature_enabled},
    {"play_age_signal_enabled_android", &AppConfig::play_age_signal_enabled_android},
    {"apple_declared_age_range_enabled_ios", &AppConfig::apple_declared_age_range_enabled_ios},
    {"min_user_id_for_limiting_offline_mode_buyin", &AppConfig::min_user_id_for_limiting_offline_mode_buyin},
    {"offline_mode_max_buyin", &AppConfig::offline_mode_max_buyin},
    {"cool_down_period_between_two_vip_purchase_popup", &AppConfig::cool_down_period_between_two_vip_purchase_popup},
    {"cool_down_period_between_two_starter_pack_purchase_popup",
     &AppConfig::cool_down_period_between_two_starter_pack_purchase_popup},
    {"blackjack_promo_popup_interval", &AppConfig::blackjack_promo_popup_interval},
    {"default_buy_in_percentage_for_poker_phase1", &AppConfig::default_buy_in_percentage_for_poker_phase1},
    {"default_buy_in_percentage_for_poker_phase2", &AppConfig::default_buy_in_percentage_for_poker_phase2},
    {"rate_us_delay_since_first_launch", &AppConfig::rate_us_delay_since_first_launch},
    {"google_in_app_review_enabled", &AppConfig::google_in_app_review_enabled},
    {"num_poker_table_images", Taken{}},
};

constexpr std::string_view notLogged[] = {"google_play_app_key", "private_keychain_identifier"};

// Converts the text to the type of the field and stores it.
struct Assign {
    AppConfig& config;
    const std::string& text;

    void operator()(std::string AppConfig::* field) const { config.*field = text; }
    void operator()(int32_t AppConfig::* field) const { config.*field = Utils::stringToInt(text); }
    void operator()(int64_t AppConfig::* field) const { config.*field = Utils::stringToInt64(text); }
    void operator()(bool AppConfig::* field) const { config.*field = Utils::stringToBool(text); }
    void operator()(Flag flag) const { config.*flag.field = Utils::stringToInt(text) != 0; }
    void operator()(VersionRange range) const {
        if (config.isCurrentVersionInVersionRangeStr(text))
            config.*range.field = true;
    }
    void operator()(std::vector<ELanguage> AppConfig::* field) const {
        (config.*field).clear();
        std::ranges::transform(Utils::split(text, ','), std::back_inserter(config.*field), ELanguage_fromString);
    }
    void operator()(std::vector<std::string> AppConfig::* field) const {
        config.*field = Utils::split(Utils::toUpperCase(text), ',');
    }
    void operator()(Taken) const {}
};

std::unique_ptr<AppConfig>& installed() {
    static std::unique_ptr<AppConfig> instance;
    return instance;
}

} // namespace

AppConfig::AppConfig()
    : adminModeAllowed(ADMIN_MODE_ALLOWED), testModeEnabled(TEST_MODE_ENABLED), qaBuild(QA_BUILD),
      appVersionCode(Utils::appVersionToInt(engine::appVersion())), fileKey(ProtectedSettings::get("file_key")) {
    setScreenSizeRelatedConfigs();
}

AppConfig& AppConfig::Ins() {
    return installed() ? *installed() : GameSpecificAppConfig::initInstance();
}

void AppConfig::setInstance(std::unique_ptr<AppConfig> instance) {
    installed() = std::move(instance);
}

void AppConfig::load() {
    loadEnvConfig("base");
    loadEnvConfig(env);
}

void AppConfig::loadEnvConfig(const std::string& environment) {
    engine::log("loading config for enironment: %s", environment.c_str());
    const std::string edition = environment == "base" ? "" : Utils::intToString(app_id) + ".";
    const std::string text = engine::files::readText("appconfig." + edition + environment + ".ini");
    const bool parsed = IniFile::parse(text, [this](const std::string& key, const std::string& value) {
        const bool isSecret = std::ranges::find(notLogged, key) != std::end(notLogged);
        engine::log("ini load : (%s,%s)", key.c_str(), isSecret ? "..." : value.c_str());
        setValueForKey(key, value);
    });
    if (!parsed)
        engine::warn("error while parsing .ini file");
}

void AppConfig::setValueForKey(const std::string& key, const std::string& value) {
    const auto* setting = std::ranges::find(settings, key, &Setting::key);
    if (setting == std::end(settings))
        engine::log("AppConfig: unknown setting %s", key.c_str());
    else
        std::visit(Assign{*this, value}, setting->field);
    if (key == "server_unix_timestamp")
        serverTimestampSteadyMs = getSteadyClockTimeNowInMillis();
    defaultsOnlyFlag = false;
}

void AppConfig::onConfigFromServer(const std::map<std::string, std::string>& values) {
    for (const auto& [key, value] : values)
        setValueForKey(key, value);
    serverConfigReceived = true;

    // Save the values that are needed before the server responds, or by code that reads only preferences.
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    preferences.setMinUserIdForLimitingOfflineModeBuyin(min_user_id_for_limiting_offline_mode_buyin);
    preferences.setOfflineModeMaxBuyin(offline_mode_max_buyin);
    preferences.setStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, banned_locale_for_purchase);
    preferences.setStringForKey(GameUserPreferencesKeys::BANNED_SIM_COUNTRIES_FOR_PURCHASE,
                                banned_sim_countries_for_purchase);
    if (values.contains("play_age_signal_enabled_android"))
        preferences.setBoolForKey(GameUserPreferencesKeys::PLAY_AGE_SIGNAL_ENABLED_ANDROID,
                                  play_age_signal_enabled_android);

    SignalManager::onConfigUpdateFromServer();
}

void AppConfig::applyCachedServerConfig() {
    play_age_signal_enabled_android = GameUserPreferences::getInstance().getBoolForKey(
        GameUserPreferencesKeys::PLAY_AGE_SIGNAL_ENABLED_ANDROID, play_age_signal_enabled_android);
}

void AppConfig::setScreenSizeRelatedConfigs() {
    frameSize = engine::frameSize();
    screenSize = engine::visibleSize();
    engine::log("frameSize = %fx%f", frameSize.width, frameSize.height);
    useHighResAssets = frameSize.width == 500 || frameSize.width > 1200;
    heightScale = frameSize.height / 640;
    fontScale = std::min(std::pow(heightScale, 0.7f), 2.0f);
    halfFontScale = fontScale * 0.5f;
    highResAssetsFolder = "assets_highres/";
}
