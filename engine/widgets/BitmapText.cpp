/*
 * Shows text through a Label that the widget owns and draws itself, rather than adding it as a
 * child. Each setter changes the label and then calls refresh(), which gives the widget the
 * label's size.
 */
#include "engine/widgets/BitmapText.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

BitmapText::BitmapText() : drawn(Label::create()) {
    // The label starts at the widget's corner, so that both cover the same area.
    drawn->setAnchor({0, 0});
}

RefPtr<BitmapText> BitmapText::create(const std::string& text, const std::string& font) {
    auto result = makeAndInit<BitmapText>();
    result->setFont(font);
    result->setString(text);
    return result;
}

bool BitmapText::init() {
    drawn->setOutline({{60, 30, 10, 255}, 2});
    refresh();
    return Widget::init();
}

const std::string& BitmapText::string() const {
    return drawn->string();
}
void BitmapText::setString(const std::string& text) {
    drawn->setString(text);
    refresh();
}
const std::string& BitmapText::font() const {
    return drawn->font();
}
void BitmapText::setFont(const std::string& path) {
    drawn->setFont(path);
    refresh();
}
float BitmapText::fontSize() const {
    return drawn->fontSize();
}
void BitmapText::setFontSize(float size) {
    drawn->setFontSize(size);
    refresh();
}

// Does nothing, since the size follows from the text.
void BitmapText::setSize(Size) {}

void BitmapText::refresh() {
    // Calls the base class, since this class's own setSize() does nothing. Needed after every
    // change to the label, or the widget would keep its old size.
    Widget::setSize(drawn->size());
}

void BitmapText::draw() {
    Renderer::instance().drawPart(drawn);
}

RefPtr<Widget> BitmapText::createEmpty() const {
    return emptyWidget<BitmapText>("BitmapText");
}

void BitmapText::copyProperties(const Widget& from) {
    // From another kind of widget, only the common properties are copied.
    if (const auto* other = as<const BitmapText>(&from)) {
        drawn->copyText(*other->drawn);
        refresh();
    }
    Widget::copyProperties(from);
}

} // namespace engine
