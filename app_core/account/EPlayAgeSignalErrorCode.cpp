/*
 * Names the error codes of the age query by searching a local table.
 */
#include "app_core/account/EPlayAgeSignalErrorCode.h"

std::string EPlayAgeSignalErrorCode_toString(EPlayAgeSignalErrorCode code) {
    using enum EPlayAgeSignalErrorCode;
    // The codes are negative and have gaps, so they can't serve as indexes; the order of the rows
    // doesn't matter.
    constexpr std::pair<EPlayAgeSignalErrorCode, const char*> names[] = {
        {NO_ERROR, "NO_ERROR"},
        {API_NOT_AVAILABLE, "API_NOT_AVAILABLE"},
        {PLAY_STORE_NOT_FOUND, "PLAY_STORE_NOT_FOUND"},
        {NETWORK_ERROR, "NETWORK_ERROR"},
        {PLAY_SERVICES_NOT_FOUND, "PLAY_SERVICES_NOT_FOUND"},
        {CANNOT_BIND_TO_SERVICE, "CANNOT_BIND_TO_SERVICE"},
        {PLAY_STORE_VERSION_OUTDATED, "PLAY_STORE_VERSION_OUTDATED"},
        {PLAY_SERVICES_VERSION_OUTDATED, "PLAY_SERVICES_VERSION_OUTDATED"},
        {CLIENT_TRANSIENT_ERROR, "CLIENT_TRANSIENT_ERROR"},
        {SDK_VERSION_OUTDATED, "SDK_VERSION_OUTDATED"},
        {INTERNAL_ERROR, "INTERNAL_ERROR"},
        {NOT_LISTED, "NOT_LISTED"},
    };
    for (const auto& [value, name] : names)
        if (value == code)
            return name;
    // Code -9, for example, has no row and ends here, so log the number too if it matters.
    return "";
}
