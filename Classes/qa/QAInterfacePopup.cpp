#include "Classes/qa/QAInterfacePopup.h"

// The panel is missing: it never opens.

engine::RefPtr<QAInterfacePopup> QAInterfacePopup::show() {
    return nullptr;
}
