#pragma once

#include "app_core/ui_core/PopupIDConverter.h"

// Knows the names of the game's own popups. Install it at launch with getInstance()->initialize().
class GameSpecificPopupIDConverter : public PopupIDConverter {
public:
    // Returns the installed converter, or one that isn't installed yet.
    static PopupIDConverter* getInstance();
    void initialize();

    std::string gameSpecificConvertToString(PopupID id) override;
};
