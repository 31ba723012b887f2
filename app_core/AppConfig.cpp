/*
 * Holds the one application-wide configuration object and answers most questions about it with
 * constants. Callers reach it through Ins(), which serves what setInstance() put in the holder, or
 * turns to the game-specific class while the holder is empty. The loading and server hooks have
 * empty bodies, so calling them changes no value.
 */
#include "app_core/AppConfig.h"

#include "app_core/GameSpecificAppConfig.h"

// Missing: the files, the server's values and most answers.

namespace {

// A static inside a function is built on first use, so the holder is ready even for a caller that
// runs during static initialisation.
std::unique_ptr<AppConfig>& installed() {
    static std::unique_ptr<AppConfig> instance;
    return instance;
}

} // namespace

AppConfig::AppConfig() : adminModeAllowed(false), testModeEnabled(false), qaBuild(false) {}

AppConfig& AppConfig::Ins() {
    return installed() ? *installed() : GameSpecificAppConfig::initInstance();
}
// Destroys the previous object, so a reference obtained from Ins() earlier must not be used
// afterwards. Passing null empties the holder and sends Ins() back to initInstance().
void AppConfig::setInstance(std::unique_ptr<AppConfig> instance) {
    installed() = std::move(instance);
}
void AppConfig::load() {}
void AppConfig::loadEnvConfig(const std::string&) {}
void AppConfig::setValueForKey(const std::string&, const std::string&) {}
void AppConfig::onConfigFromServer(const std::map<std::string, std::string>&) {}
void AppConfig::applyCachedServerConfig() {}
void AppConfig::setScreenSizeRelatedConfigs() {}
int64_t AppConfig::getCurrentServerTimeMs() const {
    return -1;
}
int64_t AppConfig::getCurrentServerTimeSecs() const {
    return -1;
}
int64_t AppConfig::getSteadyClockTimeNowInMillis() const {
    return 0;
}
bool AppConfig::isCurrentVersionInVersionRangeStr(const std::string&) const {
    return false;
}
bool AppConfig::isCurrentVersionInZvRange(const std::vector<std::shared_ptr<ZvRange>>&) const {
    return false;
}
EGameId AppConfig::getMainGameId() const {
    return EGameId::POKER;
}
int AppConfig::getOSType() const {
    return 1;
}
bool AppConfig::isFacebookEnabled() const {
    return true;
}
int AppConfig::getNumberOfProfilePics() const {
    return 80;
}
bool AppConfig::unityAdsEnabled() {
    return false;
}
bool AppConfig::isPlayAgeSignalEnabled() const {
    return play_age_signal_enabled_android;
}
std::string AppConfig::getUserBillingLocale() {
    return "UNKNOWN";
}
bool AppConfig::isPurchaseBannedInLocale() {
    return false;
}
bool AppConfig::isUserAgreementAcceptanceRequired() const {
    return false;
}
void AppConfig::checkAndSetRunTimeAdmin(const std::string&) {}
bool AppConfig::isAValidDevice() const {
    return false;
}
bool AppConfig::qaInterfaceEnabled() const {
    return false;
}
// Expects the bare name without folder or extension: "Bold" gives "fonts/Bold.ttf".
std::string AppConfig::getFontName(const std::string& name) const {
    return "fonts/" + name + ".ttf";
}
// Scales linearly: 12 points at a fontScale of 1.5 give 18.
float AppConfig::getAbsoluteFontSize(float points) const {
    return points * fontScale;
}
float AppConfig::getAbsoluteFontSize(FontSize) const {
    return 0;
}
float AppConfig::getDefaultPad() const {
    return 0;
}
