#pragma once

class Popup;

// Call this when a popup starts to close. If a tap has closed it, the second half of a double tap then presses nothing
// below it. Only the close button of the next popup counts, since players quickly close several popups in a row.
void ignoreDoubleTapBelow(const Popup* closing);
