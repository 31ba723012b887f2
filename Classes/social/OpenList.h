#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/TimeUtils.h"
#include "engine/actions/Actions.h"
#include "engine/nodes/Node.h"

enum class EListStatus : int32_t {
    KNOWN,
    BEING_FETCHED,
    FAILED,
};

// Returns what to show of a list of friends or friend requests, or nothing if that doesn't change now. An empty list
// may be out of date: the player may have just accepted a friend request, or have signed in on a new phone, and the
// server doesn't know yet who they are.
inline std::optional<EListStatus> listStatus(const RestAPIDataState& state, bool isEmpty) {
    const UserDetailManager* player = UserDetailManager::inst();
    // Don't wait for the first registration, since nothing updates the list if that fails.
    const bool isPlayerKnown = !player || player->getUserId() < 1 || player->isKnownToServer();
    if (isEmpty ? state.isDataReady() && isPlayerKnown : state.hasCome())
        return EListStatus::KNOWN;
    if (state.isFetching || (!isPlayerKnown && player->isBeingUpdated()))
        return EListStatus::BEING_FETCHED;
    if (state.didErrorOccur() || !isPlayerKnown)
        return EListStatus::FAILED;
    return std::nullopt;
}

// Calls `refresh` every second while `list` is visible, so that it shows current data. `state` is the state of that
// data. After a failed request, pauses for the state's refresh interval.
inline void keepUpToDate(engine::Node* list, const RestAPIDataState& state,
                         void (ClientSocialDataManager::*refresh)()) {
    constexpr float secondsBetweenLooks = 1;
    list->run(engine::forever(
        engine::sequence(engine::delay(secondsBetweenLooks), engine::call([list, &state, refresh] {
                             const int64_t sinceTry = TimeUtils::steadyNow() / 1000 - state.lastTryTimeMs;
                             const bool rests = state.didErrorOccur() && sinceTry < state.refreshIntervalMs;
                             if (list->visible() && !rests && UserDetailManager::localUserId() > 0)
                                 (ClientSocialDataManager::getInstance().*refresh)();
                         }))));
}
