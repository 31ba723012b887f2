#pragma once

#include <cstdint>
#include <string>

// What the phone's store knows of its owner's age. The server and the preferences keep the numbers.
enum class EAgeSignalsVerificationStatus : int32_t {
    NOT_FETCHED_YET = -2,
    NOT_IN_REGULATED_REGION = -1,
    VERIFIED = 0,
    // A child's account, with or without its parents' leave.
    SUPERVISED = 1,
    SUPERVISED_APPROVAL_PENDING = 2,
    SUPERVISED_APPROVAL_DENIED = 3,
    UNKNOWN = 4,
    // He told his age himself.
    DECLARED = 5,
};

// "ENUM_NOT_DEFINED" for any other number.
std::string EAgeSignalsVerificationStatus_toString(EAgeSignalsVerificationStatus status);
// UNKNOWN for any other text.
EAgeSignalsVerificationStatus EAgeSignalsVerificationStatus_fromString(const std::string& text);
