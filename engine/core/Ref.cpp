/*
 * Drops references; the call that finds the count at 1 destroys the object.
 */
#include "engine/core/Ref.h"

namespace engine {

void Ref::release() const noexcept {
    // Acquire-release order makes the other holders' earlier writes visible before the object is
    // destroyed.
    if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1)
        destroy();
}

} // namespace engine
