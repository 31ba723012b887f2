#pragma once

namespace desktop {

// The game's programs listen on fixed ports, so that two copies of it can meet. A test or a walk moves them all by one
// distance instead, which no other program on the machine has then: the backend to the first free one of 18080, 18100,
// 18120 and so on. To be called like changeSetting, which it uses.
void takeOwnPorts();

// Where this run has what is usually found at that port.
int portInPlaceOf(int usual);

} // namespace desktop
