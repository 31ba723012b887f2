#pragma once

#include "Classes/world_tour/WorldTourPopup.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/world_tour/OnTour.h"

// A player on tour, in the lobby.
class TourRig : public LobbyRig, public OnTour {
public:
    explicit TourRig(int32_t turn = 1) {
        begin(turn);
        enter();
        // The lobby has thrown away what the player does not need yet.
        bringPackages();
    }
    ~TourRig() { engine::http().setAnswer({}); }

    static int64_t balance(ECurrency currency) { return UserCurrencyManager::getInstance().getUserBalance(currency); }
    // As for somebody who knows it.
    static engine::RefPtr<WorldTourPopup> openMap(int openedBefore = 1) {
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN,
                                                     openedBefore);
        return WorldTourPopup::show();
    }
};
