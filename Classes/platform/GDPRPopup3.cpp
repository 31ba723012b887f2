#include "Classes/platform/GDPRPopup3.h"

// The popup is missing: it never opens.

engine::RefPtr<GDPRPopup3> GDPRPopup3::show() {
    return nullptr;
}
