#pragma once

#include <cstdint>
#include <string>

// What the phone's app store knows about the player's age. Preferences and the server's policy use these numbers, so
// don't change them.
enum class EAgeSignalsVerificationStatus : int32_t {
    NOT_FETCHED_YET = -2,
    NOT_IN_REGULATED_REGION = -1,
    VERIFIED = 0,
    // A child's account. A parent may have to approve the app.
    SUPERVISED = 1,
    SUPERVISED_APPROVAL_PENDING = 2,
    SUPERVISED_APPROVAL_DENIED = 3,
    UNKNOWN = 4,
    // The player stated their own age.
    DECLARED = 5,
};

// Returns the status's name, or "ENUM_NOT_DEFINED" for an unknown number.
std::string EAgeSignalsVerificationStatus_toString(EAgeSignalsVerificationStatus status);
// Returns the status with this name, or UNKNOWN if there is none.
EAgeSignalsVerificationStatus EAgeSignalsVerificationStatus_fromString(const std::string& text);
