#pragma once

#include "app_core/ui_core/Popup.h"

// The base of the questions about personal data: a text to scroll, and no way out but an answer.
class ConsentPopup : public Popup {
public:
    void closeOnBackButton() override {}

protected:
    // False without the scene file.
    bool build(const std::string& sceneFile, const std::string& scrollView);
    void attach(const std::string& button);
    // Opens the policy of a "button_readmore_" button. False for any other.
    static bool openPolicy(const engine::Widget* sender);

    engine::Node* bgNode = nullptr;
};
