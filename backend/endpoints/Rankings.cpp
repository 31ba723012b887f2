#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

constexpr Endpoint rows[] = {
    {"GET", "/stats/rankings/getall", TOKEN, R"({"rankingsMap":{},"userList":[],"userStatsList":[]})"},
};

} // namespace

std::span<const Endpoint> rankingEndpoints() {
    return rows;
}

} // namespace backend
