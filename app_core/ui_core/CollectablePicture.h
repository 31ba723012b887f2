#pragma once

#include "app_core/ui_core/ZvDownloadableImageController.h"

namespace CollectablePicture {

// Shows a collectable in an image of a scene file, and the fallback until its picture is downloaded. Some collectables
// are titles for a player, such as "Night Owl". Their pictures contain English words, so other languages show an empty
// ribbon with the translated title on it.
engine::RefPtr<ZvDownloadableImageController> show(engine::ImageView* image, int32_t collectableId,
                                                   const std::string& fallback);

} // namespace CollectablePicture
