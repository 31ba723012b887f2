#pragma once

// Asks whether the app may send notifications, when the moment is good. Main thread only.
class NotificationPermissionManager {
public:
    static NotificationPermissionManager& getInstance();

    // Asked by the game itself, not by the phone.
    int getNumTimesInternalPermissionAsked() const;
};
