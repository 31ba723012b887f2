#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Shows the bonus for one of the player's first days. The caller of showPopup() must pay it when the button is tapped.
class EntryBonusPopupHelper {
public:
    static bool shouldShowPopup();
    // Returns whether a bonus may still be shown: there is one to collect, or the server hasn't responded yet.
    static bool mayComeLater();
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup(int dayIndex);
    // Returns the headline for the third to the eighth day, or an empty text for other days.
    static std::string getTextForIndex(int dayIndex);
    // Shows the state of EntryBonusManagerV2 to testers.
    static void showDebugToaster();
};
