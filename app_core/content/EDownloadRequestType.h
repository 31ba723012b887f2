#pragma once

#include <cstdint>

// What the answer to a single-file download holds.
enum class EDownloadRequestType : int32_t {
    // Where a social network keeps the picture.
    FACEBOOK_IMAGE_INFO = 0,
    // Where the content network keeps the file.
    CDN_IMAGE_INFO = 1,
    IMAGE_FILE = 2,
};
