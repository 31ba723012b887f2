#pragma once

#include "engine/core/RefPtr.h"

class ProfilePicSprite;
class ZvLabelWithBackground;

// Nobody loses his turn behind a popup. What only shows something makes way when the turn begins, and again when its
// clock begins to tick. Over what is open nevertheless stands how long he has.
class OwnTurnReminder {
public:
    OwnTurnReminder();
    ~OwnTurnReminder();

    // Once a frame, with the player's own seat; null when he has none.
    void update(const ProfilePicSprite* seat);

private:
    void showSeconds(int seconds);

    // On the layer of the toasts, above all popups; null while there is nothing to say.
    engine::RefPtr<ZvLabelWithBackground> notice;
    int shownSeconds = -1;
    bool hadTurn = false;
    bool hadLittleTime = false;
};
