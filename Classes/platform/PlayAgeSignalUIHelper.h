#pragma once

#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <array>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Popups for players who are too young to play or to make purchases, with the reason. Main thread only.
class PlayAgeSignalUIHelper {
public:
    // Create PlayAgeSignalManager before this, since it must receive signals first.
    static PlayAgeSignalUIHelper& getInstance();

    // Opens the popup that keeps the player from playing, or closes it if they may play again. Players can't close it
    // themselves.
    void checkAndShowGameBlockPopup();
    void checkAndShowPurchaseBanPopup();

private:
    PlayAgeSignalUIHelper();

    engine::RefPtr<zvui::GenericTwoButtonPopupV2> blockPopup;
    std::array<ScopedConnection, 4> connections;
};
