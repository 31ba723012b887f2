/*
 * A box that a tap ticks or clears, with a cross drawn over it while it's ticked. Both sprites are
 * drawn by the widget itself. setSize() stretches the box and centres the cross, whose scale
 * follows in draw().
 */
#include "engine/widgets/CheckBox.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

CheckBox::CheckBox() : box(Sprite::create()), cross(Sprite::create()) {
    box->setAnchor({0, 0});
}

RefPtr<CheckBox> CheckBox::create(const std::string& image, const std::string& crossImage) {
    auto result = makeAndInit<CheckBox>();
    if (!image.empty())
        result->setImage(image);
    if (!crossImage.empty())
        result->setCrossImage(crossImage);
    return result;
}

bool CheckBox::init() {
    setTouchEnabled(true);
    return Widget::init();
}

void CheckBox::setSelected(bool selected) {
    // Sends no event, unlike a tap.
    ticked = selected;
}

void CheckBox::setImage(const std::string& path) {
    boxPath = path;
    box->setImageOrBox(path);
    // setSize() clears the flag, so it's saved and restored. With a fixed size, the call stretches
    // the new picture to that size.
    const bool fits = fitsImage;
    setSize(fits ? box->naturalSize() : size());
    fitsImage = fits;
}

void CheckBox::setCrossImage(const std::string& path) {
    crossPath = path;
    cross->setImageOrBox(path);
}

void CheckBox::setSize(Size size) {
    fitsImage = false;
    Widget::setSize(size);
    box->setSize(size);
    cross->setPosition(size.width / 2, size.height / 2);
}

void CheckBox::onTapped() {
    // Changed before the event is sent, so that a listener sees the new state.
    ticked = !ticked;
    sendEvent(ticked ? SELECTED : UNSELECTED);
}

void CheckBox::draw() {
    Renderer& renderer = Renderer::instance();
    renderer.drawPart(box);
    if (!ticked)
        return;
    // Scale the cross with its box.
    const Size natural = box->naturalSize();
    // Avoids a division by zero when the picture has no width. A 40 wide picture in a 60 wide box
    // scales the cross by 1.5.
    if (natural.width > 0)
        cross->setScale(size().width / natural.width);
    renderer.drawPart(cross);
}

RefPtr<Widget> CheckBox::createEmpty() const {
    return emptyWidget<CheckBox>("CheckBox");
}

void CheckBox::copyProperties(const Widget& from) {
    const auto* other = as<const CheckBox>(&from);
    if (other) {
        if (!other->boxPath.empty())
            setImage(other->boxPath);
        if (!other->crossPath.empty())
            setCrossImage(other->crossPath);
        ticked = other->ticked;
    }
    Widget::copyProperties(from);
    // Copied last, since the setters above may have changed it.
    if (other)
        fitsImage = other->fitsImage;
}

} // namespace engine
