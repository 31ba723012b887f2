/*
 * Translates age statuses to names and back by searching one shared table, so both directions
 * agree.
 */
#include "app_core/account/EAgeSignalsVerificationStatus.h"

namespace {

using Status = EAgeSignalsVerificationStatus;

// A new status needs a row here, or its name reads back as UNKNOWN. Row order is free, since the
// numbers start at -2 and aren't used as indexes.
constexpr std::pair<Status, const char*> names[] = {
    {Status::NOT_FETCHED_YET, "NOT_FETCHED_YET"},
    {Status::NOT_IN_REGULATED_REGION, "NOT_IN_REGULATED_REGION"},
    {Status::VERIFIED, "VERIFIED"},
    {Status::SUPERVISED, "SUPERVISED"},
    {Status::SUPERVISED_APPROVAL_PENDING, "SUPERVISED_APPROVAL_PENDING"},
    {Status::SUPERVISED_APPROVAL_DENIED, "SUPERVISED_APPROVAL_DENIED"},
    {Status::UNKNOWN, "UNKNOWN"},
    {Status::DECLARED, "DECLARED"},
};

} // namespace

std::string EAgeSignalsVerificationStatus_toString(EAgeSignalsVerificationStatus status) {
    for (const auto& [value, name] : names)
        if (value == status)
            return name;
    // A number such as 9 ends here, and reading this text back gives UNKNOWN, so the number is
    // lost.
    return "ENUM_NOT_DEFINED";
}

EAgeSignalsVerificationStatus EAgeSignalsVerificationStatus_fromString(const std::string& text) {
    for (const auto& [value, name] : names)
        if (text == name)
            return value;
    return Status::UNKNOWN;
}
