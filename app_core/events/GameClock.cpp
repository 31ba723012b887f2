#include "app_core/events/GameClock.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Core.h"

namespace {

// Players don't pause for ten years. If a stored period is older than that, the clock was behind when it was saved, for
// instance at the first start, or it's far ahead now.
constexpr int64_t longestPause = int64_t{10} * 365 * 24 * 60 * 60;

} // namespace

int64_t GameClock::now() {
    return nowMs() / 1000;
}

int64_t GameClock::nowMs() {
    return isServerTimeKnown() ? AppConfig::Ins().getCurrentServerTimeMs() : engine::clock().wallMicros() / 1000;
}

bool GameClock::isServerTimeKnown() {
    return AppConfig::Ins().getCurrentServerTimeMs() > 0;
}

int64_t GameClock::secondsSince(int64_t moment) {
    return std::max<int64_t>(now() - std::max<int64_t>(moment, 0), 0);
}

int64_t GameClock::getMoment(std::string_view key, int64_t fallback) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    int64_t moment = preferences.getInt64ForKey(key, fallback);
    if (mend(moment))
        preferences.setInt64ForKey(key, moment);
    return moment;
}

void GameClock::setMomentToNow(std::string_view key) {
    GameUserPreferences::Inst().setInt64ForKey(key, now());
}

bool GameClock::mend(int64_t& moment) {
    if (!isServerTimeKnown() || moment <= now())
        return false;
    moment = now();
    return true;
}

int64_t GameClock::getLastPeriod(std::string_view key, int64_t running, int64_t length) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t noted = preferences.getInt64ForKey(key, -1);
    if (!isServerTimeKnown())
        return noted;
    const std::string asideKey = std::string(key) + "_ASIDE";
    const int64_t aside = preferences.getInt64ForKey(asideKey, -1);
    if (noted - running > length) {
        // The clock was ahead then, or it's behind now. The next period shows which.
        const int64_t last = aside <= running && running - aside <= longestPause ? aside : -1;
        preferences.setInt64ForKey(asideKey, noted);
        preferences.setInt64ForKey(key, last);
        return last;
    }
    if (aside <= noted || running <= noted) {
        if (running - noted <= longestPause)
            return noted;
        preferences.setInt64ForKey(asideKey, noted);
        return -1;
    }
    preferences.setInt64ForKey(asideKey, -1);
    if (aside - running >= length)
        return noted;
    preferences.setInt64ForKey(key, aside);
    return aside;
}
