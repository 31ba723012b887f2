#pragma once

#include <cstdint>
#include <string>

// The backend's verdict on a referral code that the player entered.
enum class EErrorOnEnteringReferralCode : int32_t {
    NONE = 0,
    UNKNOWN = 1,
    WRONG_CODE = 2,
    ALREADY_ENTERED_ANOTHER_CODE = 3,
    ALREADY_ENTERED_SAME_CODE = 4,
};

std::string EErrorOnEnteringReferralCode_toString(EErrorOnEnteringReferralCode error);
// Returns the value with this name, or UNKNOWN if there is none.
EErrorOnEnteringReferralCode EErrorOnEnteringReferralCode_fromString(const std::string& text);
std::string EErrorOnEnteringReferralCode_getDisplayMessage(EErrorOnEnteringReferralCode error);
