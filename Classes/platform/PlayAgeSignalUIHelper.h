#pragma once

// Keeps players out who are too young.
class PlayAgeSignalUIHelper {
public:
    static void checkAndShowGameBlockPopup();
};
