#pragma once

#include <cstdint>

enum class ECurrencySource : int32_t;

// The short messages in the lobby about what the player has gained.
class LobbyToasts {
public:
    // Shows the messages that are waiting. Call it in each frame. They wait until no popup is open, and some also until
    // new chips have been counted up.
    void update(float dt, bool areChipsArriving);
    // Returns whether a message is on the screen. Automatic popups wait until it's gone.
    bool isShowing() const { return toastTimeLeft > 0; }

    // Announce a change of the balance. Chips that were won at a table aren't announced.
    void tellChips(int64_t delta, ECurrencySource source);
    void tellGems(int64_t delta, ECurrencySource source);
    static void tellXP(int64_t delta);
    // Returns whether the gems come from a feature that shows them itself.
    static bool areGemsShownElsewhere(ECurrencySource source);
    // Call it when there may be new notices: what was paid for expired quests or events, and what became of purchases.
    void checkNotices() { mayHaveNotices = true; }

private:
    // Shows the first notice that the player hasn't seen. Returns false if there is none.
    static bool showNotice();

    // Automatically generated gems of which the player hasn't been notified yet.
    int64_t grownGems = 0;
    bool mayHaveNotices = true;
    // Seconds for which the current message stays on the screen.
    float toastTimeLeft = 0;
};
