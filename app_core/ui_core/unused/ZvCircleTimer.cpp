/*
 * Draws elapsed time as a fan of overlapping slices. startTimer() lays down the first two, and
 * update() turns the newest one to the current angle, leaving it behind whenever another is added.
 * Once past 360 degrees the full circle stays until stopTimer() or a new startTimer().
 */
#include "app_core/ui_core/unused/ZvCircleTimer.h"

namespace {

constexpr double degreesPerSlice = 10;

} // namespace

bool ZvCircleTimer::init() {
    if (!initWithFile("timer/circle.png"))
        return false;
    startUpdates();
    return true;
}

void ZvCircleTimer::startTimer(float seconds) {
    removeAllChildren();
    // The first slice stays at its initial angle to mark the start, while the second one turns.
    addSlice();
    currentSlice = addSlice();
    sliceCount = 2;
    elapsed = 0;
    duration = seconds;
    running = true;
}

void ZvCircleTimer::stopTimer() {
    removeAllChildren();
    // The pointer doesn't own the slice, so it must not outlive the children removed above.
    currentSlice = nullptr;
    running = false;
}

engine::Node* ZvCircleTimer::addSlice() {
    const auto slice = ZvSprite::create("timer/circle_slice.png");
    if (!slice)
        return nullptr;
    slice->setPosition(size().width / 2, size().height / 2);
    addChild(slice);
    return slice;
}

// Turns the current slice and adds a new one every few degrees. The earlier slices stay, so the circle fills up.
void ZvCircleTimer::update(float dt) {
    ZvSprite::update(dt);
    if (!running)
        return;
    elapsed += dt;
    const double angle = static_cast<double>(elapsed) * 360 / static_cast<double>(duration);
    if (angle > 360)
        return;
    // With two slices the threshold is 2 * 10 - 10 = 10 degrees, with three it is 20. At most one
    // slice is added per update, however long the frame was.
    if (angle > sliceCount * degreesPerSlice - degreesPerSlice) {
        currentSlice = addSlice();
        ++sliceCount;
    }
    if (currentSlice)
        currentSlice->setRotation(static_cast<float>(angle));
}
