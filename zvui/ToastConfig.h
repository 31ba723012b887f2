#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

#include <string>

namespace zvui {

// The settings of a toast. Start with a preset from ToastUtils and change what you need.
struct _toastConfig {
    std::string text;
    std::string fontFile;
    std::string backgroundImage;
    engine::Rect capInsets;
    // The background is larger than the text by this size.
    engine::Size padding;
    float fontSize = 20;
    engine::Color textColor;
    engine::Color outlineColor = engine::Color::black;
    int32_t outlineSize = 0;
    engine::Color shadowColor = engine::Color::black;
    engine::Size shadowOffset;
    int32_t shadowBlurRadius = 0;
    // Seconds between the fade-in and the fade-out. In this time, the toast moves by `moveBy` and scales to `endScale`.
    float showDuration = 2;
    float delay = 0;
    bool removeWhenDone = true;
    float fadeInDuration = 0.1f;
    float fadeOutDuration = 0.5f;
    float startScale = 1;
    float endScale = 1;
    engine::Vec2 anchorPoint{0.5f, 0.5f};
    // The position on the layer. With the default of (0, 0), the toast is in the middle.
    engine::Vec2 position;
    engine::Vec2 moveBy;
    // The toast's maximum size. The text shrinks to fit.
    engine::Size maxSize{729.6f, 200};
};

} // namespace zvui
