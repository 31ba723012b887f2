#pragma once

#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <array>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Keeps a player out who is too young, and tells him why; the same for purchases. Main thread only.
class PlayAgeSignalUIHelper {
public:
    // After PlayAgeSignalManager, which has to hear of news first.
    static PlayAgeSignalUIHelper& getInstance();

    // Opens the popup, or closes it once he may play again. He cannot close it himself.
    void checkAndShowGameBlockPopup();
    void checkAndShowPurchaseBanPopup();

private:
    PlayAgeSignalUIHelper();

    engine::RefPtr<zvui::GenericTwoButtonPopupV2> blockPopup;
    std::array<ScopedConnection, 4> connections;
};
