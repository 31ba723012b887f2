#pragma once

namespace desktop {

// Adds the same offset to the ports of all of the game's servers, so that they don't use the ports of another program.
// The backend's port becomes the first free one of 18080, 18100, 18120 and so on. Usually the ports are fixed, so that
// a second running game can connect to them, but a test or a scripted playthrough needs its own. Call this before
// anything reads the settings (see changeSetting).
void takeOwnPorts();

// Returns the port that this run uses in place of the usual one.
int portInPlaceOf(int usual);

} // namespace desktop
