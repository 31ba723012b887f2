#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<SitNGoAndChaadarGameOverPopup> SitNGoAndChaadarGameOverPopup::show(EGameId, int64_t, int, int64_t,
                                                                                  int64_t) {
    return nullptr;
}
