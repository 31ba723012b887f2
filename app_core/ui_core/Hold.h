#pragma once

#include "engine/core/RefPtr.h"

#include <utility>

// Returns a callback that calls a member function and keeps the target object alive as long as the callback exists.
template <typename T, typename Class, typename Result, typename... Arguments>
auto hold(T* target, Result (Class::*member)(Arguments...)) {
    return [held = engine::RefPtr<T>(target), member](Arguments... arguments) -> Result {
        return (held.get()->*member)(std::forward<Arguments>(arguments)...);
    };
}
