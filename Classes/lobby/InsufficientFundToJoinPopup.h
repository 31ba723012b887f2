#pragma once

#include "app_core/ui_core/Popup.h"

#include <cstdint>
#include <string>

// The player lacks chips for what he wanted to join; leads to the shop.
class InsufficientFundToJoinPopup : public Popup {
public:
    static engine::RefPtr<InsufficientFundToJoinPopup> show(int64_t minimumChips, int64_t secondAmount);
    // Both as they are, without a translation.
    void setTitle(const std::string& title) override;
    void setDescription(const std::string& text);
};
