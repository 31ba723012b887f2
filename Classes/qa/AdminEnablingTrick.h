#pragma once

// Counts the taps in the lobby that unlock the admin console.
class AdminEnablingTrick {
public:
    static AdminEnablingTrick& inst();

    // Counts a tap. `kind` is 0 for the buy button, 1 for the settings button, 2 for the wheel button, and -1 for any
    // other.
    void onClickingInterface(int kind);

    uint32_t counter = 0;
};
