#include "Classes/table/InGameGiftPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<InGameGiftPopup> InGameGiftPopup::show(const std::shared_ptr<ClientInfo>&) {
    sayComingSoon();
    return nullptr;
}
