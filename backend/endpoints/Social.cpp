#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

constexpr Endpoint rows[] = {
    {"GET", "/reportabuse/reportNewAbuse", TOKEN},
};

} // namespace

std::span<const Endpoint> socialEndpoints() {
    return rows;
}

} // namespace backend
