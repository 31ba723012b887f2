#pragma once

#include "engine/core/RefPtr.h"

#include <utility>

// A callback that calls a member function and keeps its target alive as long as it is kept itself.
template <typename T, typename Class, typename Result, typename... Arguments>
auto hold(T* target, Result (Class::*member)(Arguments...)) {
    return [held = engine::RefPtr<T>(target), member](Arguments... arguments) -> Result {
        return (held.get()->*member)(std::forward<Arguments>(arguments)...);
    };
}
