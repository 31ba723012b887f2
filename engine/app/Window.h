#pragma once

#include "engine/core/Vec2.h"

#include <string>

// The part of the window that only the frame loop needs; the rest stands in App.h.
namespace engine::window {

// Carries what the player and the system did since the last call to the touch dispatcher and the app.
void readInput();
// Whether readInput has something to tell.
bool hasInput();
// Shows what was drawn.
void present();
// How many shown frames ago what the next one is drawn over was shown, so that only what changed since needs drawing; 0
// when nobody knows.
int bufferAge();
// False without a window, and for one without a display.
bool isSeen();
// Tests and benchmarks look at a window without a display, too, even before there is one.
void setSeen(bool seen);
// A square picture of the package for the window's frame and the system's lists, set before there is one.
void setIcon(const std::string& picture);
// How often something new was shown.
int64_t shownFrames();
// Where the picture begins in the window, in pixels from its bottom left: a window that was resized has borders.
Vec2 pictureOrigin();

} // namespace engine::window
