/*
 * Turns a connection mode into text for the screen and analytics; ONLINE_OR_LOCAL reads "Online",
 * even if the app's own server ends up hosting.
 */
#include "app_core/settings/EConnectionMode.h"

std::string EConnectionMode_toDisplayString(EConnectionMode mode) {
    switch (mode) {
    case EConnectionMode::OFFLINE:
        return "Offline";
    case EConnectionMode::ONLINE:
    case EConnectionMode::ONLINE_OR_LOCAL:
        return "Online";
    }
    return "";
}

std::string EConnectionMode_toAnalticsString(EConnectionMode mode) {
    return EConnectionMode_toDisplayString(mode);
}
