#include "engine/input/TouchDispatcher.h"

#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Core.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchEvent.h"
#include "engine/input/TouchListener.h"
#include "engine/nodes/HeldNodes.h"
#include "engine/nodes/Layer.h"
#include "engine/nodes/NodeExtras.h"
#include "engine/widgets/TextField.h"

namespace engine {

// A finger that is down, with the listeners that claimed it, topmost first.
struct TouchDispatcher::Finger {
    RefPtr<Touch> touch;
    std::vector<RefPtr<TouchListener>> claims;
    // The new position, if it moved since the last frame.
    std::optional<Vec2> next;
    // Whether the touch may be the second half of a double tap whose first half has opened something.
    bool isDoubleTap = false;
    // Whether the finger was already down when another one opened something.
    bool isOlder = false;

    bool isClaimedBy(const TouchListener* listener) const {
        return std::any_of(claims.begin(), claims.end(), [listener](const auto& claim) { return claim == listener; });
    }
};

// The two callbacks of a listener for one kind of event: `one` gets a single finger, `all` gets all fingers together.
struct TouchDispatcher::Phase {
    std::function<void(Touch*, TouchEvent*)> TouchListener::* one;
    std::function<void(const std::vector<Touch*>&, TouchEvent*)> TouchListener::* all;
};

namespace {

// Two taps closer than this, in units, are at the same place.
constexpr float samePlace = 40;

bool isSilent() {
    const Scene* scene = runningScene();
    return !scene || scene->listenersRemoved();
}

} // namespace

TouchDispatcher& TouchDispatcher::instance() {
    static auto& dispatcher = *new TouchDispatcher;
    return dispatcher;
}

void TouchDispatcher::walk(Node* node, const Vec2* where, const std::function<void(Node*)>& fn) {
    if (where && !node->visible())
        return;
    const bool onlyItself = where && node->cutsOff(*where);
    const std::vector<Node*>& children = node->drawingOrder();
    size_t i = 0;
    for (; !onlyItself && i < children.size() && children[i]->z() < 0; ++i)
        walk(children[i], where, fn);
    fn(node);
    for (; !onlyItself && i < children.size(); ++i)
        walk(children[i], where, fn);
}

std::shared_ptr<TouchDispatcher::Finger> TouchDispatcher::find(int finger) const {
    const auto found =
        std::find_if(fingers.begin(), fingers.end(), [finger](const auto& f) { return f->touch->id() == finger; });
    return found == fingers.end() ? nullptr : *found;
}

void TouchDispatcher::began(int finger, Vec2 where) {
    cancelled(finger);
    tellMoves();
    if (isSilent())
        return;
    std::vector<RefPtr<TouchListener>> reached;
    walk(runningScene(), &where, [&reached](Node* node) {
        if (node->extras)
            reached.insert(reached.end(), node->extras->listeners.begin(), node->extras->listeners.end());
    });

    const bool isDoubleTap =
        clock().awakeMicros() - openedMicros < noticeMicros && (where - openingTap).length() < samePlace;
    const auto down = std::make_shared<Finger>(Finger{make<Touch>(finger, where), {}, {}, isDoubleTap});
    fingers.push_back(down);
    for (auto entry = reached.rbegin(); entry != reached.rend() && !isSilent(); ++entry) {
        const RefPtr<TouchListener>& listener = *entry;
        Node* node = listener->owner;
        if (!node || !node->isRunning())
            continue;
        const HeldNodes held(node);
        TouchEvent event(node);
        bool claimed = listener->allFingers;
        if (claimed) {
            if (const auto fn = listener->onAllBegan)
                fn({down->touch}, &event);
        } else if (const auto fn = listener->onBegan) {
            claimed = fn(down->touch, &event);
        }
        if (claimed)
            down->claims.push_back(listener);
        if (claimed && node == exempt)
            down->isDoubleTap = false;
        if ((claimed && listener->swallow) || event.isStopped())
            break;
    }
}

void TouchDispatcher::tellClaims(const Fingers& told, const Phase& phase) {
    std::vector<const TouchListener*> knowAll;
    for (const auto& finger : told) {
        const auto claims = finger->claims;
        for (const auto& listener : claims) {
            Node* node = listener->owner;
            if (!node || !node->isRunning() || isSilent() ||
                std::find(knowAll.begin(), knowAll.end(), listener.get()) != knowAll.end())
                continue;
            const HeldNodes held(node);
            TouchEvent event(node);
            if (listener->allFingers) {
                knowAll.push_back(listener.get());
                std::vector<Touch*> touches;
                for (const auto& each : told)
                    if (each->isClaimedBy(listener.get()))
                        touches.push_back(each->touch.get());
                if (const auto fn = (*listener).*phase.all)
                    fn(touches, &event);
            } else if (const auto fn = (*listener).*phase.one) {
                fn(finger->touch, &event);
            }
            if (event.isStopped())
                break;
        }
    }
}

void TouchDispatcher::moved(int finger, Vec2 where) {
    if (const auto down = find(finger))
        down->next = where;
}

void TouchDispatcher::ignoreDoubleTap(const Node* except) {
    if (!tap)
        return;
    exempt = except;
    openingTap = *tap;
    openedMicros = clock().awakeMicros();
    for (const auto& finger : fingers)
        finger->isOlder = true;
    // Count from the next frame on, since the player sees nothing before, and the first frame can take long.
    onMainThread([this] {
        if (openedMicros > 0)
            openedMicros = clock().awakeMicros();
    });
}

void TouchDispatcher::tellMoves() {
    Fingers moving;
    std::copy_if(fingers.begin(), fingers.end(), std::back_inserter(moving), [](const auto& f) { return f->next; });
    if (moving.empty())
        return;
    // Update fingers that didn't move too, so that their previous location is the current one.
    for (const auto& finger : fingers)
        finger->touch->moveTo(std::exchange(finger->next, std::nullopt).value_or(finger->touch->location()));
    tellClaims(moving, {&TouchListener::onMoved, &TouchListener::onAllMoved});
}

void TouchDispatcher::release(int finger, const Phase& phase) {
    const auto down = find(finger);
    if (!down)
        return;
    std::erase(fingers, down);
    // If a listener cancels this finger during tellMoves(), the finger's own move may not have been reported yet. Clear
    // the claims, so that it isn't reported after the end of the touch.
    tellClaims({std::make_shared<Finger>(Finger{down->touch, std::exchange(down->claims, {}), {}})}, phase);
}

void TouchDispatcher::ended(int finger, Vec2 where) {
    tellMoves();
    const auto down = find(finger);
    if (down)
        down->touch->moveTo(where);
    // A swipe counts, even if it begins where the finger has just tapped.
    if (down && down->isDoubleTap && (where - down->touch->startLocation()).length() < samePlace)
        return cancelled(finger);
    // A thumb that was resting on the screen may leave it between the two halves of a double tap.
    if (down && !down->isOlder)
        openedMicros = 0;
    tap = where;
    release(finger, {&TouchListener::onEnded, &TouchListener::onAllEnded});
    tap.reset();
}

void TouchDispatcher::cancelled(int finger) {
    release(finger, {&TouchListener::onCancelled, &TouchListener::onAllCancelled});
}

void TouchDispatcher::cancelAll() {
    while (!fingers.empty())
        cancelled(fingers.back()->touch->id());
}

void TouchDispatcher::keyReleased(int key) {
    // The back key closes the keyboard first.
    if (TextField* field = TextField::active(); field && key == backKey) {
        field->backPressed();
        return;
    }
    if (isSilent())
        return;
    std::vector<RefPtr<Layer>> layers;
    walk(runningScene(), nullptr, [&layers](Node* node) {
        if (Layer* layer = as<Layer>(node); layer && layer->keysEnabled())
            layers.emplace_back(layer);
    });
    KeyEvent event;
    for (auto layer = layers.rbegin(); layer != layers.rend() && !event.isStopped(); ++layer) {
        if (isSilent() || !(*layer)->isRunning() || !(*layer)->keysEnabled())
            continue;
        const HeldNodes held(*layer);
        (*layer)->onKeyReleased(key, &event);
    }
}

void TouchDispatcher::typed(std::string_view text) {
    while (!text.empty()) {
        const RefPtr<TextField> field = TextField::active();
        if (!field)
            return;
        const HeldNodes held(field);
        const size_t end = std::min(text.find('\n'), text.size());
        if (end > 0)
            field->insert(text.substr(0, end));
        else
            field->returnPressed();
        text.remove_prefix(std::max<size_t>(end, 1));
    }
}

void TouchDispatcher::erased() {
    if (const RefPtr<TextField> field = TextField::active()) {
        const HeldNodes held(field);
        field->eraseLast();
    }
}

} // namespace engine
