#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The pictures that the player has collected on the world tour.
class SagamapAlbumPopup : public SlideInPopup {
public:
    static engine::RefPtr<SagamapAlbumPopup> show();
};
