#pragma once

#include <string>

class URLParams;

// Builds the addresses of requests and finds the login's token in an answer.
class URLUtils {
public:
    // Base and path are put together as they are.
    static std::string constructURL(const std::string& base, const std::string& path, const URLParams& params);
    static std::string constructURL(const std::string& base, const std::string& path);
    // An address without a query gets its "?" also for no parameters.
    static std::string addParamsToURL(const std::string& url, const URLParams& params);

    // The value of "x-auth-token" in the header text of an answer, or an empty text.
    static std::string getXAuthTokenFromHeader(const std::string& header);
};
