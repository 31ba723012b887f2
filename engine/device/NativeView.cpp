/*
 * Stands in for a system view with a coloured box that always gets the view's own size.
 */
#include "engine/device/NativeView.h"

#include "engine/drawing/ColorLayer.h"

namespace engine {

namespace {

constexpr Color boxColor{20, 18, 30, 255};

} // namespace

bool NativeView::init() {
    if (!Widget::init())
        return false;
    box = ColorLayer::create(boxColor);
    box->setSize(size());
    addChild(box);
    return true;
}

void NativeView::setSize(Size size) {
    Widget::setSize(size);
    // The box is null until init() creates it with the current size.
    if (box)
        box->setSize(size);
}

} // namespace engine
