/*
 * Answers questions about the running app from the configuration fields, the stored preferences
 * and the device: the server's time, whether the running version is in a range, the main game, the
 * billing country and font sizes. The server's time is calculated from two fields, a server
 * timestamp and the steady clock reading that belongs to it. The QA check feeds back into that
 * clock, because qaInterfaceEnabled() decides whether the debugging shift is added. Apart from
 * checkAndSetRunTimeAdmin(), the methods leave the configuration unchanged.
 */
#include "app_core/content/ZvRange.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "engine/device/Device.h"

namespace {

// The number of this platform in requests to the server, and in the lists of platforms that have a feature.
constexpr int osType = 1;
constexpr int profilePictures = 80;

// Font sizes in points, indexed by FontSize.
constexpr float fontSizes[] = {15, 24, 28, 34, 40};

int runningVersion() {
    return Utils::appVersionToInt(engine::appVersion());
}

template <typename T>
bool contains(const std::vector<T>& list, const T& value) {
    return std::ranges::find(list, value) != list.end();
}

} // namespace

int64_t AppConfig::getSteadyClockTimeNowInMillis() const {
    return TimeUtils::steadyNow() / 1000;
}

// Adds the steady time that has passed since the timestamp was recorded, so changing the device's
// clock doesn't move the result. A timestamp of 1000000 recorded at steady time 5000 gives 1003000
// when the steady clock reads 8000. Returns -1 while either field is negative.
int64_t AppConfig::getCurrentServerTimeMs() const {
    if (server_unix_timestamp < 0 || serverTimestampSteadyMs < 0)
        return -1;
    const int64_t now = server_unix_timestamp + getSteadyClockTimeNowInMillis() - serverTimestampSteadyMs;
    // The shift is stored in seconds, hence the factor.
    return qaInterfaceEnabled() ? now + GameUserPreferences::getInstance().getDebuggingServerTimeShift() * 1000 : now;
}

int64_t AppConfig::getCurrentServerTimeSecs() const {
    const int64_t now = getCurrentServerTimeMs();
    return now > 0 ? now / 1000 : -1;
}

// Takes single versions and inclusive ranges, separated by commas: "100,205-210" matches 100 and
// 205 to 210. An empty item, or one with a hyphen that doesn't split into exactly two parts,
// matches nothing.
bool AppConfig::isCurrentVersionInVersionRangeStr(const std::string& range) const {
    const int current = runningVersion();
    return std::ranges::any_of(Utils::split(range, ','), [&](const std::string& item) {
        if (item.find('-') == std::string::npos)
            return !item.empty() && Utils::stringToInt(item) == current;
        const std::vector<std::string> ends = Utils::split(item, '-');
        return ends.size() == 2 && Utils::stringToInt(ends[0]) <= current && current <= Utils::stringToInt(ends[1]);
    });
}

// Both ends are inclusive. Null entries are skipped, and an empty list matches no version.
bool AppConfig::isCurrentVersionInZvRange(const std::vector<std::shared_ptr<ZvRange>>& ranges) const {
    const int current = runningVersion();
    return std::ranges::any_of(ranges, [&](const std::shared_ptr<ZvRange>& range) {
        return range && range->rangeStart <= current && current <= range->rangeEnd;
    });
}

bool isTeenPattiEdition() {
    return AppConfig::Ins().app_id == Editions::teenPatti;
}

bool isBlackjackEdition() {
    return AppConfig::Ins().app_id == Editions::blackjack;
}

EGameId AppConfig::getMainGameId() const {
    switch (app_id) {
    case Editions::teenPatti:
        return EGameId::TEENPATTI;
    case Editions::blackjack:
        return EGameId::BLACKJACK;
    default:
        // Both poker editions end up here, as does an unknown app_id.
        return EGameId::POKER;
    }
}

int AppConfig::getOSType() const {
    return osType;
}

bool AppConfig::isFacebookEnabled() const {
    return true;
}

int AppConfig::getNumberOfProfilePics() const {
    return profilePictures;
}

bool AppConfig::unityAdsEnabled() {
    return Ins().unity_rewarded_ad_enabled || Ins().unity_interstitial_enabled;
}

bool AppConfig::isPlayAgeSignalEnabled() const {
    return play_age_signal_enabled_android;
}

// A stored locale takes precedence over the one from the platform.
std::string AppConfig::getUserBillingLocale() {
    std::string locale = Utils::toUpperCase(
        GameUserPreferences::getInstance().getStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, ""));
    if (locale.empty())
        locale = PlatformUtilities::getBillingCountryLocale();
    return locale.empty() ? "UNKNOWN" : locale;
}

bool AppConfig::isPurchaseBannedInLocale() {
    const std::string banned =
        GameUserPreferences::getInstance().getStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, "");
    return contains(Utils::split(banned, ','), getUserBillingLocale());
}

// "NONE" wins over every other entry. Otherwise the agreement is required in case of doubt: when
// the country is unknown or the list is empty. The country comes straight from the platform, so a
// stored billing locale has no influence here.
bool AppConfig::isUserAgreementAcceptanceRequired() const {
    const std::vector<std::string>& locales = locales_on_which_to_show_user_agreement;
    // T is given explicitly, because the list and the literal would lead to two different types.
    if (contains<std::string>(locales, "NONE"))
        return false;
    const std::string country = PlatformUtilities::getBillingCountryLocale();
    return country.empty() || locales.empty() || contains<std::string>(locales, "ALL") || contains(locales, country);
}

// A wrong code leaves runTimeAdmin as it was, so it doesn't end a mode that is already on.
void AppConfig::checkAndSetRunTimeAdmin(const std::string& typedCode) {
    // If no access code for administrators is configured, every input is rejected.
    if (adminModeAllowed && !typedCode.empty() && typedCode == ProtectedSettings::get("admin_access_code"))
        runTimeAdmin = true;
}

bool AppConfig::isAValidDevice() const {
    const std::string device = PlatformUtilities::getDeviceId1();
    // Without the check for an empty ID, an empty item in the list could match a device whose ID
    // is unknown.
    return !device.empty() && contains(Utils::split(ProtectedSettings::get("qa_device_ids"), ','), device);
}

// The two flags come first, so the device ID is looked up only if both are set.
bool AppConfig::qaInterfaceEnabled() const {
    return qaBuild && qa_interface_enabled && isAValidDevice();
}

std::string AppConfig::getFontName(const std::string& name) const {
    return "fonts/" + name + ".ttf";
}

float AppConfig::getAbsoluteFontSize(float points) const {
    return points * fontScale;
}

// A new FontSize needs an entry at the same position in fontSizes. The value 1 selects 24 points,
// which a fontScale of 1.5 turns into 36.
float AppConfig::getAbsoluteFontSize(FontSize size) const {
    return getAbsoluteFontSize(fontSizes[static_cast<size_t>(size)]);
}

// The pad is 5 on a frame 320 high and grows with the height: 640 gives 10.
float AppConfig::getDefaultPad() const {
    return frameSize.height * 5 / 320;
}
