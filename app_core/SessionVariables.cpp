/*
 * Keeps counters that live as long as the process: the session's start time, and the number of
 * friend requests in a time window. Both the counting and the limit check first drop an expired
 * window, so no timer is needed.
 */
#include "app_core/SessionVariables.h"

#include "app_core/AppConfig.h"
#include "app_core/Utils.h"

namespace {

// In seconds.
constexpr int64_t friendRequestWindow = 1800;

} // namespace

// The clock starts at the first getInstance call and restarts with onSessionStart.
SessionVariables::SessionVariables() : sessionStart(Utils::getTimeInSecs()) {}

SessionVariables& SessionVariables::getInstance() {
    static SessionVariables instance;
    return instance;
}

void SessionVariables::onSessionStart() {
    sessionStart = Utils::getTimeInSecs();
}

int64_t SessionVariables::getSessionLength() const {
    return Utils::getTimeInSecs() - sessionStart;
}

void SessionVariables::resetFriendRequestLimitIfNeeded() {
    const int64_t now = Utils::getTimeInSecs();
    // The window includes its last second. One that starts at 10000 still counts at 11800 and is
    // replaced at 11801.
    if (friendRequestWindowStart >= now - friendRequestWindow)
        return;
    friendRequestsSent = 0;
    friendRequestWindowStart = now;
}

void SessionVariables::incrementFriendReuestsSent() {
    // The reset must come first, or this request would be counted in the old window and then
    // wiped.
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

// Missing: the watch over the connection.
void SessionVariables::update(float) {}
