#include "Classes/world_tour/SagamapAlbumPopup.h"

// The album is missing: it never opens.

engine::RefPtr<SagamapAlbumPopup> SagamapAlbumPopup::show() {
    return nullptr;
}
