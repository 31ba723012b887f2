#pragma once

#include "app_core/ui_core/PopupID.h"

#include <string>

// The names under which analytics knows the popups. The game installs its own, which knows some more.
class PopupIDConverter {
public:
    virtual ~PopupIDConverter() = default;

    static void setInstance(PopupIDConverter* converter);
    static PopupIDConverter* getInstance();

    // Empty = not one of the game's own.
    virtual std::string gameSpecificConvertToString(PopupID id) = 0;
    virtual std::string convertToString(PopupID id);
};
