#include "Classes/rewards/SecretGiftPopupV2.h"

// The popup is missing: it never opens.

engine::RefPtr<SecretGiftPopupV2> SecretGiftPopupV2::show() {
    return nullptr;
}
