#include "Classes/table/InGameGiftPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<InGameGiftPopup> InGameGiftPopup::show(const std::shared_ptr<ClientInfo>&) {
    return nullptr;
}
