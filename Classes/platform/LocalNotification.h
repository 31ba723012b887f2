#pragma once

#include <string>

// A reminder that the device shows later, also while the app is closed.
class LocalNotification {
public:
    // One with the same id is replaced.
    static void show(const std::string& text, int delaySeconds, int id);
    static void cancel(int id);
};
