/*
 * Maps STATIC to its name and back, while every other value or text counts as USER.
 */
#include "app_core/wallet/EDatabaseType.h"

std::string EDatabaseType_toString(EDatabaseType type) {
    return type == EDatabaseType::STATIC ? "STATIC" : "USER";
}

EDatabaseType EDatabaseType_fromString(const std::string& text) {
    return text == "STATIC" ? EDatabaseType::STATIC : EDatabaseType::USER;
}
