#pragma once

namespace zvui {

// The tags of a popup's buttons. A callback checks them to find out which button was clicked.
struct PopupButton {
    enum : int { LEFT = 1, RIGHT = 2, CENTER = 3 };
};

} // namespace zvui
