#include "Classes/lobby/GameVariationSelectionPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<GameVariationSelectionPopup> GameVariationSelectionPopup::show() {
    return nullptr;
}
