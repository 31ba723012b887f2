#pragma once

#include "app_core/ui_core/PopupIDConverter.h"

// Converts the ids of the game's own popups to names. Install it at launch with getInstance()->initialize().
class GameSpecificPopupIDConverter : public PopupIDConverter {
public:
    // Returns the installed converter. If there is none, returns one that initialize() can install.
    static PopupIDConverter* getInstance();
    void initialize();

    std::string gameSpecificConvertToString(PopupID id) override;
};
