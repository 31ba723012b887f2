#pragma once

#include <string>

class URLParams;

// Builds the addresses of requests and finds the login's token in a response.
class URLUtils {
public:
    // Joins base and path as they are, without adding a slash.
    static std::string constructURL(const std::string& base, const std::string& path, const URLParams& params);
    static std::string constructURL(const std::string& base, const std::string& path);
    // Adds a "?" to an address without a query, even if there are no parameters.
    static std::string addParamsToURL(const std::string& url, const URLParams& params);

    // Returns the value of "x-auth-token" in the headers of a response, or an empty string.
    static std::string getXAuthTokenFromHeader(const std::string& header);
};
