#pragma once

#include "zvui/ToastConfig.h"

namespace engine {
class Node;
}

namespace zvui {

// Toasts: short messages that disappear automatically.
class ToastUtils {
public:
    // Translates the text and shows it in the default style on the current toast layer. Replaces the previous toast.
    static void show(const std::string& text);

    static void setDefaultFontSize(int32_t size);
    static _toastConfig getDefaultToastConfig(const std::string& text);
    static _toastConfig getToastCofigTypeA(const std::string& text);
    static void addToastToLayer(engine::Node* layer, const _toastConfig& config);
};

} // namespace zvui
