/*
 * Adds a background picture and calls to a delegate to TextField. Each input method lets the base
 * class act first, so the delegate finds the new state. Typing and erasing compare the text before
 * and after, so input that changes nothing isn't reported.
 */
#include "engine/widgets/EditBox.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

RefPtr<EditBox> EditBox::create(Size size, const std::string& image) {
    auto box = makeAndInit<EditBox>();
    box->setSize(size);
    if (!image.empty())
        box->setImage(image);
    return box;
}

void EditBox::setImage(const std::string& path) {
    background = SliceSprite::create();
    background->setAnchor({0, 0});
    background->setImageOrBox(path);
}

void EditBox::onEditing(bool begins) {
    if (!told)
        return;
    if (begins)
        told->editBoxEditingDidBegin(this);
    else
        told->editBoxEditingDidEnd(this);
}

void EditBox::insert(std::string_view typed) {
    const std::string before = string();
    TextField::insert(typed);
    if (told && string() != before)
        told->editBoxTextChanged(this, string());
}

void EditBox::eraseLast() {
    const std::string before = string();
    TextField::eraseLast();
    if (told && string() != before)
        told->editBoxTextChanged(this, string());
}

void EditBox::returnPressed() {
    // Keeps the box alive until the end of this method, even if the handling of the key drops the
    // last other reference.
    const RefPtr<EditBox> self(this);
    TextField::returnPressed();
    if (told)
        told->editBoxReturn(this);
}

void EditBox::draw() {
    if (background) {
        // Done at each draw, so the picture follows the size without an override of setSize().
        background->setSize(size());
        Renderer::instance().drawPart(background);
    }
    TextField::draw();
}

RefPtr<Widget> EditBox::createEmpty() const {
    return emptyWidget<EditBox>("EditBox");
}

void EditBox::copyProperties(const Widget& from) {
    // The path is taken from the sprite, since the box doesn't store it.
    if (const auto* other = as<const EditBox>(&from); other && other->background)
        setImage(other->background->image());
    TextField::copyProperties(from);
}

} // namespace engine
