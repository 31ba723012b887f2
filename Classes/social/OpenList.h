#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/TimeUtils.h"
#include "engine/actions/Actions.h"
#include "engine/nodes/Node.h"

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
