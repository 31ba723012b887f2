#include "backend/endpoints/Endpoints.h"

namespace backend {

// Nobody can be invited yet.
std::span<const Endpoint> referralEndpoints() {
    return {};
}

} // namespace backend
