#pragma once

#include <string>

// A reminder that the device shows later, even if the app is closed.
class LocalNotification {
public:
    // Replaces any reminder with the same id.
    static void show(const std::string& text, int delaySeconds, int id);
    static void cancel(int id);
};
