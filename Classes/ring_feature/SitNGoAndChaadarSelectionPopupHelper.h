#pragma once

#include "engine/core/RefPtr.h"

enum class EGameId : int32_t;
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Lets the player choose a tournament.
class SitNGoAndChaadarSelectionPopupHelper {
public:
    static engine::RefPtr<zvui::GenericTwoButtonPopupV2> showSelectionPopup(EGameId game);
};
