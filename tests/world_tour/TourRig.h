#pragma once

#include "Classes/world_tour/WorldTourPopup.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/world_tour/OnTour.h"

// The lobby, with a player on the World Tour.
class TourRig : public LobbyRig, public OnTour {
public:
    explicit TourRig(int32_t turn = 1) {
        begin(turn);
        enter();
        // The lobby deletes downloaded packages that the player doesn't need yet, so restore them.
        bringPackages();
    }
    ~TourRig() { engine::http().setAnswer({}); }

    static int64_t balance(ECurrency currency) { return UserCurrencyManager::getInstance().getUserBalance(currency); }
    // Opens the map. `openedBefore` is how often the player has opened it already.
    static engine::RefPtr<WorldTourPopup> openMap(int openedBefore = 1) {
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN,
                                                     openedBefore);
        return WorldTourPopup::show();
    }
};
