/*
 * Draws a picture and a title as parts of the widget, and animates a zoom while it's pressed.
 * Changes of state or image paths go through refresh(), which picks the picture. fitsImage records
 * whether the size follows the picture: setSize() clears it, and fitImage() sets it again. In each
 * frame, visit() advances the zoom and sets the transform before draw() runs.
 */
#include "engine/widgets/Button.h"

#include "engine/core/Core.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Renderer.h"
#include "engine/widgets/CopyNode.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

namespace {

constexpr Size placeholderSize{100, 40};

// Duration of the animation to the pressed size and back.
constexpr float zoomSeconds = 0.06f;

} // namespace

Button::Button() : picture(SliceSprite::createForWidget()) {}

RefPtr<Button> Button::create(const std::string& image, const std::string& pressed, const std::string& disabled) {
    auto button = makeAndInit<Button>();
    button->setPressedImage(pressed);
    button->setDisabledImage(disabled);
    // An empty path is skipped, since setImage() would still fit the button to a picture that was
    // never loaded.
    if (!image.empty())
        button->setImage(image);
    return button;
}

bool Button::init() {
    setTouchEnabled(true);
    return Widget::init();
}

void Button::setImage(const std::string& path) {
    normalPath = path;
    // Must come before fitImage(), which measures the picture that is loaded now.
    refresh();
    fitImage();
}
void Button::setPressedImage(const std::string& path) {
    pressedPath = path;
    refresh();
}
void Button::setDisabledImage(const std::string& path) {
    disabledPath = path;
    refresh();
}
void Button::setSlice(const Rect& slice) {
    middle = slice;
    picture->setSlice(slice);
}
void Button::setPressedColor(Color color) {
    heldColor = color;
    refresh();
}

// Shows the picture for the current state, stretched to the button.
void Button::refresh() {
    // The disabled picture takes precedence over the pressed one. A state without its own picture
    // falls back to the next choice, in the end the normal one.
    const std::string& path = !bright() && !disabledPath.empty()      ? disabledPath
                              : highlighted() && !pressedPath.empty() ? pressedPath
                                                                      : normalPath;
    // Set before the early return, since the tint changes with the state even if the picture stays
    // the same.
    picture->setColor(highlighted() ? heldColor : Color::white);
    const bool unchanged = picture->texture() && picture->image() == path;
    if (path.empty() || unchanged)
        return;
    picture->setImageOrBox(path, placeholderSize);
    // An auto-sized button without a size yet is left out, as its picture would shrink to nothing.
    // fitImage() sets the size afterwards.
    if (!fitsImage || size() != Size{})
        picture->setSize(size());
}

void Button::fitImage() {
    if (!fitsImage)
        return;
    // Goes through setSize() so that the picture and title follow. That clears fitsImage, so it's
    // set again below.
    setSize(picture->naturalSize());
    fitsImage = true;
}

void Button::setAutoSize(bool autoSize) {
    fitsImage = autoSize;
    // Without a normal picture there is nothing to measure yet. setImage() fits the button later.
    if (!normalPath.empty())
        fitImage();
}

void Button::setSize(Size wanted) {
    fitsImage = false;
    // Read before the base class overwrites it, as the title's shift depends on it.
    const Size before = size();
    Widget::setSize(wanted);
    picture->setSize(wanted);
    // Moves the title by half the growth, which keeps its distance from the centre. From 100 x 40
    // to 140 x 60, a title at (50, 20) moves to (70, 30).
    if (titleText)
        titleText->setPosition(titleText->position() +
                               Vec2{wanted.width - before.width, wanted.height - before.height} / 2);
}

Label* Button::titleLabel() const {
    // Created even in const getters such as titleFont(), hence the mutable field. The button keeps
    // ownership.
    if (!titleText) {
        titleText = Label::create();
        titleText->setPosition(size().width / 2, size().height / 2);
    }
    return titleText;
}

std::string Button::title() const {
    // Doesn't create the label, so asking for the title of a button without one has no side
    // effect.
    return titleText ? titleText->string() : "";
}
void Button::setTitle(const std::string& title) {
    titleLabel()->setString(title);
}
void Button::setTitleFont(const std::string& path) {
    titleLabel()->setFont(path);
}
std::string Button::titleFont() const {
    return titleLabel()->font();
}
void Button::setTitleSize(float size) {
    titleLabel()->setFontSize(size);
}
float Button::titleSize() const {
    return titleLabel()->fontSize();
}
void Button::setTitleColor(Color color) {
    titleLabel()->setColor(color);
}
Color Button::titleColor() const {
    return titleLabel()->color();
}

void Button::setEnabled(bool enabled) {
    Widget::setEnabled(enabled);
}
void Button::setBright(bool usable) {
    Widget::setBright(usable);
    // Must follow the base call, since refresh() reads bright().
    refresh();
}
void Button::releaseUpEvent() {
    Widget::releaseUpEvent();
}
void Button::onHeldChanged(bool) {
    refresh();
}

void Button::visit() {
    // With a zoom of 0.1 and frames of 1/60 s, each step is about 0.028, so the full zoom is
    // reached in the fourth frame. The absolute value lets a negative zoom, which shrinks the
    // button, work as well.
    const float goal = zooms && highlighted() ? zoom : 0;
    const float step = std::abs(zoom) * static_cast<float>(clock().frameSeconds()) / zoomSeconds;
    zoomNow = zoomNow < goal ? std::min(goal, zoomNow + step) : std::max(goal, zoomNow - step);
    // An exact comparison is enough, since min() and max() stop at the goal itself instead of
    // overshooting it.
    if (zoomNow == 0) {
        Widget::visit();
        return;
    }

    // Enlarge the button around its centre, whatever its anchor, and without changing its scale.
    Renderer& renderer = Renderer::instance();
    const Transform above = renderer.transform;
    const Vec2 center = toParentTransform().apply(Vec2{size().width / 2, size().height / 2});
    const float factor = 1 + zoomNow;
    // The offset keeps the centre in place: for a centre at x = 100 and a factor of 1.1, 110 - 10
    // is 100 again.
    renderer.transform = above * Transform{factor, 0, 0, factor, center.x * (1 - factor), center.y * (1 - factor)};
    Widget::visit();
    // Restored so that whatever is drawn next isn't enlarged too.
    renderer.transform = above;
}

void Button::draw() {
    Renderer& renderer = Renderer::instance();
    if (!normalPath.empty() || picture->texture()) {
        // If there is no picture for a disabled button, show the normal one in grey.
        const bool grey = !bright() && disabledPath.empty();
        if (grey)
            picture->setProgram(RefPtr<Program>(Program::grey()));
        renderer.drawPart(picture);
        // The picture is reused in later frames, so it would stay grey after the button is enabled
        // again.
        if (grey)
            picture->setProgram(nullptr);
    }
    // Like a child, the title takes the button's colour only if that cascades.
    if (!cascadeColor())
        renderer.tint = {255, 255, 255, renderer.tint.a};
    // Drawn last, so that it lies on top of the picture.
    renderer.drawPart(titleText);
}

RefPtr<Widget> Button::createEmpty() const {
    return emptyWidget<Button>("Button");
}

void Button::copyProperties(const Widget& from) {
    const auto* other = as<const Button>(&from);
    if (other) {
        setSlice(other->middle);
        setPressedImage(other->pressedPath);
        setDisabledImage(other->disabledPath);
        setImage(other->normalPath);
        heldColor = other->heldColor;
        zooms = other->zooms;
        zoom = other->zoom;
    }
    Widget::copyProperties(from);
    if (!other)
        return;
    // Set after the size was copied, since any call of setSize() clears it. The title follows for
    // a similar reason: setSize() would shift it.
    fitsImage = other->fitsImage;
    if (const Label* label = other->titleText) {
        titleLabel()->copyText(*label);
        copyNode(*label, *titleText);
    }
}

} // namespace engine
