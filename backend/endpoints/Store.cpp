/*
 * Returns the content of sales.json, or an empty list without it, and declares a path for purchase
 * details that names no handler.
 */
#include "backend/Content.h"
#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

Reply activeSales(const Call& call) {
    return {200, call.content.json("sales.json").value_or("[]")};
}

constexpr Endpoint rows[] = {
    {"GET", "/appconfig/getactivesalesV2", TOKEN, activeSales},
    {"POST", "/user/{player}/submitPurchaseDetails", PLAYER},
};

} // namespace

std::span<const Endpoint> storeEndpoints() {
    return rows;
}

} // namespace backend
