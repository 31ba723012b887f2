#include "engine/actions/Actions.h"

#include "engine/drawing/FillSprite.h"
#include "engine/nodes/Node.h"
#include "engine/widgets/LoadingBar.h"

#include <numbers>

// Actions that change a value over time, and easing curves.
namespace engine {

namespace {

// An action ends as soon as it has no more than this many seconds left. Without it, rounding errors in the sum of frame
// times could delay the end by a frame.
constexpr float tolerance = 1e-4f;

// With this value, the easing backOut moves past the target by 10 % of the change, and then back.
constexpr float backSwing = 1.70158f;

using Curve = std::function<float(float)>;
// Shows the node at a fraction of its change: 0 is the start, 1 the end. Easing curves may go beyond these limits.
using Show = std::function<void(float)>;
// Reads a node's current values and returns the function that changes them.
using Begin = std::function<Show(Node*)>;

float between(float from, float to, float share) {
    return from + (to - from) * share;
}

Vec2 between(Vec2 from, Vec2 to, float share) {
    return from + (to - from) * share;
}

uint8_t between(uint8_t from, uint8_t to, float share) {
    return static_cast<uint8_t>(
        std::clamp(std::lround(between(static_cast<float>(from), static_cast<float>(to), share)), 0L, 255L));
}

class Change final : public Action {
public:
    Change(float time, Begin function, Curve wayOfTime = {})
        : seconds(time), begin(std::move(function)), curve(std::move(wayOfTime)) {}

    ActionPtr clone() const override { return make<Change>(seconds, begin, curve); }
    float duration() const override { return seconds; }

    void start(Node* node) override {
        Action::start(node);
        passed = 0;
        show = begin(node);
    }

    float step(float dt) override {
        passed += dt;
        const bool over = passed >= seconds - tolerance;
        const float share = over ? 1 : passed / seconds;
        if (show)
            show(over || !curve ? share : curve(share));
        return over ? std::max(passed - seconds, 0.f) : goesOn;
    }

    ActionPtr along(Curve outer) const {
        if (!curve)
            return make<Change>(seconds, begin, std::move(outer));
        return make<Change>(seconds, begin,
                            [outer = std::move(outer), inner = curve](float share) { return inner(outer(share)); });
    }

private:
    float seconds;
    Begin begin;
    Curve curve;
    Show show;
    float passed = 0;
};

// Eases an action that has steps of its own, such as a sequence, by varying its speed.
class Warped final : public Action {
public:
    Warped(ActionPtr action, Curve wayOfTime) : inner(std::move(action)), curve(std::move(wayOfTime)) {}

    ActionPtr clone() const override { return make<Warped>(inner->clone(), curve); }
    float duration() const override { return inner->duration(); }

    void start(Node* node) override {
        Action::start(node);
        inner->start(node);
        passed = given = 0;
    }

    float step(float dt) override {
        const float whole = inner->duration();
        passed += dt;
        const bool over = passed >= whole - tolerance;
        // The inner action can't run backwards, even if the curve does, and mustn't end before the last frame.
        const float due =
            over ? whole + 1 : std::max(given, std::min(curve(passed / whole) * whole, whole - 2 * tolerance));
        inner->step(due - std::exchange(given, due));
        return over ? std::max(passed - whole, 0.f) : goesOn;
    }

    void stopped() override {
        if (inner->node())
            inner->stopped();
        Action::stopped();
    }

private:
    ActionPtr inner;
    Curve curve;
    float passed = 0;
    float given = 0;
};

ActionPtr eased(const ActionPtr& action, Curve curve) {
    if (const auto* change = as<const Change>(action.get()))
        return change->along(std::move(curve));
    return action ? make<Warped>(action, std::move(curve)) : nullptr;
}

// Changes a value by an offset. If other actions change the same value at the same time, all changes add up.
template <typename T, typename Get, typename Set>
ActionPtr changeBy(float seconds, T offset, const Get& get, const Set& set) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = get(node), last = get(node)](float share) mutable {
            from = from + (get(node) - last);
            last = from + offset * share;
            set(node, last);
        };
    });
}

// Changes the percentage of a FillSprite or LoadingBar, from `start` or else from the current one. Does nothing on
// other nodes.
ActionPtr progressFrom(float seconds, std::optional<float> start, float end) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        const auto showOn = [=](auto* bar) -> Show {
            const float from = start.value_or(bar->percent());
            return [=](float share) { bar->setPercent(between(from, end, share)); };
        };
        if (auto* sprite = dynamic_cast<FillSprite*>(node))
            return showOn(sprite);
        if (auto* bar = dynamic_cast<LoadingBar*>(node))
            return showOn(bar);
        return {};
    });
}

} // namespace

ActionPtr delay(float seconds) {
    return make<Change>(seconds, [](Node*) { return Show(); });
}

ActionPtr moveTo(float seconds, Vec2 position) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = node->position()](float share) { node->setPosition(between(from, position, share)); };
    });
}

ActionPtr moveBy(float seconds, Vec2 offset) {
    return changeBy(
        seconds, offset, [](Node* node) { return node->position(); },
        [](Node* node, Vec2 position) { node->setPosition(position); });
}

ActionPtr scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}

ActionPtr scaleTo(float seconds, float x, float y) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = Vec2{node->scaleX(), node->scaleY()}](float share) {
            node->setScale(between(from.x, x, share), between(from.y, y, share));
        };
    });
}

ActionPtr rotateTo(float seconds, float degrees) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = node->rotation()](float share) { node->setRotation(between(from, degrees, share)); };
    });
}

ActionPtr rotateBy(float seconds, float degrees) {
    return changeBy(
        seconds, degrees, [](Node* node) { return node->rotation(); },
        [](Node* node, float rotation) { node->setRotation(rotation); });
}

ActionPtr skewTo(float seconds, float x, float y) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = Vec2{node->skewX(), node->skewY()}](float share) {
            node->setSkewX(between(from.x, x, share));
            node->setSkewY(between(from.y, y, share));
        };
    });
}

ActionPtr fadeTo(float seconds, uint8_t opacity) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = node->opacity()](float share) { node->setOpacity(between(from, opacity, share)); };
    });
}

ActionPtr fadeIn(float seconds) {
    return fadeTo(seconds, 255);
}

ActionPtr fadeOut(float seconds) {
    return fadeTo(seconds, 0);
}

ActionPtr tintTo(float seconds, Color color) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = node->color()](float share) {
            node->setColor(
                {between(from.r, color.r, share), between(from.g, color.g, share), between(from.b, color.b, share)});
        };
    });
}

ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return make<Change>(seconds, [=](Node* node) -> Show {
        return [=, from = node->position()](float t) {
            const float u = 1 - t;
            node->setPosition(from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
                              end * (t * t * t));
        };
    });
}

ActionPtr progressTo(float seconds, float percent) {
    return progressFrom(seconds, std::nullopt, percent);
}

ActionPtr progress(float seconds, float from, float to) {
    return progressFrom(seconds, from, to);
}

// Easings

ActionPtr easeIn(const ActionPtr& action, float rate) {
    return eased(action, [rate](float t) { return std::pow(t, rate); });
}

ActionPtr easeOut(const ActionPtr& action, float rate) {
    return eased(action, [rate](float t) { return 1 - std::pow(1 - t, rate); });
}

ActionPtr easeInOut(const ActionPtr& action, float rate) {
    return eased(action,
                 [rate](float t) { return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2; });
}

ActionPtr sineOut(const ActionPtr& action) {
    return eased(action, [](float t) { return std::sin(t * std::numbers::pi_v<float> / 2); });
}

ActionPtr quadOut(const ActionPtr& action) {
    return easeOut(action, 2);
}

ActionPtr expOut(const ActionPtr& action) {
    return eased(action, [](float t) { return 1 - std::exp2(-10 * t); });
}

ActionPtr backOut(const ActionPtr& action) {
    return eased(action, [](float t) {
        const float u = 1 - t;
        return 1 - u * u * ((backSwing + 1) * u - backSwing);
    });
}

ActionPtr elasticOut(const ActionPtr& action, float period) {
    return eased(action, [period](float t) {
        return 1 + std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * std::numbers::pi_v<float> / period);
    });
}

} // namespace engine
