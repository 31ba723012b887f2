#pragma once

#include "app_core/ui_core/PopupIDConverter.h"

// Knows the names of the game's own popups. The launch installs it: getInstance()->initialize().
class GameSpecificPopupIDConverter : public PopupIDConverter {
public:
    // The installed converter, or a new one that is not installed.
    static PopupIDConverter* getInstance();
    void initialize();

    std::string gameSpecificConvertToString(PopupID id) override;
};
