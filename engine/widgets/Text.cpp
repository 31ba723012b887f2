/*
 * Wraps a Label as a widget and keeps the widget's size in step with it. Setters that can change
 * the layout end in refresh(), which gives the label its dimensions and takes over the resulting
 * size. The setters for outline, shadow and alignment just pass their value on. The label isn't a
 * child node, so draw() hands it to the renderer itself.
 */
#include "engine/widgets/Text.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

Text::Text() : drawn(Label::create()) {
    drawn->setAnchor({0, 0});
}

RefPtr<Text> Text::create(const std::string& text, const std::string& font, float fontSize) {
    auto widget = makeAndInit<Text>();
    // The font goes straight to the label, so that setString() measures the text once, with
    // everything set.
    widget->drawn->setFont(font);
    widget->drawn->setFontSize(fontSize);
    widget->setString(text);
    return widget;
}

bool Text::init() {
    refresh();
    return Widget::init();
}

const std::string& Text::string() const {
    return drawn->string();
}
void Text::setString(const std::string& text) {
    drawn->setString(text);
    refresh();
}
const std::string& Text::font() const {
    return drawn->font();
}
void Text::setFont(const std::string& path) {
    drawn->setFont(path);
    refresh();
}
float Text::fontSize() const {
    return drawn->fontSize();
}
void Text::setFontSize(float size) {
    drawn->setFontSize(size);
    refresh();
}
Outline Text::outline() const {
    return drawn->outline();
}
void Text::setOutline(const Outline& outline) {
    drawn->setOutline(outline);
}
Shadow Text::shadow() const {
    return drawn->shadow();
}
void Text::setShadow(const Shadow& shadow) {
    drawn->setShadow(shadow);
}
EAlign Text::align() const {
    return drawn->align();
}
void Text::setAlign(EAlign align) {
    drawn->setAlign(align);
}
EVerticalAlign Text::verticalAlign() const {
    return drawn->verticalAlign();
}
void Text::setVerticalAlign(EVerticalAlign align) {
    drawn->setVerticalAlign(align);
}

void Text::setAutoSize(bool autoSize) {
    fitsText = autoSize;
    refresh();
}

void Text::setSize(Size size) {
    // The box is stored even while the widget fits its text. After setSize({200, 50}), a later
    // setAutoSize(false) wraps the text in 200 x 50.
    box = size;
    if (!fitsText)
        refresh();
}

Size Text::renderedSize() const {
    return drawn->renderedSize();
}

void Text::refresh() {
    // An empty Size stands for no box, so the label takes the size of its text.
    drawn->setDimensions(fitsText ? Size{} : box);
    // Call the base class, because Text::setSize() would overwrite box with the measured size.
    Widget::setSize(drawn->size());
}

void Text::draw() {
    Renderer::instance().drawPart(drawn);
}

RefPtr<Widget> Text::createEmpty() const {
    return emptyWidget<Text>("Text");
}

void Text::copyProperties(const Widget& from) {
    if (const auto* other = as<const Text>(&from)) {
        fitsText = other->fitsText;
        box = other->box;
        drawn->copyText(*other->drawn);
        // The size depends on the flag, the box and the label's text, so measure after all three
        // are copied.
        refresh();
    }
    Widget::copyProperties(from);
}

} // namespace engine
