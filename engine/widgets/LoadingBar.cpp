/*
 * Draws a share of a picture as a bar. setPercent() and setFromRight() only store their values;
 * draw() derives the width from them, shortens or crops the sprite, and undoes the crop, so that
 * each draw starts from the whole picture.
 */
#include "engine/widgets/LoadingBar.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

LoadingBar::LoadingBar() : picture(SliceSprite::createForWidget()) {}

RefPtr<LoadingBar> LoadingBar::create(const std::string& image) {
    auto bar = makeAndInit<LoadingBar>();
    if (!image.empty())
        bar->setImage(image);
    return bar;
}

bool LoadingBar::init() {
    return Widget::init();
}

void LoadingBar::setPercent(float percent) {
    // 150 becomes 100 and -5 becomes 0, so draw() never exceeds the widget's width.
    share = std::clamp(percent, 0.f, 100.f);
}

void LoadingBar::setImage(const std::string& file) {
    path = file;
    picture->setImageOrBox(file, {200, 16});
    if (fitsImage)
        Widget::setSize(picture->naturalSize());
}

void LoadingBar::setSlice(const Rect& slice) {
    middle = slice;
    picture->setSlice(slice);
}

void LoadingBar::setFromRight(bool fromRight) {
    reversed = fromRight;
}

void LoadingBar::setSize(Size size) {
    fitsImage = false;
    Widget::setSize(size);
}

void LoadingBar::draw() {
    if (share <= 0)
        return;
    const float width = size().width * share / 100;
    const Size natural = picture->naturalSize();
    // If the picture has a slice (a middle part that can be stretched), make it shorter, so that it keeps its round
    // ends. Crop it if it has none, or if the ends don't fit.
    const bool hasSlice = middle != Rect{};
    // The ends are as wide as the picture without its middle. A picture 60 wide with a middle of
    // 20 has ends of 40. In a bar 200 wide, 30% gives 60 and is stretched, but 10% gives 20 and is
    // cropped.
    const bool isCropped = !hasSlice || width < natural.width - middle.width;
    if (isCropped) {
        // With a slice, the part is as wide as the bar, so the end isn't squeezed. Without one,
        // 30% of a picture 60 wide is a part of 18, drawn as wide as 30% of the bar.
        const float part = hasSlice ? width : natural.width * share / 100;
        // The slice refers to the whole picture, so it is off while only a part is shown.
        picture->setSlice({});
        picture->setTextureRect({reversed ? natural.width - part : 0, 0, part, natural.height});
    }
    picture->setSize({width, size().height});
    picture->setPositionX(reversed ? size().width - width : 0);
    Renderer::instance().drawPart(picture);
    if (isCropped) {
        picture->setTextureRect({0, 0, natural.width, natural.height});
        picture->setSlice(middle);
    }
}

RefPtr<Widget> LoadingBar::createEmpty() const {
    return emptyWidget<LoadingBar>("LoadingBar");
}

void LoadingBar::copyProperties(const Widget& from) {
    const auto* other = as<const LoadingBar>(&from);
    if (other) {
        setSlice(other->middle);
        if (!other->path.empty())
            setImage(other->path);
        share = other->share;
        reversed = other->reversed;
    }
    Widget::copyProperties(from);
    // Copied after the base class's part, because a call of setSize() there would clear the flag.
    if (other)
        fitsImage = other->fitsImage;
}

} // namespace engine
