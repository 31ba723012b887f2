#include "app_core/ui_core/ZvLabelWithBackground.h"

#include "app_core/text/LocalizationManager.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"

namespace {

// Extra width of the background until setString() is called for the first time.
constexpr float firstExtraWidth = 30;

engine::Size sum(engine::Size size, float width, float height) {
    return {size.width + width, size.height + height};
}

} // namespace

engine::RefPtr<ZvLabelWithBackground> ZvLabelWithBackground::create(const std::string& background) {
    return create(background, {12, 12, 60, 2}, 22, "csd_resources/fonts/Roboto-Medium.ttf", 0, 0);
}

engine::RefPtr<ZvLabelWithBackground> ZvLabelWithBackground::create(const std::string& background,
                                                                    const engine::Rect& capInsets, float fontSize) {
    return create(background, capInsets, fontSize, "csd_resources/fonts/Roboto-Regular.ttf", 0, 0);
}

engine::RefPtr<ZvLabelWithBackground> ZvLabelWithBackground::create(const std::string& background,
                                                                    const engine::Rect& capInsets, float fontSize,
                                                                    const std::string& font, float marginX,
                                                                    float marginY) {
    const auto node = engine::make<ZvLabelWithBackground>();
    return node->initWithFile(background, capInsets, fontSize, font, marginX, marginY) ? node : nullptr;
}

bool ZvLabelWithBackground::initWithFile(const std::string& image, const engine::Rect& capInsets, float fontSize,
                                         const std::string& font, float marginX, float marginY) {
    if (!engine::Node::init())
        return false;
    margin = {marginX, marginY};
    setAnchor({0.5f, 0.5f});

    background = engine::SliceSprite::create(image, capInsets);
    if (!background)
        background = engine::SliceSprite::create();
    background->setCascadeOpacity(true);
    background->setNormalizedPosition({0.5f, 0.5f});
    addChild(background);

    label = engine::Label::create("setme-setme", font, fontSize);
    label->setColor(engine::Color::black);
    label->setNormalizedPosition({0.5f, 0.5f});
    background->addChild(label);

    background->setSize(sum(label->size(), firstExtraWidth + 2 * marginX, 2 * marginY));
    setSize(sum(label->size(), 2 * marginX, 2 * marginY));
    return true;
}

void ZvLabelWithBackground::refreshSize() {
    const engine::Size text = label->size();
    engine::Size whole = fixedSize;
    if (usePerSidePaddings)
        whole = sum(text, leftPadding + rightPadding, topPadding + bottomPadding);
    else if (fixedSize == engine::Size{})
        whole = sum(text, 2 * margin.x, 2 * margin.y);
    background->setSize(whole);
    setSize(whole);
    if (usePerSidePaddings)
        label->setPosition(leftPadding + text.width / 2, bottomPadding + text.height / 2);
    updateLeftIconPositionAndScale();
}

void ZvLabelWithBackground::setString(const std::string& text) {
    LocalizationManager::getInstance().setFontAndStringForUILabel(label, text);
    refreshSize();
}

std::string ZvLabelWithBackground::getString() const {
    return label->string();
}

void ZvLabelWithBackground::setFontSize(float fontSize) {
    label->setFontSize(fontSize);
    refreshSize();
}

void ZvLabelWithBackground::setMargin(engine::Vec2 newMargin) {
    margin = newMargin;
    refreshSize();
}

void ZvLabelWithBackground::setFixedSize(engine::Size newSize) {
    fixedSize = newSize;
    refreshSize();
}

void ZvLabelWithBackground::setLabelColor(engine::Color newColor) {
    label->setColor(newColor);
}

void ZvLabelWithBackground::setBackgroundColor(engine::Color newColor) {
    background->setColor(newColor);
}

void ZvLabelWithBackground::setBackgroundOpacity(uint8_t newOpacity) {
    background->setOpacity(newOpacity);
}

void ZvLabelWithBackground::addIconToTheLeft(const std::string& image, engine::Vec2 offset) {
    iconOffset = offset;
    if (leftIcon)
        leftIcon->removeFromParent();
    leftIcon = engine::Sprite::create(image);
    if (!leftIcon)
        return;
    updateLeftIconPositionAndScale();
    addChild(leftIcon);
}

void ZvLabelWithBackground::updateLeftIconPositionAndScale() {
    if (!leftIcon || leftIcon->size().height <= 0)
        return;
    leftIcon->setScale(size().height / leftIcon->size().height);
    leftIcon->setPosition(iconOffset.x, size().height / 2 + iconOffset.y);
}
