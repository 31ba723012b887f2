#pragma once

#include <cstdint>

// Whose package a download is. The queue hands it back with the result; features may add numbers.
enum class EAssetDownloadType : int32_t {
    NONE = -1,
    // Sale art and table backgrounds.
    IMAGES = 0,
    CDN_ASSETS = 2,
    SAGA_MAP = 3,
    QA_RESOURCES = 3,
    SAGA_MAP_LOCATION = 4,
    SAGA_MAP_EVENT_LOCATION = 5,
    WHATS_NEW = 6,
    CDN_CONFIG = 9,
    FEATURE_BASE_PACKAGE = 10,
};
