#pragma once

#include "Classes/platform/ScenePopup.h"

// The base of the questions about personal data: a text to scroll, and no way out but an answer.
class ConsentPopup : public ScenePopup {
public:
    void closeOnBackButton() override {}

protected:
    // False without the scene file.
    bool build(const std::string& sceneFile, const std::string& scrollView);
    // Opens the policy of a "button_readmore_" button. False for any other.
    static bool openPolicy(const engine::Widget* sender);
};
