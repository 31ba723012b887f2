#include "Classes/world_tour/WorldTourPopup.h"

// The map is missing: it never opens.

engine::RefPtr<WorldTourPopup> WorldTourPopup::show() {
    return nullptr;
}

engine::RefPtr<Popup> WorldTourPopup::showPopupOrError() {
    return nullptr;
}
