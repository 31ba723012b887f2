/*
 * Presents an empty collection of collectables, both for the catalogue and for every user. Adding,
 * fetching, invalidating and syncing change nothing, and no server answer is read, so the getters
 * give the same result whatever was called before. Callers mainly need to know which getters
 * return a null pointer and which return an empty value.
 */
#include "app_core/UserCollectableManagerV2.h"

// Missing: everything.

UserCollectableManagerV2& UserCollectableManagerV2::getInstance() {
    // Created on the first call; C++ guarantees that this happens once even if several threads
    // arrive together.
    static UserCollectableManagerV2 instance;
    return instance;
}

UserCollectableManagerV2::UserCollectableManagerV2() = default;

void UserCollectableManagerV2::initSignalsAndCallbacks() {}

void UserCollectableManagerV2::parseCDNConfigJsonFile() {}

void UserCollectableManagerV2::refreshCollectablesIfNeeded() {}

void UserCollectableManagerV2::fetchCollectables() {}

void UserCollectableManagerV2::OnCollectablesFromServer(const rapidjson::Document&, bool) {}

// The result is a null pointer and not a pointer to an empty list, so check it before looping over
// it.
std::shared_ptr<UserCollectableManagerV2::Collectables> UserCollectableManagerV2::getCollectables() const {
    return {};
}

// Returned by value, so unlike getCollectables the result needs no null check.
UserCollectableManagerV2::Collectables UserCollectableManagerV2::getCollectablesOfType(ECollectableTypeV2) const {
    return {};
}

// Null for every id, which callers have to treat as not found.
std::shared_ptr<CollectableV2> UserCollectableManagerV2::getCollectableById(int32_t) const {
    return {};
}

void UserCollectableManagerV2::invalidateAllCollectables() {}

void UserCollectableManagerV2::addOrUpdateCollectableInVector(const std::shared_ptr<CollectableV2>&) {}

void UserCollectableManagerV2::addOrUpdateCollectableLink(const std::shared_ptr<CollectableLinkV2>&) {}

// Null for every user, as with getCollectables.
std::shared_ptr<UserCollectableManagerV2::UserCollectables>
UserCollectableManagerV2::getUserCollectables(int64_t) const {
    return {};
}

// Null whatever the user and the id.
std::shared_ptr<UserCollectableV2> UserCollectableManagerV2::getUserCollectableById(int64_t, int32_t) const {
    return {};
}

// A default value that belongs to the caller; changing it affects nothing here.
UserCollectableManagerV2::UserCollectables
UserCollectableManagerV2::getUserCollectablesOfType(int64_t, ECollectableTypeV2) const {
    return {};
}

void UserCollectableManagerV2::addUserCollectable(int64_t, const std::shared_ptr<UserCollectableV2>&) {}

void UserCollectableManagerV2::invalidateUserCollectables(int64_t) {}

void UserCollectableManagerV2::clearUserCollectables(int64_t) {}

void UserCollectableManagerV2::refreshUserCollectablesIfNeeded(int64_t) {}

void UserCollectableManagerV2::fetchUserCollectables(int64_t) {}

void UserCollectableManagerV2::OnUserCollectablesFromServer(const rapidjson::Document&, bool, int64_t) {}

void UserCollectableManagerV2::addMyUserCollectable(int32_t, bool, bool) {}

void UserCollectableManagerV2::addMyUserCollectable(int32_t, int64_t, bool) {}

void UserCollectableManagerV2::addUserCollectable(int64_t, int32_t, bool, int64_t, bool) {}

void UserCollectableManagerV2::addUserCollectableToServer(int32_t, int64_t, ECurrencySource, bool) {}

void UserCollectableManagerV2::OnUserCollectableAddedToServer(const rapidjson::Document&, bool) {}

void UserCollectableManagerV2::savePendingSyncInFutureEvent(int32_t, int64_t, ECurrencySource) {}

void UserCollectableManagerV2::trySyncingPendingSyncInFutureEvent() {}

void UserCollectableManagerV2::clearSavedPendingSyncInFutureEvent(int32_t, int64_t, ECurrencySource) {}

void UserCollectableManagerV2::addCollectableIDToPendingAnimation(int32_t) {}

// An empty list, so a loop over the pending animations simply doesn't run.
std::vector<int32_t> UserCollectableManagerV2::getCollectableIdsForAnimaton() const {
    return {};
}

void UserCollectableManagerV2::deleteCollectableIDFromPendingAnimation(int32_t) {}
