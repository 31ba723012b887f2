#pragma once

#include "zvui/ToastConfig.h"

namespace engine {
class Node;
}

namespace zvui {

// Toasts that are described by a record.
class ToastUtils {
public:
    // The default preset on the current toast layer, in the player's language.
    static void show(const std::string& text);

    static void setDefaultFontSize(int32_t size);
    static _toastConfig getDefaultToastConfig(const std::string& text);
    static _toastConfig getToastCofigTypeA(const std::string& text);
    static void addToastToLayer(engine::Node* layer, const _toastConfig& config);
};

} // namespace zvui
