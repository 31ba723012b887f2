#pragma once

#include "engine/core/RefPtr.h"

class ProfilePicSprite;
class ZvLabelWithBackground;

// Keeps players from missing their turn behind a popup. Popups that only show something are closed when the turn
// begins, and again when the timer starts to tick. Above any other popup, the remaining seconds are displayed.
class OwnTurnReminder {
public:
    OwnTurnReminder();
    ~OwnTurnReminder();

    // Call it once per frame with the player's own seat, or null if they have none.
    void update(const ProfilePicSprite* seat);

private:
    void showSeconds(int seconds);

    // On the toast layer, above all popups. Null while it isn't needed.
    engine::RefPtr<ZvLabelWithBackground> notice;
    int shownSeconds = -1;
    bool hadTurn = false;
    bool hadLittleTime = false;
};
