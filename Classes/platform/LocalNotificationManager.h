#pragma once

// Reminds the player of his bonuses while the app is closed. Main thread only.
class LocalNotificationManager {
public:
    static LocalNotificationManager& getInstance();

    void cancelAll();
    void scheduleAll();
};
