/*
 * Combines an image button with a countdown label that is refreshed once a second. create()
 * initializes the button and build() then sets up the countdown and label before ticking starts.
 * Each tick writes the remaining time; the one that finds the countdown over stops the ticking and
 * reports the expiry. An optional plate behind the label follows its position and is shown only
 * while time remains.
 */
#include "app_core/ui_core/unused/ZvMenuItemWithTimer.h"

#include "app_core/text/Utils.h"
#include "engine/drawing/Label.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr const char* plateImage = "csd_resources/ui/common/tile_black_depth.png";
constexpr float labelFontSize = 22;
constexpr float labelBottom = 3;

} // namespace

engine::RefPtr<ZvMenuItemWithTimer> ZvMenuItemWithTimer::create(const std::string& image, int64_t seconds,
                                                                ExpiryFn onExpiry, bool useServerTime) {
    const auto button = engine::make<ZvMenuItemWithTimer>();
    if (!button->engine::Button::init())
        return nullptr;
    button->build(image, seconds, std::move(onExpiry), useServerTime);
    return button;
}

void ZvMenuItemWithTimer::build(const std::string& image, int64_t seconds, ExpiryFn onExpiry, bool useServerTime) {
    setImage(image);
    expired = std::move(onExpiry);
    countdown = Countdown(useServerTime);
    countdown.start(seconds);

    label = engine::Label::create("", "", labelFontSize);
    label->setPosition(size().width / 2, labelBottom + label->size().height / 2);
    addChild(label, -1);
    // Comes last because tick() uses the label without checking it. The label stays empty until
    // the first tick.
    startTicking();
}

void ZvMenuItemWithTimer::startTicking() {
    every(1, "countdown", [this](float) { tick(); });
}

void ZvMenuItemWithTimer::tick() {
    const bool isOver = countdown.tick();
    if (plate)
        plate->setVisible(!countdown.isOver());
    if (!isOver) {
        label->setString(Utils::intSecondsToTimerString(countdown.remaining(), false));
        return;
    }
    // Cancelled before the callback runs, so the callback can call setRemainingTime() and its new
    // ticking isn't cancelled here.
    cancel("countdown");
    // Without a callback the label keeps the last time it showed.
    if (!expired)
        return;
    label->setString("");
    expired(this);
}

void ZvMenuItemWithTimer::setRemainingTime(int64_t seconds) {
    // Restarts only a countdown that has run out; a running one keeps its time, and zero or
    // negative values are ignored.
    if (seconds <= 0 || countdown.remaining() >= 1)
        return;
    countdown.start(seconds);
    startTicking();
}

void ZvMenuItemWithTimer::checkAndAddBGImage(const engine::Rect& capInsets, engine::Size plateSize,
                                             engine::Vec2 offset) {
    // Only the first call has an effect, so later insets, sizes and offsets are ignored.
    if (plate)
        return;
    plate = engine::ImageView::create(plateImage);
    plate->setSlice(capInsets);
    plate->setSize(plateSize);
    plateOffset = offset;
    plate->setPosition(label->position() + offset);
    // Hidden until the next tick, which shows it if the countdown is still running.
    plate->setVisible(false);
    addChild(plate, -2);
}

void ZvMenuItemWithTimer::setTimerLabelHeight(float y) {
    label->setPositionY(y);
    // Reapplies the stored offset, so the plate moves together with the label.
    if (plate)
        plate->setPosition(label->position() + plateOffset);
}

void ZvMenuItemWithTimer::setTimerFontSize(float fontSize) {
    label->setFontSize(fontSize);
}

void ZvMenuItemWithTimer::setBGOpacity(uint8_t opacity) {
    if (plate)
        plate->setOpacity(opacity);
}
