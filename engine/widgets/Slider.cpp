/*
 * Keeps the slider's value as a whole number, from which the ball's position and the filled width
 * are worked out anew at each draw. Touches go the other way: the finger's place along the width
 * becomes a percentage, and events report the change. The size follows the bar's image until
 * setSize is called from outside, which the flag fitsImage records.
 */
#include "engine/widgets/Slider.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

Slider::Slider()
    : bar(SliceSprite::createForWidget()), filled(SliceSprite::createForWidget()), ball(Sprite::create()) {}

RefPtr<Slider> Slider::create(const std::string& image, const std::string& ballImage) {
    auto slider = makeAndInit<Slider>();
    if (!image.empty())
        slider->setImage(image);
    if (!ballImage.empty())
        slider->setBallImage(ballImage);
    return slider;
}

bool Slider::init() {
    setTouchEnabled(true);
    return Widget::init();
}

// Sends no event, so code can set the value without triggering the callback; onFinger compares the
// values itself.
void Slider::setPercent(int percent) {
    share = std::clamp(percent, 0, 100);
}

void Slider::setImage(const std::string& path) {
    barPath = path;
    bar->setImageOrBox(path, {200, 12});
    // setSize clears fitsImage, so the flag is saved first and put back afterwards. Otherwise a
    // second image would no longer set the size.
    const bool fits = fitsImage;
    setSize(fits ? bar->naturalSize() : size());
    fitsImage = fits;
}

void Slider::setBallImage(const std::string& path) {
    ballPath = path;
    ball->setImageOrBox(path, {32, 32});
}

void Slider::setProgressImage(const std::string& path) {
    progressPath = path;
    filled->setImageOrBox(path, {200, 12});
}

void Slider::setSlice(const Rect& slice) {
    middle = slice;
    bar->setSlice(slice);
    filled->setSlice(slice);
}

void Slider::setSize(Size size) {
    fitsImage = false;
    Widget::setSize(size);
    bar->setSize(size);
}

bool Slider::hits(Vec2 worldPoint) const {
    // Touches on the ball count too, which may extend beyond the bar on all sides.
    const Size knob = ball->size();
    // With a 200 x 12 bar and a 32 x 32 ball, this adds 16 units at each side and 10 above and
    // below.
    const float aside = knob.width / 2, above = std::max(0.f, (knob.height - size().height) / 2);
    return Rect{-aside, -above, size().width + 2 * aside, size().height + 2 * above}.contains(toLocal(worldPoint));
}

void Slider::onFinger(ETouchPhase phase, Vec2 worldPoint) {
    const int before = share;
    if (phase == ETouchPhase::BEGAN)
        shareBeforeTouch = share;
    if (phase == ETouchPhase::CANCELLED) {
        setPercent(shareBeforeTouch);
        if (share != before)
            sendEvent(CHANGED);
        sendEvent(EVENT_CANCELLED);
        return;
    }
    // The minimum of 1 prevents a division by zero. On a width of 200, x = 51 gives 25.5, rounded
    // to 26; places beyond the ends are clamped by setPercent.
    const float width = std::max(size().width, 1.f);
    setPercent(static_cast<int>(std::lround(toLocal(worldPoint).x / width * 100)));
    if (share != before)
        sendEvent(CHANGED);
    if (phase == ETouchPhase::ENDED)
        sendEvent(RELEASED);
}

void Slider::draw() {
    Renderer& renderer = Renderer::instance();
    const float reached = size().width * static_cast<float>(share) / 100;
    renderer.drawPart(bar);
    if (!progressPath.empty() && share > 0) {
        filled->setSize({reached, size().height});
        renderer.drawPart(filled);
    }
    ball->setPosition(reached, size().height / 2);
    renderer.drawPart(ball);
}

RefPtr<Widget> Slider::createEmpty() const {
    return emptyWidget<Slider>("Slider");
}

void Slider::copyProperties(const Widget& from) {
    const auto* other = as<const Slider>(&from);
    if (other) {
        setSlice(other->middle);
        if (!other->barPath.empty())
            setImage(other->barPath);
        if (!other->ballPath.empty())
            setBallImage(other->ballPath);
        if (!other->progressPath.empty())
            setProgressImage(other->progressPath);
        share = other->share;
    }
    Widget::copyProperties(from);
    // Comes last because a call of setSize during the copying would clear the flag.
    if (other)
        fitsImage = other->fitsImage;
}

} // namespace engine
