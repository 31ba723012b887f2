#pragma once

// The popups of three bonuses: the daily bonus, the entry bonus in the player's first days, and the festive bonus on
// holidays.
class LobbyBonuses {
public:
    void update(float dt);
    // Returns how many of the bonuses may still open a popup. The daily bonus waits for the battle pass, the entry
    // bonus for the server, and the festive bonus until the player has played for some seconds.
    int stillToCome() const;

    void checkAndShowDailyBonusPopup();
    void checkAndShowEntryBonusV2();
    void checkAndGiveFestiveBonus();
    // Asks for a rating after the entry bonus, while the player is happy about it.
    void checkAndPromptRating();

private:
    bool dailyBonusChecked = false;
    bool entryBonusShown = false;
    bool festiveBonusChecked = false;
    // Seconds since the player collected an entry bonus, or -1.
    float ratePromptTimer = -1;
};
