#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

constexpr Endpoint rows[] = {
    {"GET", "/adminQA/clearHackerFromLeaderboardByAdmin", TOKEN},
};

} // namespace

std::span<const Endpoint> qaEndpoints() {
    return rows;
}

} // namespace backend
