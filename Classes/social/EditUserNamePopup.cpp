#include "Classes/social/EditUserNamePopup.h"

// The popup is missing: it never opens.

engine::RefPtr<EditUserNamePopup> EditUserNamePopup::create() {
    return nullptr;
}

void EditUserNamePopup::setButtonCallback(std::function<void(engine::Widget*)>) {}
