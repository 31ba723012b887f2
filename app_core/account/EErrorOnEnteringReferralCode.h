#pragma once

#include <cstdint>
#include <string>

// What the backend says to a code that somebody entered.
enum class EErrorOnEnteringReferralCode : int32_t {
    NONE = 0,
    UNKNOWN = 1,
    WRONG_CODE = 2,
    ALREADY_ENTERED_ANOTHER_CODE = 3,
    ALREADY_ENTERED_SAME_CODE = 4,
};

std::string EErrorOnEnteringReferralCode_toString(EErrorOnEnteringReferralCode error);
// UNKNOWN for any other text.
EErrorOnEnteringReferralCode EErrorOnEnteringReferralCode_fromString(const std::string& text);
// For the player.
std::string EErrorOnEnteringReferralCode_getDisplayMessage(EErrorOnEnteringReferralCode error);
