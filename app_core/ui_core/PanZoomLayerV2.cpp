#include "app_core/ui_core/PanZoomLayerV2.h"

#include "engine/app/App.h"

namespace {

constexpr float tolerance = 1.1920929e-07f;
constexpr float degreesPerRadian = 57.29578f;
// The finger's last movement sets the direction of the momentum. If it differs from the movement before by more than
// this, it's added to the old direction instead of replacing it.
constexpr float sameWayDegrees = 30;
constexpr double slowest = 0.004;
constexpr float zoomSeconds = 1;
// A finger that moves further than this, in units, isn't tapping.
constexpr float tapRadius = 10;
// While the layer moves faster than this, in units per second, the player can't aim at anything on it.
constexpr float fastestToAim = 100;

float degrees(engine::Vec2 way) {
    return std::atan2(way.y, way.x) * degreesPerRadian;
}

} // namespace

bool PanZoomLayerV2::init() {
    if (!engine::ColorLayer::init())
        return false;
    setColor({255, 0, 0, 255});
    setOpacity(0);
    setAnchor({0, 0});
    setTouchMode(engine::ETouchMode::MULTI);
    return true;
}

void PanZoomLayerV2::setPosition(engine::Vec2 wanted) {
    engine::Node::setPosition(getCorrectedPosition(wanted));
}

void PanZoomLayerV2::setScale(float wanted) {
    engine::ColorLayer::setScale(std::clamp(wanted, std::min(minScale, maxScale), maxScale));
    setPosition(position());
}

void PanZoomLayerV2::SetPanBoundsRect(const engine::Rect& bounds) {
    panBounds = bounds;
    const engine::Size screen = engine::visibleSize();
    minScale = std::max(bounds.width / screen.width, bounds.height / screen.height);
}

engine::Vec2 PanZoomLayerV2::getCorrectedPosition(engine::Vec2 wanted) const {
    if (panBounds == engine::Rect{})
        return wanted;
    const engine::Vec2 covered{size().width * scale(), size().height * scale()};
    engine::Vec2 corrected = wanted;
    if (wanted.x - panBounds.x > tolerance)
        corrected.x = panBounds.x;
    if (wanted.y - panBounds.y > tolerance)
        corrected.y = panBounds.y;
    // Check the right and top edges last, so that they take precedence. Use the requested position, not the corrected
    // one.
    if (panBounds.right() - (wanted.x + covered.x) > tolerance)
        corrected.x = panBounds.right() - covered.x;
    if (panBounds.top() - (wanted.y + covered.y) > tolerance)
        corrected.y = panBounds.top() - covered.y;
    return corrected;
}

void PanZoomLayerV2::autoZoomAt(engine::Vec2 point, float targetScale) {
    const engine::Vec2 target = engine::Vec2{panBounds.width / 2, panBounds.height / 2} - point * targetScale;
    zoomLeft = zoomSeconds;
    panRate = (target - position()) / zoomSeconds;
    zoomRate = (targetScale - scale()) / zoomSeconds;
}

void PanZoomLayerV2::deltaautoZoom(float dt) {
    if (zoomLeft <= tolerance)
        return;
    const engine::Vec2 next = position() + panRate * dt;
    setScale(scale() + zoomRate * dt);
    setPosition(next);
    zoomLeft -= dt;
}

void PanZoomLayerV2::onEnter() {
    engine::ColorLayer::onEnter();
    startUpdates();
}

void PanZoomLayerV2::onExit() {
    cancelAll();
    stopUpdates();
    engine::ColorLayer::onExit();
    held.clear();
}

void PanZoomLayerV2::update(float dt) {
    if (held.size() == 1) {
        // The momentum decreases while the finger rests.
        speed *= static_cast<double>(dt) * 40 * 0.95;
        return;
    }
    if (!held.empty())
        return;
    deltaautoZoom(dt);
    glideSpeed = 0;
    speed = std::abs(speed);
    if (speed < static_cast<double>(tolerance))
        return;
    if (speed < slowest) {
        speed = 0;
        return;
    }
    const double share = std::min(static_cast<double>(dt) * 60, 0.99);
    speed = share * (speed - share * speed * 0.025);
    const float way = 2.5f * static_cast<float>(speed);
    const engine::Vec2 before = position();
    setPosition(before + engine::Vec2{direction.x * size().width * way, direction.y * size().height * way});
    glideSpeed = position().distance(before) / std::max(dt, 0.001f);
}

void PanZoomLayerV2::onTouchesBegan(const std::vector<engine::Touch*>& touches, engine::TouchEvent*) {
    if (holding)
        return;
    const bool stopsMomentum = held.empty() && glideSpeed > fastestToAim;
    for (Finger& finger : held)
        finger.from = finger.touch->location();
    for (engine::Touch* touch : touches)
        held.push_back({touch, touch->location(), stopsMomentum});
    direction = {};
    speed = 0;
    zoomLeft = 0;
}

void PanZoomLayerV2::onTouchesMoved(const std::vector<engine::Touch*>&, engine::TouchEvent*) {
    if (holding || held.empty())
        return;
    if (std::ranges::any_of(held, [](const auto& f) { return f.touch->location().distance(f.from) > tapRadius; }))
        for (Finger& finger : held)
            finger.moved = true;
    if (held.size() == 1)
        pan(held[0].touch);
    else
        pinch(held[0].touch, held[1].touch);
}

bool PanZoomLayerV2::fingerMoved(engine::Vec2 start) const {
    return std::ranges::any_of(held, [start](const auto& f) { return f.moved && f.touch->startLocation() == start; });
}

void PanZoomLayerV2::pan(engine::Touch* touch) {
    const engine::Vec2 movement = touch->location() - touch->previousLocation();
    setPosition(position() + movement);
    // The remainder is the smaller angle between this movement and the previous one, also across the jump from 180° to
    // -180°.
    if (std::abs(std::remainder(degrees(movement) - degrees(lastMovement), 360.f)) <= sameWayDegrees)
        direction = {};
    lastMovement = movement;
    direction += {movement.x / size().width, movement.y / size().height};
    speed += 4 * static_cast<double>(direction.length());
}

void PanZoomLayerV2::pinch(engine::Touch* first, engine::Touch* second) {
    const engine::Vec2 middle = (first->location() + second->location()) / 2;
    const engine::Vec2 before = (first->previousLocation() + second->previousLocation()) / 2;
    const float distanceBefore = first->previousLocation().distance(second->previousLocation());
    const float oldScale = scale();
    if (distanceBefore > 0) {
        // Keep the point between the fingers in place.
        const engine::Vec2 point = toLocal(before);
        const engine::Vec2 start = position();
        setScale(oldScale * first->location().distance(second->location()) / distanceBefore);
        if (scale() != oldScale)
            setPosition(start - point * (scale() - oldScale));
    }
    if (middle != before)
        setPosition(position() + middle - before);
}

void PanZoomLayerV2::onTouchesEnded(const std::vector<engine::Touch*>& touches, engine::TouchEvent*) {
    if (holding)
        return;
    for (engine::Touch* touch : touches)
        std::erase_if(held, [touch](const Finger& finger) { return finger.touch == touch; });
}

// Handles a cancelled touch like one that has ended. Otherwise, the next drag would count as a pinch.
void PanZoomLayerV2::onTouchesCancelled(const std::vector<engine::Touch*>& touches, engine::TouchEvent* event) {
    onTouchesEnded(touches, event);
}
