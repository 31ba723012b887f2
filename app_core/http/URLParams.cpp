#include "app_core/http/URLParams.h"

#include "app_core/text/Utils.h"

void URLParams::addParam(const std::string& name, const std::string& value) {
    if (!name.empty())
        params[name] = value;
}

std::string URLParams::getString() const {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : params)
        pairs.push_back(name + "=" + Utils::url_encode(value));
    return Utils::join(pairs, "&");
}
