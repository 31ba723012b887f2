#pragma once

#include <cstdint>
#include <map>
#include <string>

// A request to the statistics server.
class ZvHttpRequest {
public:
    virtual ~ZvHttpRequest() = default;

    // 0 for statistics, 1 for connection statuses. Senders always set it, so the default is never used.
    int32_t requestType = 4;
    std::string url;
    std::map<std::string, std::string> params;
};
