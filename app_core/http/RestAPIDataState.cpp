/*
 * Keeps the times and flags that tell how fresh fetched data is. After onDataFetchStart(), either
 * successFullyFetched() or errorOccurred() has to follow: until then refreshNeeded() returns
 * false, unless the state is marked invalid.
 */
#include "app_core/http/RestAPIDataState.h"

#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"

bool RestAPIDataState::refreshNeeded() const {
    if (isInvalid)
        return true;
    if (isFetching)
        return false;
    // With an interval of 1000, data fetched at 5000 is still fresh at 6000 and needs a refresh
    // from 6001.
    return lastFetchTimeMs == 0 || TimeUtils::steadyNow() / 1000 - lastFetchTimeMs > refreshIntervalMs;
}

bool RestAPIDataState::isDataReady() const {
    return !hasError && !isInvalid && !isFetching && lastFetchTimeMs != 0;
}

void RestAPIDataState::onDataFetchStart() {
    isInvalid = false;
    isFetching = true;
    hasError = false;
    lastTryTimeMs = TimeUtils::steadyNow() / 1000;
}

void RestAPIDataState::successFullyFetched() {
    isInvalid = false;
    isFetching = false;
    hasError = false;
    lastFetchTimeMs = TimeUtils::steadyNow() / 1000;
    announce();
}

void RestAPIDataState::errorOccurred() {
    // lastFetchTimeMs keeps the last success, so if that is too old or missing, refreshNeeded()
    // returns true again right after the failure.
    isFetching = false;
    hasError = true;
    announce();
}

void RestAPIDataState::updateTimeStampOnDataChange() {
    lastFetchTimeMs = TimeUtils::steadyNow() / 1000;
    announce();
}

bool RestAPIDataState::isEquel(const RestAPIDataState& other) const {
    return lastFetchTimeMs == other.lastFetchTimeMs && hasError == other.hasError && isInvalid == other.isInvalid;
}

std::string RestAPIDataState::getUserData(const std::string& key) const {
    const auto found = userData.find(key);
    return found == userData.end() ? "" : found->second;
}

// Sends a copy, because a listener may change or replace this state.
void RestAPIDataState::announce() const {
    SignalManager::onRestServerDataChange(RestAPIDataState(*this));
}
