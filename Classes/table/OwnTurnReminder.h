#pragma once

#include "engine/core/RefPtr.h"

class ProfilePicSprite;
class ZvLabelWithBackground;

// Keeps players from missing their turn behind a popup. Closes popups that only show something, both when the turn
// begins and when its timer starts to tick. Above any other popup, it displays the remaining seconds.
class OwnTurnReminder {
public:
    OwnTurnReminder();
    ~OwnTurnReminder();

    // Closes popups and updates the remaining seconds. Call it once per frame with the player's own seat, or null if
    // they have none.
    void update(const ProfilePicSprite* seat);

private:
    void showSeconds(int seconds);

    // Shows the remaining seconds. It's on the toast layer, above all popups, and null while it isn't needed.
    engine::RefPtr<ZvLabelWithBackground> notice;
    int shownSeconds = -1;
    bool hadTurn = false;
    bool hadLittleTime = false;
    // Popups must still be closed for this turn.
    bool mustMakeWay = false;
};
