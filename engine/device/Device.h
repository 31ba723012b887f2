#pragma once

#include <string>

namespace engine {

// "3.2.5".
std::string appVersion();
void openUrl(const std::string& address);
void keepScreenOn(bool on);
void vibrate(float seconds);
// For the desktop: what happens with an address. Tests and programs without one only record it.
void setUrlOpener(void (*open)(const std::string& address));

} // namespace engine
