#pragma once

#include <memory>
#include <utility>

// A member of objects that leave callbacks with widgets which may outlive them: a guarded callback does nothing once
// the object is gone. Main thread only.
class Lifeline {
public:
    Lifeline() = default;
    Lifeline(const Lifeline&) = delete;
    Lifeline& operator=(const Lifeline&) = delete;

    template <typename Fn>
    auto guard(Fn fn) const {
        return [life = std::weak_ptr<char>(token), fn = std::move(fn)](auto&&... arguments) {
            if (!life.expired())
                fn(std::forward<decltype(arguments)>(arguments)...);
        };
    }

private:
    std::shared_ptr<char> token = std::make_shared<char>();
};
