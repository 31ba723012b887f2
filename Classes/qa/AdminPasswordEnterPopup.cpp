#include "Classes/qa/AdminPasswordEnterPopup.h"

// The console is missing: nobody is asked.

engine::RefPtr<AdminPasswordEnterPopup> AdminPasswordEnterPopup::show() {
    return nullptr;
}
