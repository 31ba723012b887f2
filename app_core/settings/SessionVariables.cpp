/*
 * Keeps counters and flags in memory and watches the internet connection. Creating the instance
 * registers update() with the scheduler, so monitoring begins with the first call of
 * getInstance(). The functions for friend requests share one window: each lets it expire first if
 * it is over, and only then uses the number.
 */
#include "app_core/settings/SessionVariables.h"

#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/TokenBucket.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/PlatformUtilities.h"
#include "engine/actions/Scheduler.h"

namespace {

// Friend requests are limited within this many seconds.
constexpr int64_t friendRequestWindow = 1800;
// Minimum times between two checks of the internet connection, in microseconds. The longer one decides.
constexpr int64_t timeBetweenTries = 1'000'000;
constexpr int64_t timeBetweenPolls = 3'000'000;

} // namespace

SessionVariables::SessionVariables()
    : sessionStart(TimeUtils::steadySecs()), connectivityTries(std::make_shared<TokenBucket>(timeBetweenTries, 1)),
      connectivityPolls(std::make_shared<TokenBucket>(timeBetweenPolls, 1)) {
    engine::scheduler().add(this, [this](float dt) { update(dt); });
}

SessionVariables& SessionVariables::getInstance() {
    static SessionVariables instance;
    return instance;
}

// Restarts only the clock. The number of friend requests and the flags carry over to the new
// session.
void SessionVariables::onSessionStart() {
    sessionStart = TimeUtils::steadySecs();
}

int64_t SessionVariables::getSessionLength() const {
    return TimeUtils::steadySecs() - sessionStart;
}

// A new window begins with the first call after the old one is over, not at fixed times. If a
// window began at 1000, a call at 2800 still belongs to it, but a call at 2801 sets the number to
// 0 and begins the next one.
void SessionVariables::resetFriendRequestLimitIfNeeded() {
    const int64_t now = TimeUtils::steadySecs();
    if (friendRequestWindowStart >= now - friendRequestWindow)
        return;
    friendRequestsSent = 0;
    friendRequestWindowStart = now;
}

void SessionVariables::incrementFriendReuestsSent() {
    // This must come before the increment. Otherwise the request would be added to an expired
    // number and be lost at the next reset.
    resetFriendRequestLimitIfNeeded();
    ++friendRequestsSent;
}

bool SessionVariables::hasReachedFriendRequestLimit() {
    resetFriendRequestLimitIfNeeded();
    return friendRequestsSent > AppConfig::Ins().friendRequestLimitPerSession;
}

int64_t SessionVariables::getInt64ForKey(const std::string& key, bool defaultValue) const {
    const auto found = sessionNumbers.find(key);
    return found == sessionNumbers.end() ? defaultValue : found->second;
}

void SessionVariables::update(float) {
    // The second bucket is only asked if the first one has granted its token.
    if (!connectivityTries->consume(1) || !connectivityPolls->consume(1))
        return;
    const bool connectedNow = PlatformUtilities::isConnectedToInternet();
    const bool changed = connectedNow != connected;
    connected = connectedNow;
    // The first check only records the current state.
    if (changed && connectivityKnown)
        SignalManager::OnInternetConnectionStateChanged(connected);
    connectivityKnown = true;
}
