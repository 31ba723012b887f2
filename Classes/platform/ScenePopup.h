#pragma once

#include "app_core/ui_core/Popup.h"

// Base class for small popups that have a scene file and a few buttons. All taps are passed to click().
class ScenePopup : public Popup {
protected:
    // Shows the "bg" node of the scene file in the middle of the screen, translated. Returns false if it's missing.
    bool build(const std::string& sceneFile);
    // Passes taps on the button with this name to click(). Returns null if the scene file doesn't have it.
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
