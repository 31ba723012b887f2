#pragma once

#include <string>

// Hears what the social login's Java side answers. Main thread only.
class ZvFacebookListener {
public:
    virtual ~ZvFacebookListener() = default;
    virtual void onLogin(bool success, const std::string& message) = 0;
    // The answer to a request, as JSON.
    virtual void onAPI(const std::string& requestPath, const std::string& response) = 0;
    virtual void onPermission(bool granted, const std::string& message) = 0;
};
