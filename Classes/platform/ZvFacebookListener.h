#pragma once

#include <string>

// Interface for responses from the Java side of the social login. Main thread only.
class ZvFacebookListener {
public:
    virtual ~ZvFacebookListener() = default;
    virtual void onLogin(bool success, const std::string& message) = 0;
    // Called with the response to a request for this path, as JSON.
    virtual void onAPI(const std::string& requestPath, const std::string& response) = 0;
    virtual void onPermission(bool granted, const std::string& message) = 0;
};
