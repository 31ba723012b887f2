#pragma once

#include "app_core/content/EDownloadRequestType.h"
#include "app_core/http/ZvTxHttpRequest.h"

// A request for a file that the app saves at localPath.
class ZvHttpDownloadRequest : public ZvTxHttpRequest {
public:
    ZvHttpDownloadRequest(EHttpRequestType type, const std::string& path, const URLParams& params = {})
        : ZvTxHttpRequest(type, params), localPath(path) {}

    EDownloadRequestType downloadType = EDownloadRequestType::IMAGE_FILE;
    std::string localPath;
};
