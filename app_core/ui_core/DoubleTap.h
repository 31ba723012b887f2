#pragma once

class Popup;

// Call this when a popup starts to close. If a tap has closed it, the second half of a double tap then presses nothing
// below it. Only the close button of the next popup counts, since players quickly close several popups in a row.
void ignoreDoubleTapBelow(const Popup* closing);

// Call this when the game closes a popup automatically, above buttons that cost something.
void noteClosedByGame();
// Returns whether that was so recently that the player can't have noticed it. Their tap was then meant for the popup.
bool hasGameJustClosedPopup();

// Call this when the game opens or replaces a popup with a price automatically. Blocks all taps, and the back key,
// until the player can have noticed it. Set `mayClose` if closing the popup has no consequences. Then the player can do
// so immediately, since players quickly close several popups in a row.
void ignoreTapsForAMoment(bool mayClose = false);
