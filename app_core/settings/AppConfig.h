#pragma once

#include "app_core/settings/EGameId.h"
#include "app_core/text/ELanguage.h"
#include "app_core/text/ENumericSystem.h"
#include "engine/core/Size.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class ZvRange;

// Text sizes on the screen.
enum class FontSize : int32_t { XSMALL = 0, SMALL = 1, MEDIUM = 2, LARGE = 3, XLARGE = 4 };

// The configuration of this edition of the app. Built-in values are overridden by two packaged INI files, and those by
// the server while the app runs. Main thread only: other threads need copies of the values.
class AppConfig {
public:
    AppConfig();
    virtual ~AppConfig() = default;
    AppConfig(const AppConfig&) = delete;
    AppConfig& operator=(const AppConfig&) = delete;

    // Creates and loads the configuration on first use.
    static AppConfig& Ins();
    static void setInstance(std::unique_ptr<AppConfig> instance);

    // Loads the base file, then the file for the environment that the base file names, such as "local".
    void load();
    void loadEnvConfig(const std::string& environment);
    // Unknown keys are ignored.
    virtual void setValueForKey(const std::string& key, const std::string& value);
    void onConfigFromServer(const std::map<std::string, std::string>& values);
    // Applies values from the server that the previous run saved and that are needed before the server responds.
    void applyCachedServerConfig();
    // Call it after the window size or the design size has changed.
    void setScreenSizeRelatedConfigs();

    // The server's time, or -1 while it is unknown. Changing the device's clock doesn't affect it.
    int64_t getCurrentServerTimeMs() const;
    int64_t getCurrentServerTimeSecs() const;
    int64_t getSteadyClockTimeNowInMillis() const;

    // The range is a string such as "100-141,142", with both ends included.
    bool isCurrentVersionInVersionRangeStr(const std::string& range) const;
    bool isCurrentVersionInZvRange(const std::vector<std::shared_ptr<ZvRange>>& ranges) const;

    // The main game of this edition.
    EGameId getMainGameId() const;
    int getOSType() const;
    bool isFacebookEnabled() const;
    int getNumberOfProfilePics() const;
    static bool unityAdsEnabled();
    bool isPlayAgeSignalEnabled() const;

    // Returns the country of the player's store account, or "UNKNOWN".
    static std::string getUserBillingLocale();
    static bool isPurchaseBannedInLocale();
    bool isUserAgreementAcceptanceRequired() const;

    void checkAndSetRunTimeAdmin(const std::string& typedCode);
    bool isAValidDevice() const;
    bool qaInterfaceEnabled() const;

    std::string getFontName(const std::string& name) const;
    float getAbsoluteFontSize(float points) const;
    float getAbsoluteFontSize(FontSize size) const;
    float getDefaultPad() const;

    // Build options, and values that the code sets.
    bool adminModeAllowed;
    bool runTimeAdmin = false;
    bool testModeEnabled;
    bool qaBuild;
    ENumericSystem numericSystem = ENumericSystem::INTERNATIONAL;
    std::string highResAssetsFolder;
    // For example, 142 for version "1.4.2".
    int32_t appVersionCode = 0;
    int32_t minUserNameLength = 3;
    int32_t maxUserNameLength = 15;
    bool serverConfigReceived = false;
    bool defaultsOnlyFlag = false;
    int32_t friendRequestLimitPerSession = 10;
    int32_t maxFriends = 50;
    int64_t minCoinBalanceToPlay = 1000;
    int64_t entryBonusAmount = 150000;
    int32_t tableImageCount = 5;
    // The key of the encrypted files.
    std::string fileKey;

    // The view. screenSize is in design units, in which nodes are positioned; frameSize is in pixels.
    engine::Size screenSize;
    engine::Size frameSize;
    float fontScale = 1;
    float halfFontScale = 0.5f;
    float heightScale = 1;
    bool useHighResAssets = false;

    // The fields from here on have the same names as their keys in the INI files and in the server's response.
    std::string env;
    int32_t app_id = -1;
    std::string google_play_app_key;
    std::string google_playstore_url;
    std::string appstore_url;
    std::string private_keychain_identifier;
    int32_t min_appversion_prompt = 0;
    int32_t min_appversion_forceupdate = 0;
    std::vector<ELanguage> supported_languages;
    bool qa_interface_enabled = false;
    bool mbs_flag = false;

    // The game servers: local ones inside the app, and remote ones.
    bool ping_enabled = false;
    int32_t protocol_major_version = 0;
    int32_t protocol_minor_version = 0;
    std::string local_poker_server_ip;
    int32_t local_poker_server_port = 0;
    std::string remote_poker_server_ip;
    int32_t remote_poker_server_port = 0;
    std::string remote_poker_server_ip2;
    int32_t remote_poker_server_port2 = 0;
    std::string remote_poker_server_ip3;
    int32_t remote_poker_server_port3 = 0;
    std::string local_sitngo_server_ip;
    int32_t local_sitngo_server_port = 0;
    std::string remote_sitngo_server_ip;
    int32_t remote_sitngo_server_port = 0;
    std::string remote_sitngo_server_ip2;
    int32_t remote_sitngo_server_port2 = 0;
    std::string remote_sitngo_server_ip3;
    int32_t remote_sitngo_server_port3 = 0;
    std::string local_blackjack_server_ip;
    int32_t local_blackjack_server_port = 0;
    std::string remote_blackjack_server_ip;
    int32_t remote_blackjack_server_port = 0;
    std::string local_teenpatti_server_ip;
    int32_t local_teenpatti_server_port = 0;
    std::string remote_teenpatti_server_ip;
    int32_t remote_teenpatti_server_port = 0;
    std::string local_variations_server_ip;
    int32_t local_variations_server_port = 0;
    std::string remote_variations_server_ip;
    int32_t remote_variations_server_port = 0;
    std::string local_chaadar_server_ip;
    int32_t local_chaadar_server_port = 0;
    std::string remote_chaadar_server_ip;
    int32_t remote_chaadar_server_port = 0;

    // The backend and its content.
    std::string rest_server_base_url;
    bool rest_calls_enabled = false;
    int32_t rest_401_max_retries = 4;
    // Milliseconds since 1970.
    int64_t server_unix_timestamp = -1;
    std::string table_bg_asset_url_prefix;
    std::string cdn_other_assets_url_prefix;
    std::string cdn_base_url_v2;
    int64_t asset_cleanup_force_time = -1;

    // Advertisements.
    bool banner_ads_enabled = false;
    bool interstitial_ads_enabled = false;
    bool admob_interstitial_enabled = false;
    bool unity_interstitial_enabled = false;
    bool admob_rewarded_ad_enabled = false;
    bool unity_rewarded_ad_enabled = false;
    bool rewarded_videos_enabledv2 = false;
    int64_t rewarded_video_amount = 1000;

    // Purchases and buy-ins.
    std::string banned_locale_for_purchase;
    std::string banned_sim_countries_for_purchase;
    bool purchase_banned_for_user = false;
    int64_t max_buy_in_amount = 0;
    int64_t min_user_id_for_limiting_offline_mode_buyin = -1;
    int64_t offline_mode_max_buyin = -1;
    // Where the buy-in slider starts, in percent of its length: for new players, and for those who have visited the
    // lobby often.
    int64_t default_buy_in_percentage_for_poker_phase1 = 30;
    int64_t default_buy_in_percentage_for_poker_phase2 = 60;

    // Features and popups. Times are in Unix seconds, intervals in seconds.
    std::string android_whats_app_deep_link_text;
    std::string referral_message_game_name;
    std::string telegram_channel_link;
    std::string facebook_prefix_for_app = "v2_";
    bool ranking_enabled = false;
    bool inbox_feature_enabled = false;
    bool battlepass_feature_enabled = false;
    int64_t festive_bonus_time_start_secs = -1;
    int64_t festive_bonus_time_end_secs = -1;
    bool festive_bonus_enabled = false;
    int64_t festive_bonus_chip_amount = 0;
    std::string festive_bonus_title = "Festive Bonus";
    std::string festive_bonus_subtitle = "Here's your festive bonus";
    bool feed_back_form_enabled = false;
    int64_t feed_back_form_version = -1;
    std::string feed_back_form_url;
    int64_t cool_down_period_between_two_vip_purchase_popup = -1;
    int64_t cool_down_period_between_two_starter_pack_purchase_popup = -1;
    int64_t blackjack_promo_popup_interval = -1;
    int64_t rate_us_delay_since_first_launch = -1;
    bool google_in_app_review_enabled = false;

    // Consent and age.
    std::vector<std::string> locales_on_which_to_show_user_agreement;
    std::string user_agreement_url = "https://example.com/useragreement.html#useragreement";
    std::string privacy_policy_url = "https://example.com/useragreement.html#privacypolicy";
    std::string disclaimer_url = "https://example.com/disclaimer.html";
    bool play_age_signal_enabled_android = false;
    bool apple_declared_age_range_enabled_ios = false;

private:
    // The value of TimeUtils::steadyNow(), in milliseconds, when server_unix_timestamp was received.
    int64_t serverTimestampSteadyMs = -1;
};
