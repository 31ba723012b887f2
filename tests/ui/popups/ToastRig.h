/*
 * Connects a ScreenRig with ToastLayer by filling in two functions of its options, one that
 * creates the layer and one that shows a toast on it; other options are kept.
 */
#pragma once

#include "Classes/ui/popups/ToastLayer.h"
#include "tests/ScreenRig.h"

// Returns options with which a ScreenRig shows toasts on the game's own toast layer.
inline ScreenRig::Options withToastLayer(ScreenRig::Options options = {}) {
    options.toastLayer = [] { return ToastLayer::create(); };
    options.showToast = [](ZvLayer* layer, const std::string& text, float duration, float delay, EToastStyle style,
                           bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                           EToastAnimType animType) {
        // The cast is valid because the rig's layer comes from the function above.
        static_cast<ToastLayer*>(layer)->showToastMessage(text, duration, delay, style, standalone, cardIds, position,
                                                          animType);
    };
    return options;
}
