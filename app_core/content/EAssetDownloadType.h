#pragma once

#include <cstdint>

// Tells which feature requested a package. The download queue returns it with the result. Features may use other
// numbers too.
enum class EAssetDownloadType : int32_t {
    NONE = -1,
    // Pictures for sales, and table backgrounds.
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
