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
    const float part = share / 100;
    const Size natural = picture->naturalSize();
    const Rect whole{0, 0, natural.width, natural.height};
    if (middle == Rect{}) {
        // If the picture has no slice (a middle part that can be stretched), crop it. Otherwise make it shorter, so
        // that it keeps its round ends.
        const float width = natural.width * part;
        picture->setTextureRect({reversed ? natural.width - width : 0, 0, width, natural.height});
    }
    picture->setSize({size().width * part, size().height});
    picture->setPositionX(reversed ? size().width * (1 - part) : 0);
    Renderer::instance().drawPart(picture);
    if (middle == Rect{})
        picture->setTextureRect(whole);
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
    if (other)
        fitsImage = other->fitsImage;
}

} // namespace engine
