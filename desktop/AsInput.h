#pragma once

#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"

namespace desktop {

// Simulates touches, keys and typed text. Like those of the window, they arrive at the start of the next frame, before
// anything in the scene moves.
template <typename Fn>
void asInput(Fn fn) {
    engine::onMainThread([fn] { fn(engine::TouchDispatcher::instance()); });
}

} // namespace desktop
