#pragma once

// Counts the taps in the lobby that unlock the admin console.
class AdminEnablingTrick {
public:
    static AdminEnablingTrick& inst();

    // 0 buy button, 1 settings button, 2 wheel button, -1 any other.
    void onClickingInterface(int kind);

    uint32_t counter = 0;
};
