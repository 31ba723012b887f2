#pragma once

#include <string>

namespace engine {

// Returns for example "3.2.5".
std::string appVersion();
void openUrl(const std::string& address);
void keepScreenOn(bool on);
// Does nothing on the desktop, where SDL's haptic subsystem isn't started.
void vibrate(float seconds);
// Sets the function that opens addresses on the desktop. Without one, openUrl() only records the address for tests.
void setUrlOpener(void (*open)(const std::string& address));

} // namespace engine
