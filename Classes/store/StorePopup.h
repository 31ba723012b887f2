#pragma once

#include "app_core/ui_core/Popup.h"

// Base of popups with a scene file that has no animations of its own. Puts the file's "bg" in the middle of the screen
// and connects its buttons, which no longer react once the popup is closing.
class StorePopup : public Popup {
protected:
    // Loads the scene file. Returns false if the file or its "bg" is missing. The named buttons call click(), and
    // "close_button" closes the popup.
    bool initWithFile(const std::string& csbPath, uint8_t dimmerOpacity, std::initializer_list<const char*> buttons);

    engine::RefPtr<engine::Node> rootNode;
    engine::Node* bgNode = nullptr;
};
