#pragma once

#include "app_core/ui_core/Popup.h"

// What the popups share that bring a scene file, but no animations of their own: the file with its "bg" in the middle
// of the screen, and its buttons, which don't count any more once the popup goes.
class StorePopup : public Popup {
protected:
    // False without the file or its "bg". The buttons of these names call click, and "close_button" closes.
    bool initWithFile(const std::string& csbPath, uint8_t dimmerOpacity, std::initializer_list<const char*> buttons);

    engine::RefPtr<engine::Node> rootNode;
    engine::Node* bgNode = nullptr;
};
