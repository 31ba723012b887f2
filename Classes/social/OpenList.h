#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/TimeUtils.h"
#include "engine/actions/Actions.h"
#include "engine/nodes/Node.h"

// Keeps a list up to date while `list` is visible. After an error, it waits for the state's refresh interval before the
// next attempt.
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
