#pragma once

#include <memory>
#include <utility>

// Guards callbacks against a destroyed owner. An object whose callbacks may outlive it stores a Lifeline and wraps them
// in guard(): they do nothing once the object is destroyed. Main thread only.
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
