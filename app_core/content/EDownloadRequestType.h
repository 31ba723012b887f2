#pragma once

#include <cstdint>

// The content of the response to a download request.
enum class EDownloadRequestType : int32_t {
    // The address of the picture in a social network.
    FACEBOOK_IMAGE_INFO = 0,
    // The address of the file on the CDN.
    CDN_IMAGE_INFO = 1,
    IMAGE_FILE = 2,
};
