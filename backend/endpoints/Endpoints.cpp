/*
 * Gathers the endpoint tables of the subsystems into one list, and holds the helpers with which
 * endpoints put JSON together as plain text.
 */
#include "backend/endpoints/Endpoints.h"

#include "app_core/text/Utils.h"
#include "engine/core/Json.h"

namespace backend {

const std::vector<const Endpoint*>& allEndpoints() {
    // Built once, on the first call. The pointers stay valid because they lead into the constexpr
    // tables, not into copies.
    static const std::vector<const Endpoint*> rows = [] {
        std::vector<const Endpoint*> all;
        for (const std::span<const Endpoint> file :
             {coreEndpoints(), accountEndpoints(), storeEndpoints(), socialEndpoints(), referralEndpoints(),
              rankingEndpoints(), worldTourEndpoints(), platformEndpoints(), qaEndpoints()}) {
            for (const Endpoint& row : file)
                all.push_back(&row);
        }
        return all;
    }();
    return rows;
}

std::string jsonText(const std::string& text) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer>(buffer).String(text);
    return buffer.GetString();
}

std::string jsonArray(const std::vector<std::string>& elements) {
    // An empty list gives "[]".
    return "[" + Utils::join(elements, ",") + "]";
}

} // namespace backend
