#pragma once

#include "app_core/ui_core/ZvDownloadableImageController.h"

namespace CollectablePicture {

// Shows a collectable in the image of a scene file, with a fallback until its picture is there. The pictures of titles
// have English words: in another language it is the empty ribbon, with the translation written over it.
engine::RefPtr<ZvDownloadableImageController> show(engine::ImageView* image, int32_t collectableId,
                                                   const std::string& fallback);

} // namespace CollectablePicture
