#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "engine/actions/Actions.h"
#include "engine/nodes/Node.h"

// For as long as the player looks at a list it is kept up to date. Where nobody answers it rests as long as between two
// answers.
inline void keepUpToDate(engine::Node* list, const RestAPIDataState& state,
                         void (ClientSocialDataManager::*refresh)()) {
    constexpr float secondsBetweenLooks = 1;
    const auto secondsFailed = std::make_shared<int64_t>(0);
    list->run(engine::forever(
        engine::sequence(engine::delay(secondsBetweenLooks), engine::call([list, &state, refresh, secondsFailed] {
                             *secondsFailed = state.didErrorOccur() ? *secondsFailed + 1 : 0;
                             if (list->visible() && *secondsFailed % (state.refreshIntervalMs / 1000) == 0)
                                 (ClientSocialDataManager::getInstance().*refresh)();
                         }))));
}
