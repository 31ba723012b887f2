#pragma once

namespace zvui {

// The tags of a popup's buttons: what a callback asks the clicked one for.
struct PopupButton {
    enum : int { LEFT = 1, RIGHT = 2, CENTER = 3 };
};

} // namespace zvui
