#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

#include <string>

namespace zvui {

// Everything about one toast. Take a preset of ToastUtils, change a field or two, and show it.
struct _toastConfig {
    std::string text;
    std::string fontFile;
    std::string backgroundImage;
    engine::Rect capInsets;
    // Added to the text's size to give the background's.
    engine::Size padding;
    float fontSize = 20;
    engine::Color textColor;
    engine::Color outlineColor = engine::Color::black;
    int32_t outlineSize = 0;
    engine::Color shadowColor = engine::Color::black;
    engine::Size shadowOffset;
    int32_t shadowBlurRadius = 0;
    // Seconds of moving and scaling, between the fades.
    float showDuration = 2;
    float delay = 0;
    bool removeWhenDone = true;
    float fadeInDuration = 0.1f;
    float fadeOutDuration = 0.5f;
    float startScale = 1;
    float endScale = 1;
    engine::Vec2 anchorPoint{0.5f, 0.5f};
    // (0, 0) = the middle of the layer.
    engine::Vec2 position;
    engine::Vec2 moveBy;
    // The text shrinks until the toast is no larger.
    engine::Size maxSize{729.6f, 200};
};

} // namespace zvui
