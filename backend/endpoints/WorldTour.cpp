#include "backend/endpoints/Endpoints.h"

namespace backend {

// The tour has no places yet.
std::span<const Endpoint> worldTourEndpoints() {
    return {};
}

} // namespace backend
