#pragma once

#include "engine/core/RefPtr.h"

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Shows what one of the player's first days brings him.
class EntryBonusPopupHelper {
public:
    static bool shouldShowPopup();
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showPopup(int dayIndex);
};
