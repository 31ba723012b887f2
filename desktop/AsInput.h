#pragma once

#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"

namespace desktop {

// Passes simulated touches, keys or typed text to the touch dispatcher. Like real input, they arrive at the start of
// the next frame, before anything in the scene moves.
template <typename Fn>
void asInput(Fn fn) {
    engine::onMainThread([fn] { fn(engine::TouchDispatcher::instance()); });
}

} // namespace desktop
