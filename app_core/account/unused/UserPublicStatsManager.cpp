/*
 * Fetches players' public statistics from the server and keeps the latest collection by user id. A
 * refresh asks the player's state whether one is due and sends a request, whose reply is stored,
 * recorded in the state and announced by a signal. States and collections are separate maps, so a
 * failed request leaves the old collection in place.
 */
#include "app_core/account/unused/UserPublicStatsManager.h"

#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t refreshMs = 10 * 1000;

} // namespace

UserPublicStatsManager& UserPublicStatsManager::getInstance() {
    static UserPublicStatsManager instance;
    return instance;
}

void UserPublicStatsManager::initDataStateIfNeeded(int64_t userId) {
    // try_emplace does nothing if the player already has a state, so repeated calls don't reset
    // it.
    states.try_emplace(userId, RestAPIDataState::USER_PUBLIC_STATS, refreshMs);
}

RestAPIDataState& UserPublicStatsManager::getDataState(int64_t userId) {
    initDataStateIfNeeded(userId);
    return states.at(userId);
}

void UserPublicStatsManager::refreshStatsForUserIfNeeded(int64_t userId) {
    // Don't mark the state as fetching, so that screens keep showing the old statistics.
    if (getDataState(userId).refreshNeeded())
        fetchUserStats(userId);
}

void UserPublicStatsManager::fetchUserStats(int64_t userId) {
    restGet("fetchUserStats", Utils::string_format("/user/%ld/userKeyValueData/publicStats", userId), {},
            [this, userId](const rapidjson::Document& document, bool success) {
                OnUserStatsFromServer(userId, document, success);
            });
}

void UserPublicStatsManager::OnUserStatsFromServer(int64_t userId, const rapidjson::Document& document, bool success) {
    RestAPIDataState& state = getDataState(userId);
    const auto collection =
        success && document.IsObject() ? UserKeyValueDataCollection::createFromJsonObject(document) : nullptr;
    // Null here means a failed request, a document that isn't an object, or an object without the
    // list.
    if (!collection) {
        state.errorOccurred();
        return;
    }
    // Store the collection and update the state before the signal, so that its listeners find the
    // new statistics.
    collections[userId] = collection;
    state.successFullyFetched();
    SignalManager::onUserPublicStatsFromServer(userId, state);
}

std::shared_ptr<UserKeyValueDataCollection> UserPublicStatsManager::getUKVCollectionForUserId(int64_t userId) const {
    const auto found = collections.find(userId);
    return found == collections.end() ? nullptr : found->second;
}
