#pragma once

#include "Classes/platform/ScenePopup.h"

// Base class for popups about personal data. They have a text to scroll, and close only when the player answers.
class ConsentPopup : public ScenePopup {
public:
    void closeOnBackButton() override {}

protected:
    // Shows the scene file, and scrolls the text in `scrollView` from its end to its start, to show that there is more.
    // Returns false if the file is missing.
    bool build(const std::string& sceneFile, const std::string& scrollView);
    // Opens the policy for a button whose name starts with "button_readmore_". Returns false for any other button.
    static bool openPolicy(const engine::Widget* sender);
};
