#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The map of the world tour.
class WorldTourPopup : public SlideInPopup {
public:
    static engine::RefPtr<WorldTourPopup> show();
    // Says why when the map cannot open.
    static engine::RefPtr<Popup> showPopupOrError();
};
