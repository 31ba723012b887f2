#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

constexpr Endpoint rows[] = {
    {"GET", "/appconfig/getplayagesignalpolicy", ANYONE, R"({"error_policy":[],"user_status_policy":[]})"},
    {"POST", "/user/{player}/submitPlayAgeSignalStatus", PLAYER},
};

} // namespace

std::span<const Endpoint> platformEndpoints() {
    return rows;
}

} // namespace backend
