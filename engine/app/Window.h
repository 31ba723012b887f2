#pragma once

// The part of the window that only the frame loop needs; the rest stands in App.h.
namespace engine::window {

// Carries what the player and the system did since the last call to the touch dispatcher and the app.
void readInput();
// Shows what was drawn.
void present();
// False without a window, and for one without a display.
bool isSeen();

} // namespace engine::window
