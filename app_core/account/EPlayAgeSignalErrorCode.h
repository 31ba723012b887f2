#pragma once

#include <cstdint>
#include <string>

// Why the phone's app store couldn't report the player's age. Other numbers are possible too.
enum class EPlayAgeSignalErrorCode : int32_t {
    NO_ERROR = 0,
    API_NOT_AVAILABLE = -1,
    PLAY_STORE_NOT_FOUND = -2,
    NETWORK_ERROR = -3,
    PLAY_SERVICES_NOT_FOUND = -4,
    CANNOT_BIND_TO_SERVICE = -5,
    PLAY_STORE_VERSION_OUTDATED = -6,
    PLAY_SERVICES_VERSION_OUTDATED = -7,
    CLIENT_TRANSIENT_ERROR = -8,
    SDK_VERSION_OUTDATED = -10,
    INTERNAL_ERROR = -100,
    // The store hasn't responded yet. Set by the game and not by the store.
    NOT_LISTED = -2001,
};

// Returns the error's name, or an empty string for an unknown number.
std::string EPlayAgeSignalErrorCode_toString(EPlayAgeSignalErrorCode code);
