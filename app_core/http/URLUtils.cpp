#include "app_core/http/URLUtils.h"

#include "app_core/http/URLParams.h"
#include "app_core/text/Utils.h"

std::string URLUtils::constructURL(const std::string& base, const std::string& path, const URLParams& params) {
    const std::string query = params.getString();
    return base + path + (query.empty() ? "" : "?" + query);
}

std::string URLUtils::constructURL(const std::string& base, const std::string& path) {
    return base + path;
}

std::string URLUtils::addParamsToURL(const std::string& url, const URLParams& params) {
    const std::string query = params.getString();
    if (url.find('?') == std::string::npos)
        return url + "?" + query;
    return query.empty() ? url : url + "&" + query;
}

std::string URLUtils::getXAuthTokenFromHeader(const std::string& header) {
    for (const std::string& line : Utils::split(header, "\n")) {
        std::vector<std::string> parts = Utils::split(line, ":");
        if (parts.size() == 2 && parts[0] == "x-auth-token")
            return Utils::trim(parts[1]);
    }
    return "";
}
