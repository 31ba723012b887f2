#pragma once

#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"

namespace desktop {

// Touches, keys and texts that the program makes up come when the window's would: at the beginning of the next frame,
// before anything in the scene moves.
template <typename Fn>
void asInput(Fn fn) {
    engine::onMainThread([fn] { fn(engine::TouchDispatcher::instance()); });
}

} // namespace desktop
