#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

constexpr Endpoint rows[] = {
    {"GET", "/appconfig/getactivesalesV2", TOKEN, "[]"},
    {"POST", "/user/{player}/submitPurchaseDetails", PLAYER},
};

} // namespace

std::span<const Endpoint> storeEndpoints() {
    return rows;
}

} // namespace backend
