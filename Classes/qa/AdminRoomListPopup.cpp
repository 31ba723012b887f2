#include "Classes/qa/AdminRoomListPopup.h"

// The console is missing: it never opens.

engine::RefPtr<AdminRoomListPopup> AdminRoomListPopup::show() {
    return nullptr;
}
