#pragma once

// The popups of the bonuses for playing each day, in the player's first days and on holidays.
class LobbyBonuses {
public:
    void update(float dt);
    // Returns how many of the bonuses may still open a popup. The entry bonus waits for the server, and the festive
    // bonus until the player has been here for a while.
    int stillToCome() const;

    static void checkAndShowDailyBonusPopup();
    void checkAndShowEntryBonusV2();
    void checkAndGiveFestiveBonus();
    // Asks for a rating after the entry bonus, while the player is happy about it.
    void checkAndPromptRating();

private:
    bool entryBonusShown = false;
    bool festiveBonusChecked = false;
    // Seconds since the player collected an entry bonus, or -1.
    float ratePromptTimer = -1;
};
