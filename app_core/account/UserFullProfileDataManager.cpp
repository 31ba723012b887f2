#include "app_core/account/UserFullProfileDataManager.h"

#include "app_core/account/User.h"
#include "app_core/account/UserSocialStats.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/http/RestGet.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t refreshMs = 60 * 1000;

} // namespace

UserFullProfileDataManager& UserFullProfileDataManager::getInstance() {
    static UserFullProfileDataManager instance;
    return instance;
}

void UserFullProfileDataManager::checkAndRefreshData(int64_t userId) {
    initDataStateIfRequired(userId);
    RestAPIDataState& state = *states.at(userId);
    if (!state.refreshNeeded())
        return;
    state.onDataFetchStart();
    fetchUserFullProfileData(userId);
}

bool UserFullProfileDataManager::hasFailed() const {
    return std::ranges::any_of(states, [](const auto& entry) { return entry.second->didErrorOccur(); });
}

void UserFullProfileDataManager::refreshFailed() {
    for (const auto& [userId, state] : states) {
        if (!state->didErrorOccur())
            continue;
        state->onDataFetchStart();
        fetchUserFullProfileData(userId);
    }
}

std::shared_ptr<RestAPIDataState> UserFullProfileDataManager::getDataState(int64_t userId) const {
    const auto found = states.find(userId);
    return found == states.end() ? nullptr : found->second;
}

std::shared_ptr<UserFullProfileInfoResponse> UserFullProfileDataManager::getUserFullProfile(int64_t userId) const {
    const auto found = profiles.find(userId);
    return found == profiles.end() ? nullptr : found->second;
}

int64_t UserFullProfileDataManager::getNumLikes(int64_t userId) const {
    const auto profile = getUserFullProfile(userId);
    return profile && profile->userSocialStats ? profile->userSocialStats->getNumberOfGameLikes() : 0;
}

int64_t UserFullProfileDataManager::getNumFriends(int64_t userId) const {
    const auto profile = getUserFullProfile(userId);
    return profile && profile->userSocialStats ? profile->userSocialStats->getNumberOfriends() : 0;
}

std::shared_ptr<UserCurrency> UserFullProfileDataManager::getUserCurrency(int64_t userId, ECurrency currency) const {
    const auto profile = getUserFullProfile(userId);
    return profile ? profile->getUserCurrency(userId, currency) : nullptr;
}

std::vector<int32_t> UserFullProfileDataManager::getUserCollectableIDs(int64_t userId, ECollectableTypeV2 type) const {
    std::vector<int32_t> ids;
    if (const auto profile = getUserFullProfile(userId))
        for (const auto& owned : profile->userCollectablesV2) {
            const auto entry = UserCollectableManagerV2::getInstance().getCollectableById(owned->collectableId);
            if (entry && entry->type == type)
                ids.push_back(owned->collectableId);
        }
    return ids;
}

bool UserFullProfileDataManager::setUserFullProfile(const std::shared_ptr<UserFullProfileInfoResponse>& profile) {
    if (!profile || !profile->user || profile->user->getUserId() < 1)
        return false;
    profiles[profile->user->getUserId()] = profile;
    return true;
}

void UserFullProfileDataManager::initDataStateIfRequired(int64_t userId) {
    auto& state = states[userId];
    if (!state)
        state = std::make_shared<RestAPIDataState>(RestAPIDataState::USER_FULL_PROFILE, refreshMs);
}

void UserFullProfileDataManager::fetchUserFullProfileData(int64_t userId) {
    URLParams params;
    params.addParam("ofUserId", std::to_string(userId));
    restGet("fetchUserFullProfileData", "/users/profile/getFullProfileInfo", params,
            [this, userId](const rapidjson::Document& document, bool success) {
                onUserFullProfileFromServer(document, success, userId);
            });
}

void UserFullProfileDataManager::onUserFullProfileFromServer(const rapidjson::Document& document, bool success,
                                                             int64_t userId) {
    initDataStateIfRequired(userId);
    const auto profile = success ? UserFullProfileInfoResponse::createFromJsonObject(document) : nullptr;
    // If the server sent another player's profile, keep it, but report an error for the one requested.
    if (setUserFullProfile(profile) && profile->user->getUserId() == userId)
        states.at(userId)->successFullyFetched();
    else
        states.at(userId)->errorOccurred();
}
