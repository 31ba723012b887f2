#pragma once

#include "engine/actions/Action.h"
#include "engine/core/Color.h"
#include "engine/core/Vec2.h"

#include <functional>
#include <vector>

// Functions that create an action for Node::run. An action reads the node's current values when it starts and ends at
// exactly its target value. With a duration of 0 it jumps there.
namespace engine {

using ActionPtr = RefPtr<Action>;

ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> steps);
template <typename... More>
    requires(std::is_convertible_v<More, ActionPtr> && ...)
ActionPtr sequence(ActionPtr first, More... more) {
    return sequence(std::vector<ActionPtr>{std::move(first), std::move(more)...});
}
template <typename... More>
    requires(std::is_convertible_v<More, ActionPtr> && ...)
ActionPtr together(ActionPtr first, More... more) {
    return together(std::vector<ActionPtr>{std::move(first), std::move(more)...});
}
ActionPtr repeat(const ActionPtr& action, int times);
ActionPtr forever(const ActionPtr& action);

ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> fn);
ActionPtr callWithNode(std::function<void(Node*)> fn);
ActionPtr show();
ActionPtr hide();
ActionPtr removeSelf(bool cleanup = true);

ActionPtr moveTo(float seconds, Vec2 position);
ActionPtr moveBy(float seconds, Vec2 offset);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr scaleTo(float seconds, float x, float y);
ActionPtr rotateTo(float seconds, float degrees);
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr skewTo(float seconds, float x, float y);
ActionPtr fadeTo(float seconds, uint8_t opacity);
ActionPtr fadeIn(float seconds);
ActionPtr fadeOut(float seconds);
ActionPtr tintTo(float seconds, Color color);
// Moves along a cubic Bezier curve. The points are positions, not offsets.
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);

// Change the percentage of a FillSprite or LoadingBar.
ActionPtr progressTo(float seconds, float percent);
ActionPtr progress(float seconds, float from, float to);

// Easings wrap an action, also a whole sequence, and vary its speed. The formulas give its progress at t, the fraction
// of its duration that has passed.
ActionPtr easeIn(const ActionPtr& action, float rate);    // t^rate
ActionPtr easeOut(const ActionPtr& action, float rate);   // 1 - (1 - t)^rate
ActionPtr easeInOut(const ActionPtr& action, float rate); // easeIn in the first half, easeOut in the second
ActionPtr sineOut(const ActionPtr& action);
ActionPtr quadOut(const ActionPtr& action);
ActionPtr expOut(const ActionPtr& action);
ActionPtr backOut(const ActionPtr& action);
ActionPtr elasticOut(const ActionPtr& action, float period = 0.3f);

} // namespace engine
