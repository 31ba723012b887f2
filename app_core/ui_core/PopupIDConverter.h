#pragma once

#include "app_core/ui_core/PopupID.h"

#include <string>

// Converts popup ids to their names in analytics. The game installs its own converter, which knows additional popups.
class PopupIDConverter {
public:
    virtual ~PopupIDConverter() = default;

    static void setInstance(PopupIDConverter* converter);
    static PopupIDConverter* getInstance();

    // Returns an empty string if the popup isn't specific to the game.
    virtual std::string gameSpecificConvertToString(PopupID id) = 0;
    virtual std::string convertToString(PopupID id);
};
