#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Shows what one of the player's first days brings him. Whoever opens the popup pays when its button is tapped.
class EntryBonusPopupHelper {
public:
    static bool shouldShowPopup();
    // Also while the server has not said yet which day it is.
    static bool mayComeLater();
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup(int dayIndex);
    // The headline of the third to the eighth day.
    static std::string getTextForIndex(int dayIndex);
    // For testers: what the manager knows.
    static void showDebugToaster();
};
