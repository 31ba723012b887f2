#pragma once

namespace desktop {

// The game's servers listen on fixed ports, so that a second running game can connect to them. For a test or a walk,
// this function moves all ports by the same distance, to ports that no other program uses: the backend's to the first
// free one of 18080, 18100, 18120 and so on. It calls changeSetting, so the same conditions apply.
void takeOwnPorts();

// Returns the port that this run uses in place of the usual one.
int portInPlaceOf(int usual);

} // namespace desktop
