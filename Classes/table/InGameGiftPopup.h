#pragma once

#include "app_core/ui_core/Popup.h"

#include <memory>

class ClientInfo;

// The gifts that the player can send to somebody at the table.
class InGameGiftPopup : public Popup {
public:
    static engine::RefPtr<InGameGiftPopup> show(const std::shared_ptr<ClientInfo>& target);
};
