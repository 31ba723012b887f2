/*
 * Combines actions into sequences, groups and repetitions, and turns plain functions into actions
 * that take no time. A composite starts, steps and stops its parts itself, and passes the time
 * that a part didn't need to the next part or to its own caller. A callback in a part may stop or
 * restart the whole composite, so each one compares its run number after stepping a part and
 * leaves its state alone if that has changed.
 */
#include "engine/actions/Actions.h"

#include "engine/nodes/Node.h"

namespace engine {

namespace {

// Copies each step too, since steps hold their own progress and can't be shared by two running
// actions. The list must not contain null.
std::vector<ActionPtr> cloned(const std::vector<ActionPtr>& steps) {
    std::vector<ActionPtr> copies(steps.size());
    std::transform(steps.begin(), steps.end(), copies.begin(), [](const auto& step) { return step->clone(); });
    return copies;
}

// Runs its steps one after the other. When a step ends, the rest of the frame's time goes to the next one.
class Sequence final : public Action {
public:
    // Null steps, such as repeat() returns for a null action, are dropped here, so the other
    // methods needn't check for them.
    explicit Sequence(std::vector<ActionPtr> list) : steps(std::move(list)) { std::erase(steps, nullptr); }

    ActionPtr clone() const override { return make<Sequence>(cloned(steps)); }
    float duration() const override {
        return std::accumulate(steps.begin(), steps.end(), 0.f,
                               [](float sum, const auto& s) { return sum + s->duration(); });
    }

    void start(Node* node) override {
        Action::start(node);
        at = 0;
        stepBegun = false;
    }

    float step(float dt) override {
        const uint32_t run = runNumber();
        // If dt is 0.5 and the current step needs only 0.2, the next one starts at once and gets
        // 0.3. An empty sequence returns all of dt.
        while (at < steps.size()) {
            const auto& current = steps[at];
            if (!stepBegun) {
                stepBegun = true;
                current->start(node());
            }
            dt = current->step(dt);
            // After a restart, `at` is 0 again, and going on below would skip the first step.
            if (runNumber() != run || dt < 0)
                return goesOn;
            current->stopped();
            stepBegun = false;
            ++at;
        }
        return dt;
    }

    void stopped() override {
        // After the last step, `at` is past the end of the list, but stepBegun is false then, so
        // nothing is read there.
        if (stepBegun)
            steps[at]->stopped();
        stepBegun = false;
        Action::stopped();
    }

private:
    std::vector<ActionPtr> steps;
    size_t at = 0;
    bool stepBegun = false;
};

// Runs its steps at the same time, until the last one has ended.
class Together final : public Action {
public:
    explicit Together(std::vector<ActionPtr> list) : steps(std::move(list)) { std::erase(steps, nullptr); }

    ActionPtr clone() const override { return make<Together>(cloned(steps)); }
    // An endless step counts as 0 here, although the group never ends with it.
    float duration() const override {
        float longest = 0;
        for (const auto& step : steps)
            longest = std::max(longest, step->duration());
        return longest;
    }

    void start(Node* node) override {
        Action::start(node);
        for (const auto& step : steps)
            step->start(node);
    }

    float step(float dt) override {
        const uint32_t run = runNumber();
        // The smallest rest wins. With a dt of 0.5 and rests of 0.4 and 0.2, the group ends with
        // 0.2 left. A step that continues returns -1, which keeps the group going.
        float left = dt;
        for (const auto& step : steps) {
            // A step that has ended has no node, because stopped() clears it.
            if (!step->node())
                continue;
            const float over = step->step(dt);
            if (runNumber() != run)
                return goesOn;
            if (over >= 0)
                step->stopped();
            left = std::min(left, over);
        }
        return left;
    }

    void stopped() override {
        for (const auto& step : steps) {
            if (step->node())
                step->stopped();
        }
        Action::stopped();
    }

private:
    std::vector<ActionPtr> steps;
};

// Restarts the same action for each round, so that it begins from the values that the node has by
// then.
class Repeat final : public Action {
public:
    static constexpr int withoutEnd = -1;

    Repeat(ActionPtr action, int howOften) : inner(std::move(action)), times(howOften) {}

    ActionPtr clone() const override { return make<Repeat>(inner->clone(), times); }
    float duration() const override { return times == withoutEnd ? 0 : inner->duration() * static_cast<float>(times); }

    void start(Node* node) override {
        Action::start(node);
        rounds = 0;
    }

    float step(float dt) override {
        const uint32_t run = runNumber();
        // Without end, `rounds` stays 0 and never equals -1. With 0 times, the loop is skipped and
        // all of dt is returned.
        while (rounds != times) {
            if (!inner->node())
                inner->start(node());
            const float left = inner->step(dt);
            if (runNumber() != run || left < 0)
                return goesOn;
            inner->stopped();
            // Repeat an action without duration only once per frame, since this loop would never end otherwise.
            if (times == withoutEnd) {
                if (left >= dt)
                    return goesOn;
            } else {
                // A limited repeat needs no such check: three rounds of a call() all run in one
                // frame.
                ++rounds;
            }
            dt = left;
        }
        return dt;
    }

    void stopped() override {
        if (inner->node())
            inner->stopped();
        Action::stopped();
    }

private:
    ActionPtr inner;
    int times;
    int rounds = 0;
};

// Hands back all of dt, so a sequence continues with its next step in the same frame.
class Call final : public Action {
public:
    explicit Call(std::function<void(Node*)> function) : fn(std::move(function)) {}

    ActionPtr clone() const override { return make<Call>(fn); }
    void execute(Node* node) override {
        if (fn)
            fn(node);
    }
    float step(float dt) override {
        execute(node());
        return dt;
    }

private:
    std::function<void(Node*)> fn;
};

} // namespace

ActionPtr sequence(std::vector<ActionPtr> steps) {
    return make<Sequence>(std::move(steps));
}

ActionPtr together(std::vector<ActionPtr> steps) {
    return make<Together>(std::move(steps));
}

// Keeps the given action itself, not a copy, so it mustn't run elsewhere at the same time.
// Negative times become 0, so they can't be mistaken for withoutEnd.
ActionPtr repeat(const ActionPtr& action, int times) {
    return action ? make<Repeat>(action, std::max(times, 0)) : nullptr;
}

ActionPtr forever(const ActionPtr& action) {
    return action ? make<Repeat>(action, Repeat::withoutEnd) : nullptr;
}

ActionPtr call(std::function<void()> fn) {
    // The lambda is never empty, so Call's own check wouldn't notice an empty fn.
    return make<Call>([fn = std::move(fn)](Node*) {
        if (fn)
            fn();
    });
}

ActionPtr callWithNode(std::function<void(Node*)> fn) {
    return make<Call>(std::move(fn));
}

ActionPtr show() {
    return make<Call>([](Node* node) { node->setVisible(true); });
}

ActionPtr hide() {
    return make<Call>([](Node* node) { node->setVisible(false); });
}

// If the removal stops the surrounding sequence, its run number changes and it returns without
// moving on to the next step.
ActionPtr removeSelf(bool cleanup) {
    return make<Call>([cleanup](Node* node) { node->removeFromParentAndCleanup(cleanup); });
}

} // namespace engine
