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

// What a notch of the mouse wheel moves: a list by so many units in this time, or whoever follows fingers.
constexpr float notchDistance = 120;
constexpr float notchSeconds = 0.2f;
constexpr int wheelFinger = 1000;

// Whether a finger there would end at the node, or scroll it.
bool stopsTouch(Node* node, Vec2 where) {
    if (!Rect{0, 0, node->size().width, node->size().height}.contains(node->toLocal(where)))
        return false;
    if (const auto* layer = as<Layer>(node))
        return layer->touchMode() != ETouchMode::OFF && layer->swallow();
    const auto* widget = as<Widget>(node);
    return widget && widget->enabled() && widget->touchEnabled() && (!widget->passTouches() || as<ScrollView>(node));
}

// How far its content can go.
float wayOf(const ScrollView* list) {
    const Size whole = list->innerSize(), shown = list->size();
    return list->direction() == EDirection::HORIZONTAL ? whole.width - shown.width
           : list->direction() == EDirection::VERTICAL ? whole.height - shown.height
                                                       : 0;
}

// Towards its end for notches above 0.
void moveList(ScrollView* list, float notches) {
    if (auto* pages = as<PageView>(list)) {
        if (!pages->isScrolling())
            pages->scrollToPage(pages->currentPage() + (notches > 0 ? 1 : -1));
        return;
    }
    // Quick notches add up, though the list is still on its way.
    static const ScrollView* last = nullptr;
    static float goal = 0;
    const float from = list == last && list->isScrolling() ? goal : list->scrollPercent();
    last = list;
    goal = std::clamp(from + notches * notchDistance / wayOf(list) * 100, 0.f, 100.f);
    if (goal != list->scrollPercent())
        list->scrollTo(goal, notchSeconds);
}

// As one finger that comes down, goes and is lifted.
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

    // What it lies in goes the wheel's way, or else sideways: most mice have but one wheel.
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
