#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/input/TouchEvent.h"
#include "engine/nodes/HeldNodes.h"
#include "engine/nodes/Layer.h"
#include "engine/widgets/PageView.h"

namespace engine {

namespace {

// For each notch of the mouse wheel, a list scrolls by notchDistance, in design units, within notchSeconds. Layers that
// follow several fingers are dragged by the same distance.
constexpr float notchDistance = 120;
constexpr float notchSeconds = 0.2f;
// The id of the simulated finger that drags a layer.
constexpr int wheelFinger = 1000;

// Returns whether the node keeps the mouse wheel at this position from the nodes below it. A scroll view does so, and
// so does any node that keeps touches from them, such as a popup's layer.
bool stopsTouch(Node* node, Vec2 where) {
    if (!Rect{0, 0, node->size().width, node->size().height}.contains(node->toLocal(where)))
        return false;
    if (const auto* layer = as<Layer>(node))
        return layer->touchMode() != ETouchMode::OFF && layer->swallow();
    const auto* widget = as<Widget>(node);
    return widget && widget->enabled() && widget->touchEnabled() && (!widget->passTouches() || as<ScrollView>(node));
}

// Returns how far the list can scroll.
float wayOf(const ScrollView* list) {
    const Size whole = list->innerSize(), shown = list->size();
    return list->direction() == EDirection::HORIZONTAL ? whole.width - shown.width
           : list->direction() == EDirection::VERTICAL ? whole.height - shown.height
                                                       : 0;
}

// Scrolls towards the list's end if notches is positive.
void moveList(ScrollView* list, float notches) {
    if (auto* pages = as<PageView>(list)) {
        if (!pages->isScrolling())
            pages->scrollToPage(pages->currentPage() + (notches > 0 ? 1 : -1));
        return;
    }
    // Add up quick notches, even if the list is still scrolling.
    static const ScrollView* last = nullptr;
    static float goal = 0;
    const float from = list == last && list->isScrolling() ? goal : list->scrollPercent();
    last = list;
    goal = std::clamp(from + notches * notchDistance / wayOf(list) * 100, 0.f, 100.f);
    if (goal != list->scrollPercent())
        list->scrollTo(goal, notchSeconds);
}

// Simulates a finger that touches the layer, moves and is lifted.
void dragLayer(Layer* layer, Vec2 where, Vec2 notches) {
    const auto finger = make<Touch>(wheelFinger, where);
    TouchEvent event(layer);
    layer->onTouchesBegan({finger}, &event);
    finger->moveTo(where + Vec2{-notches.x, -notches.y} * notchDistance);
    layer->onTouchesMoved({finger}, &event);
    layer->onTouchesEnded({finger}, &event);
}

} // namespace

void TouchDispatcher::wheelTurned(Vec2 where, Vec2 notches) {
    if (!runningScene() || runningScene()->listenersRemoved() || !fingers.empty())
        return;
    Node* topmost = nullptr;
    walk(runningScene(), &where, [&](Node* node) {
        if (stopsTouch(node, where))
            topmost = node;
    });

    // Prefer a list that scrolls in the wheel's direction. Otherwise scroll one of the other direction, since most mice
    // have only one wheel.
    const bool isSideways = notches.x != 0;
    ScrollView* found = nullptr;
    for (Node* node = topmost; node; node = node->parent()) {
        if (auto* layer = as<Layer>(node); layer && layer->touchMode() == ETouchMode::MULTI && !found) {
            const HeldNodes held(layer);
            dragLayer(layer, where, notches);
            return;
        }
        auto* list = as<ScrollView>(node);
        if (!list || !list->enabled() || !list->touchEnabled() || wayOf(list) <= 0)
            continue;
        const bool agrees = (list->direction() == EDirection::HORIZONTAL) == isSideways;
        if (agrees || !found)
            found = list;
        if (agrees)
            break;
    }
    if (!found)
        return;
    const HeldNodes held(found);
    moveList(found, isSideways ? notches.x : -notches.y);
}

} // namespace engine
