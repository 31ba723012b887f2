#pragma once

#include "app_core/ui_core/Popup.h"

// The base of small popups that are one scene file and a few buttons, whose taps all come to click().
class ScenePopup : public Popup {
protected:
    // Shows the file's "bg" in the middle of the screen, translated. False without the file.
    bool build(const std::string& sceneFile);
    // Null when it is missing.
    engine::Button* attach(const std::string& button);

    template <typename T>
    static engine::RefPtr<T> open(engine::RefPtr<T> popup) {
        add(popup);
        return popup;
    }

    engine::Node* bgNode = nullptr;

private:
    static void add(const engine::RefPtr<Popup>& popup);
};
