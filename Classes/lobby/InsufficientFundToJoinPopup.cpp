#include "Classes/lobby/InsufficientFundToJoinPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<InsufficientFundToJoinPopup> InsufficientFundToJoinPopup::show(int64_t, int64_t) {
    return nullptr;
}

void InsufficientFundToJoinPopup::setTitle(const std::string&) {}

void InsufficientFundToJoinPopup::setDescription(const std::string&) {}
