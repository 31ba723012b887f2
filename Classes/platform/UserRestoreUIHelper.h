#pragma once

// Offers the player to go on with an earlier account of his. Main thread only.
class UserRestoreUIHelper {
public:
    static UserRestoreUIHelper& getInstance();

    void checkAndShowUserRestoreSelectionPopup();
};
